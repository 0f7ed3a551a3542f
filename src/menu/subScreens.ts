import { SystemSubScreens } from '../net/vocabulary/views/SystemSubScreens';
import { SubScreenClientInfo } from './SubScreenClientInfo';
import type { SystemSubScreen } from './SystemSubScreen';

/** The class of each sub-screen. The menu shows an entry only when its sub-screen stands here. */
export const subScreens: Partial<Record<string, new () => SystemSubScreen>> = {
  [SystemSubScreens.CLIENT_INFO]: SubScreenClientInfo,
};
