/** Keys under the data root of a table. */
export const DataKeyTable = {
  PLAY_MODE: 'playMode',
  DETAILS: 'details',
  STATUS: 'status',
  TOURNEY_STATUSES: 'tourneyStatuses',
  ACTION_STATES: 'actionsStates',
  CHINESE_SCORING: 'chineseScoring',
  TABLE_ACTIONS_STATES: 'tableActionStates',
  IS_LAST_HAND: 'isLastHand',
  CHAT_MESSAGES: 'chatMessages',
  MOBILE_LAST_VIEWED_MESSAGE_ID: 'mobileLastViewedMessageId',
  CHINESE_CARDS_STATUS: 'ChineseCardsStatus',
} as const;
