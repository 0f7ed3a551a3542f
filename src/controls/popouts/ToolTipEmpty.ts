import { QVComponent } from '../../framework/components/QVComponent';

/** A spacer between the rows of a tooltip; no gaps lie around it. */
export class ToolTipEmpty extends QVComponent {}
