import { HudPanelMobile } from './HudPanelMobile';
import { ProgressMasked } from './ProgressMasked';

/** What configurations make by name. */
export const hudClasses = { HudPanelMobile, ProgressMasked };
