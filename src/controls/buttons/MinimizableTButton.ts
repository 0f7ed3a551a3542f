import { minimizable } from './minimizable';
import { TButton } from './TButton';

/** Button of a collapsible menu. */
export class MinimizableTButton extends minimizable(TButton) {}
