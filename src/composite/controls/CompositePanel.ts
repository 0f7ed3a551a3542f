import { CompositeComponent } from '../component/CompositeComponent';
import { ActionMixin } from '../mixins/ActionMixin';

/** A described group of elements that passes their actions on, and does nothing else. */
export class CompositePanel extends ActionMixin(CompositeComponent) {}
