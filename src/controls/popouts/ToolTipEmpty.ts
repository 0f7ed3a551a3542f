import { QVComponent } from '../../framework/components/QVComponent';

/** Space between the rows of a tooltip. There are no additional gaps around it. */
export class ToolTipEmpty extends QVComponent {}
