import { ClanEditScreen } from '../clans/edit/ClanEditScreen';
import { ClansListScreen } from '../clans/list/ClansListScreen';
import { ClanLobbyScreen } from '../clans/lobby/ClanLobbyScreen';
import { ClanMembersScreen } from '../clans/members/ClanMembersScreen';
import { ClanTransfersHistoryScreen } from '../clans/transfers/ClanTransfersHistoryScreen';
import { ClanTransfersScreen } from '../clans/transfers/ClanTransfersScreen';
import { LobbyFiltersCoreClanScreen } from '../lobby/filters/LobbyFiltersCoreClanScreen';
import { LobbyFiltersCoreMainScreen } from '../lobby/filters/LobbyFiltersCoreMainScreen';
import { LobbyFilterValueScreen } from '../lobby/filters/LobbyFilterValueScreen';
import { MainLobbyScreen } from '../lobby/main/MainLobbyScreen';
import { TourneyLobbyScreen } from '../lobby/tournament/TourneyLobbyScreen';
import { WindfallLobbyScreen } from '../lobby/tournament/WindfallLobbyScreen';
import { MobileScreens } from '../shell/pages/MobileScreens';
import type { ScreenClass } from '../shell/pages/ScreensMap';
import { LoginAuthScreen } from './login/LoginAuthScreen';
import { LoginChangePasswordScreen } from './login/LoginChangePasswordScreen';
import { LoginNickScreen } from './login/LoginNickScreen';
import { LoginSmsScreen } from './login/LoginSmsScreen';
import { UpdateScreen } from './login/UpdateScreen';

/** All screens, by the ids that pages and other screens use to open them. */
export const screens: Partial<Record<MobileScreens, ScreenClass>> = {
  [MobileScreens.MAIN_LOBBY]: MainLobbyScreen,
  [MobileScreens.TOURNEY_LOBBY]: TourneyLobbyScreen,
  [MobileScreens.WINDFALL_LOBBY]: WindfallLobbyScreen,
  [MobileScreens.FILTERS_CORE_MAIN]: LobbyFiltersCoreMainScreen,
  [MobileScreens.FILTERS_CORE_CLAN]: LobbyFiltersCoreClanScreen,
  [MobileScreens.FILTER_VALUE]: LobbyFilterValueScreen,
  [MobileScreens.CLANS_LIST]: ClansListScreen,
  [MobileScreens.CLAN_LOBBY]: ClanLobbyScreen,
  [MobileScreens.CLAN_EDIT]: ClanEditScreen,
  [MobileScreens.CLAN_MEMBERS]: ClanMembersScreen,
  [MobileScreens.CLAN_TRANSFERS]: ClanTransfersScreen,
  [MobileScreens.CLAN_TRANSFERS_HISTORY]: ClanTransfersHistoryScreen,
  [MobileScreens.LOGIN_AUTH]: LoginAuthScreen,
  [MobileScreens.LOGIN_SMS]: LoginSmsScreen,
  [MobileScreens.LOGIN_NICK]: LoginNickScreen,
  [MobileScreens.LOGIN_CHANGE_PASSWORD]: LoginChangePasswordScreen,
  [MobileScreens.LOGIN_UPDATE]: UpdateScreen,
};
