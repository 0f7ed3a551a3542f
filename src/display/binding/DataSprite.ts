import { InteractiveContainer } from '../objects/InteractiveContainer';
import { DataRootMixin } from './DataRootMixin';
import { DataSourceMixin } from './DataSourceMixin';
import { DataVisibleMixin } from './DataVisibleMixin';

/** Base class of all components: an interactive container that can follow the data tree. */
export class DataSprite extends DataSourceMixin(DataVisibleMixin(DataRootMixin(InteractiveContainer))) {}
