/** The ids of the operator's web pages. */
export const PokerWebLinks = {
  CAPTCHA: 'captcha',
  REGISTER: 'register',
  LOGIN: 'login',
  FORGOTTENPASSWORD: 'forgottenpassword',
  BADBEATJACKPOT: 'badbeatjackpot',
  NEWS: 'news',
  CASINO_GAME: 'casinogame',
  PARTNER_GAME: 'partner-games',
  EXTERNAL_CASINO: 'external-casino',
  LAUNCH_CASINO_GAME: 'casino-game',
  VIP_POINTS_EXCHANGE: 'vip-points-exchange',
  DEPOSIT: 'deposit',
  PROFILE: 'profile',
  MYLIMITS: 'mylimits',
  POKER_HANDS_HISTORY: 'poker-hands-history',
  POKER_TOURNAMENT_HISTORY: 'poker-tournament-history',
  POKER_SNG_HISTORY: 'poker-sng-history',
  POKER_WINDFALL_HISTORY: 'poker-windfall-history',
  REMOTE_TOURNAMENT_HISTORY: 'ts-history',
  POKER_HISTORY: 'poker-history',
  CASINO_HISTORY: 'casino-history',
  POKER_HANDS_DETAILS: 'poker-hands-details',
  HUD: 'hud',
  LIGHT_BOX: 'light-box',
  BYE_BOX: 'bye-box',
} as const;

/** The web page with the hand history, for each type of table. */
export const HISTORY_REDIRECT_MAP: Readonly<Record<string, string>> = {
  SINGLE_TABLE: PokerWebLinks.POKER_HISTORY,
  SCHEDULED_TOURNAMENT: PokerWebLinks.POKER_TOURNAMENT_HISTORY,
  SITANDGO_TOURNAMENT: PokerWebLinks.POKER_SNG_HISTORY,
  WINDFALL_TOURNAMENT: PokerWebLinks.POKER_WINDFALL_HISTORY,
  CASINO: PokerWebLinks.CASINO_HISTORY,
};
