import { ButtonsBar } from './ButtonsBar';
import { ContentSwitcher } from './ContentSwitcher';
import { MultiSelectionButtonsBar } from './MultiSelectionButtonsBar';
import { RadioGroup } from './RadioGroup';

/** What configurations make by name. */
export const selectorClasses = { ButtonsBar, ContentSwitcher, MultiSelectionButtonsBar, RadioGroup };
