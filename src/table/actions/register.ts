import { MobileGameSlider } from '../widgets/MobileGameSlider';
import { QuickActions } from '../widgets/QuickActions';
import { TimeBankMobile } from '../widgets/TimeBankMobile';

/** What configurations make by name. */
export const actionClasses = { MobileGameSlider, QuickActions, TimeBankMobile };
