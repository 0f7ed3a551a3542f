import { Button } from './Button';
import { ButtonRefresh } from './ButtonRefresh';
import { CheckBox } from './CheckBox';
import { ClampButton } from './ClampButton';
import { CountButton } from './CountButton';
import { DualFilterButton } from './DualFilterButton';
import { LabelButton } from './LabelButton';
import { MinimizableCountButton } from './MinimizableCountButton';
import { MinimizableTButton } from './MinimizableTButton';
import { SwitchBox } from './SwitchBox';
import { TButton } from './TButton';
import { ToggleInfoButton } from './ToggleInfoButton';

/** Classes that configurations create by name. */
export const buttonClasses = {
  Button,
  ButtonRefresh,
  CheckBox,
  ClampButton,
  CountButton,
  DualFilterButton,
  LabelButton,
  MinimizableCountButton,
  MinimizableTButton,
  SwitchBox,
  TButton,
  ToggleInfoButton,
};
