/** The features of a site, in the lists that the client knows. */
export interface Features {
  /**
   * These lists are plain strings, so the compiler doesn't catch a misspelled flag.
   */
  webFeatures: string[];
  /**
   * The arrays are mutable and FEATURES is one object for all importers. Code that needs a
   * different set should build new lists, because a change in place shows up everywhere.
   */
  userPermissions: string[];
  /**
   * COMP_POINTS stands both here and in `orvaneFeatures`. The lists are independent, so removing
   * it from one leaves it in the other.
   */
  smSettings: string[];
  orvaneFeatures: string[];
}

/** The features that this server supports. The client hides everything else. */
export const FEATURES: Features = {
  webFeatures: [
    'BUDDIES_ENABLED',
    'HIDE_CASHOUT_BUTTON_FORCIBLY',
    'HIDE_DEPOSIT_BUTTON_FORCIBLY',
    'HIDE_P2P_TRANSFER_BUTTON_FORCIBLY',
    'HIDE_TRANSACTIONS_BUTTON_FORCIBLY',
    'POKER_RING_GAMES',
  ],
  userPermissions: [
    'CUSTOM_AVATAR',
    'DIRECT_ACCESS_TO_TABLES',
    'EXCHANGE_CP_TO_CASH_BONUS',
    'EXCHANGE_CP_TO_TOURNAMENT_BUYIN',
    'PROMO_CODE',
    'SEND_EMOJI',
    'VIEW_PROFILE',
    'WRITE_TO_GAME_CHAT',
  ],
  smSettings: ['COMP_POINTS'],
  orvaneFeatures: [
    'ALL_IN_CASHOUT',
    'BAD_BEAT_JACKPOT',
    'BOOST_POKER',
    'CASH_WALLETS',
    'CHINESE_POKER_BASE',
    'CHINESE_POKER_RING_GAMES',
    'CHINESE_POKER_TOURNAMENTS',
    'CLIENT_WAITING_LIST',
    'COMP_POINTS',
    'CONTESTS',
    'HUD',
    'LOTTERIES',
    'PLAYER_AVATAR',
    'PLAYER_AWARDS',
    'PLAYER_CP_LEVEL',
    'PROMOTIONAL_CODES',
    'QUICK_SEAT',
    'RING_GAMES_BASE',
    'RUN_IT_MULTI_TIMES_BY_PLAYER_CHOICE',
    'RUN_IT_THREE_TIMES',
    'RUN_IT_TWICE',
    'TOURNAMENT_MONEY',
    'TOURNAMENTS',
    'WINDFALL',
  ],
};
