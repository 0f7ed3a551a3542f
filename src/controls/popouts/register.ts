import { ComboBox } from './ComboBox';
import { ToolTip } from './ToolTip';

/** What configurations make by name. */
export const popoutClasses = { ComboBox, ToolTip };
