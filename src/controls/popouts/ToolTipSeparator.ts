import { Background } from '../../framework/components/Background';

/** Separator between the rows of a tooltip. */
export class ToolTipSeparator extends Background {}
