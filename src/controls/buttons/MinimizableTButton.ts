import { minimizable } from './minimizable';
import { TButton } from './TButton';

/** A button of a menu that folds. */
export class MinimizableTButton extends minimizable(TButton) {}
