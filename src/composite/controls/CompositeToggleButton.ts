import { ToggleMixin } from '../mixins/ToggleMixin';
import { CompositeButton } from './CompositeButton';

/** Composite button that is selected or deselected by each click. */
export class CompositeToggleButton extends ToggleMixin(CompositeButton) {}
