import { CompositeComponent } from '../component/CompositeComponent';
import { ActionMixin } from '../mixins/ActionMixin';

/** Composite group of elements that only passes on their actions. */
export class CompositePanel extends ActionMixin(CompositeComponent) {}
