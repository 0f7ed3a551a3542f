/** Ids of the screens. An id followed by "Screen" is the name of the screen's build and layouts. */
export const MobileScreens = {
  LOGIN_AUTH: 'LoginAuth',
  LOGIN_SMS: 'LoginSms',
  LOGIN_NICK: 'LoginNick',
  LOGIN_CHANGE_PASSWORD: 'LoginChangePassword',
  LOGIN_UPDATE: 'Update',
  MAIN_LOBBY: 'MainLobby',
  FILTERS_CORE_MAIN: 'FiltersCoreMain',
  FILTERS_CORE_CLAN: 'FiltersCoreClan',
  FILTER_VALUE: 'FilterValue',
  TOURNEY_LOBBY: 'TourneyLobby',
  WINDFALL_LOBBY: 'WindfallLobby',
  CLANS_LIST: 'ClansList',
  CLAN_LOBBY: 'ClanLobby',
  CLAN_EDIT: 'ClanEdit',
  CLAN_MEMBERS: 'ClanMembers',
  CLAN_TRANSFERS_HISTORY: 'ClanTransfersHistory',
  CLAN_TRANSFERS: 'ClanTransfers',
} as const;

export type MobileScreens = (typeof MobileScreens)[keyof typeof MobileScreens];
