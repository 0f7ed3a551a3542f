import type { MobileScreens } from '../shell/pages/MobileScreens';
import type { ScreenClass } from '../shell/pages/ScreensMap';

/** Every screen, by the id under which pages and other screens open it. */
export const screens: Partial<Record<MobileScreens, ScreenClass>> = {};
