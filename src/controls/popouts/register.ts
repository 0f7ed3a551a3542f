import { ComboBox } from './ComboBox';
import { ToolTip } from './ToolTip';

/** Classes that configurations create by name. */
export const popoutClasses = { ComboBox, ToolTip };
