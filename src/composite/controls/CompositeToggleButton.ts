import { ToggleMixin } from '../mixins/ToggleMixin';
import { CompositeButton } from './CompositeButton';

/** A described button that each click selects or lets go. */
export class CompositeToggleButton extends ToggleMixin(CompositeButton) {}
