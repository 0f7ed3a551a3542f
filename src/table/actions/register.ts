import { MobileGameSlider } from '../widgets/MobileGameSlider';
import { QuickActions } from '../widgets/QuickActions';
import { TimeBankMobile } from '../widgets/TimeBankMobile';

/** Classes that configurations create by name. */
export const actionClasses = { MobileGameSlider, QuickActions, TimeBankMobile };
