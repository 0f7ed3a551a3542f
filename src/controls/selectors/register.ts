import { AvatarsSelector } from './AvatarsSelector';
import { ButtonsBar } from './ButtonsBar';
import { ContentSwitcher } from './ContentSwitcher';
import { MultiSelectionButtonsBar } from './MultiSelectionButtonsBar';
import { RadioGroup } from './RadioGroup';
import { SettingsCardSelector } from './SettingsCardSelector';
import { SettingsIconSelector } from './SettingsIconSelector';
import { SimpleIconSelector } from './SimpleIconSelector';
import { StepSelector } from './StepSelector';

/** Classes that configurations create by name. */
export const selectorClasses = {
  AvatarsSelector,
  ButtonsBar,
  ContentSwitcher,
  MultiSelectionButtonsBar,
  RadioGroup,
  SettingsCardSelector,
  SettingsIconSelector,
  SimpleIconSelector,
  StepSelector,
};
