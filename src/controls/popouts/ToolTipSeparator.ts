import { Background } from '../../framework/components/Background';

/** A line between the rows of a tooltip. */
export class ToolTipSeparator extends Background {}
