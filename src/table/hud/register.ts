import { HudPanelMobile } from './HudPanelMobile';
import { ProgressMasked } from './ProgressMasked';

/** Classes that configurations create by name. */
export const hudClasses = { HudPanelMobile, ProgressMasked };
