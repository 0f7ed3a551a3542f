import { CompositeComponent } from './component/CompositeComponent';
import { CompositeAutosizeCell } from './controls/CompositeAutosizeCell';
import { CompositeButton } from './controls/CompositeButton';
import { CompositeButtonRefresh } from './controls/CompositeButtonRefresh';
import { CompositeCell } from './controls/CompositeCell';
import { CompositeComboBox } from './controls/CompositeComboBox';
import { CompositeContextBox } from './controls/CompositeContextBox';
import { CompositeCurrencySlider } from './controls/CompositeCurrencySlider';
import { CompositeInput } from './controls/CompositeInput';
import { CompositeList } from './controls/CompositeList';
import { CompositePanel } from './controls/CompositePanel';
import { CompositePlayerLevel } from './controls/CompositePlayerLevel';
import { CompositePlayerLevelIcon } from './controls/CompositePlayerLevelIcon';
import { CompositeProgressBar } from './controls/CompositeProgressBar';
import { CompositeServerIcons } from './controls/CompositeServerIcons';
import { CompositeSlider } from './controls/CompositeSlider';
import { CompositeSliderRail } from './controls/CompositeSliderRail';
import { CompositeStepSelector } from './controls/CompositeStepSelector';
import { CompositeSwitchIcon } from './controls/CompositeSwitchIcon';
import { CompositeTimer } from './controls/CompositeTimer';
import { CompositeToggleButton } from './controls/CompositeToggleButton';

/** Classes that descriptions refer to by name. */
export const compositeClasses = {
  CompositeComponent,
  CompositeAutosizeCell,
  CompositeButton,
  CompositeButtonRefresh,
  CompositeCell,
  CompositeComboBox,
  CompositeContextBox,
  CompositeCurrencySlider,
  CompositeInput,
  CompositeList,
  CompositePanel,
  CompositePlayerLevel,
  CompositePlayerLevelIcon,
  CompositeProgressBar,
  CompositeServerIcons,
  CompositeSlider,
  CompositeSliderRail,
  CompositeStepSelector,
  CompositeSwitchIcon,
  CompositeTimer,
  CompositeToggleButton,
};
