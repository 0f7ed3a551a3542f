import { InteractiveContainer } from '../objects/InteractiveContainer';
import { DataRootMixin } from './DataRootMixin';
import { DataSourceMixin } from './DataSourceMixin';
import { DataVisibleMixin } from './DataVisibleMixin';

/** The root class of every component: an interactive container that is bound to the data tree. */
export class DataSprite extends DataSourceMixin(DataVisibleMixin(DataRootMixin(InteractiveContainer))) {}
