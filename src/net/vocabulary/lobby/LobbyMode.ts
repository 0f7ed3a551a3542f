/** The lists of the lobby. */
export const LobbyMode = {
  MODE_SINGLE: 'single',
  MODE_BOOST: 'boost',
  MODE_WINDFALL: 'windfall',
  MODE_BOOST_PLAYMONEY: 'boostPlay',
  MODE_BOOST_REALMONEY: 'boostReal',
  MODE_TOURNAMENTS: 'tournaments',
  MODE_MY_TOURNAMENTS: 'myTournaments',
  MODE_SIT_AND_GO: 'sitandgo',
  MODE_SATELLITES: 'satellites',
  MODE_CASINO: 'casino',
  MODE_SLOTS: 'slots',
  MODE_CHINESE: 'chinese',
  MODE_CHINESE_TOURNAMENT: 'chineseTournament',
  MODE_CHINESE_SNG: 'chineseSNG',
  MODE_HOME_SCREEN: 'homeScreen',
} as const;

/**
 * Accepts the values, not the constants' names: 'boostPlay' fits, but 'MODE_BOOST_PLAYMONEY'
 * doesn't. It shares its name with the constant, so one import brings both.
 */
export type LobbyMode = (typeof LobbyMode)[keyof typeof LobbyMode];
