import { SystemSubScreens } from '../net/vocabulary/views/SystemSubScreens';
import { SubScreenAvatars } from './avatars/SubScreenAvatars';
import { SubScreenContestInfo } from './contests/SubScreenContestInfo';
import { SubScreenContests } from './contests/SubScreenContests';
import { SubScreenBonuses } from './money/SubScreenBonuses';
import { SubScreenCashier } from './money/SubScreenCashier';
import { SubScreenCPExchange } from './money/SubScreenCPExchange';
import { SubScreenLevelProgress } from './money/SubScreenLevelProgress';
import { SubScreenPromoCode } from './money/SubScreenPromoCode';
import { SubScreenBuyIn } from './settings/SubScreenBuyIn';
import { SubScreenGameSettings } from './settings/SubScreenGameSettings';
import { SubScreenThemes } from './settings/SubScreenThemes';
import { SubScreenClientInfo } from './SubScreenClientInfo';
import { SubScreenReport } from './SubScreenReport';
import type { SystemSubScreen } from './SystemSubScreen';
import { SubScreenMyTables } from './tables/SubScreenMyTables';
import { SubScreenPrivateTable } from './tables/SubScreenPrivateTable';

/** The class of each sub-screen. The menu shows only entries whose sub-screen is listed here. */
export const subScreens: Partial<Record<string, new () => SystemSubScreen>> = {
  [SystemSubScreens.AVATARS]: SubScreenAvatars,
  [SystemSubScreens.BONUSES]: SubScreenBonuses,
  [SystemSubScreens.BUYIN]: SubScreenBuyIn,
  [SystemSubScreens.CASHIER]: SubScreenCashier,
  [SystemSubScreens.CLIENT_INFO]: SubScreenClientInfo,
  [SystemSubScreens.CONTEST_INFO]: SubScreenContestInfo,
  [SystemSubScreens.CONTESTS]: SubScreenContests,
  [SystemSubScreens.CP_EXCHANGE]: SubScreenCPExchange,
  [SystemSubScreens.CREATE_PRIVATE_TABLE]: SubScreenPrivateTable,
  [SystemSubScreens.GAME_SETTINGS]: SubScreenGameSettings,
  [SystemSubScreens.LEVEL_PROGRESS]: SubScreenLevelProgress,
  [SystemSubScreens.MY_TABLES]: SubScreenMyTables,
  [SystemSubScreens.PROMO_CODE]: SubScreenPromoCode,
  [SystemSubScreens.REPORT]: SubScreenReport,
  [SystemSubScreens.THEME_SETTINGS]: SubScreenThemes,
};
