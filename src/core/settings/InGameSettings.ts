/**
 * Choices that the player makes outside the settings screens. An id is added to names that end in a
 * punctuation mark.
 */
export const InGameSettings = {
  USER_LANGUAGE: 'USER_LANGUAGE',
  CLIENT_LOCALE: 'client/@locale',
  FAVORITE_SEAT: 'favoriteSeat',
  ACTION_TIMER: 'ACTION_TIMER.',
  PREFERRED_BUY_IN_VALUE: 'preferredBuyInValue',
  LEAVE_WAITING_LIST_LAST_CHOICE: 'leaveWaitingListLastChoice',
  AUTO_JOIN_GROUP_WAITING_LIST_TEMPORARY: 'autoJoinGroupWaitingListTemporary',
  AUTO_JOIN_GROUP_WAITING_LIST: 'autoJoinGroupWaitingList',
  CLAN_FILTERS: 'clan/filters/',
  SORT_TYPE: 'SortType',
  LOBBY_SORT_TYPE: 'lobby/@sortType',
  LOBBY_FILTERS: 'lobby/filters/',
} as const;
