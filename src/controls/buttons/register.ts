import { Button } from './Button';
import { ButtonRefresh } from './ButtonRefresh';
import { CheckBox } from './CheckBox';
import { ClampButton } from './ClampButton';
import { LabelButton } from './LabelButton';
import { SwitchBox } from './SwitchBox';
import { TButton } from './TButton';

/** What configurations make by name. */
export const buttonClasses = {
  Button,
  ButtonRefresh,
  CheckBox,
  ClampButton,
  LabelButton,
  SwitchBox,
  TButton,
};
