/** Keys of the global branch, which all networks and views share. The values include the name of the branch. */
export const DataKeyGlobal = {
  MY_ACTIVE_BONUSES: '*$myActiveBonuses',
  MY_LOCKED_BONUSES: '*$myLockedBonuses',
  MY_WAITING_RANDOM_BONUSES: '*$myWaitingRandomBonuses',
  BONUS_BADGE: '*$bonusBadge',
  LEVEL_PROGRESS: '*$levelProgress',
  TABLE_CASINO_GAMES: '*$tableCasinoGames',
  MY_WAITING_LIST: '*$myWaitingList',
  HUD_CONFIG: '*$hudConfig',
  BUDDIES: '*$buddies',
  SENT_STATS_NOTIFICATION_IDS: '*$sentStatsNotificationIds',
} as const;
