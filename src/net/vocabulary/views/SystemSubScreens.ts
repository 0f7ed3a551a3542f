/** The screens of the side menu. The name of the build and layout is "Screen" with this id. */
export const SystemSubScreens = {
  AVATARS: 'Avatars',
  CONTESTS: 'Contests',
  CONTEST_INFO: 'ContestInfo',
  BONUSES: 'Bonuses',
  CLIENT_INFO: 'ClientInfo',
  REPORT: 'Report',
  MY_TABLES: 'MyTables',
  CASHIER: 'Cashier',
  GAME_SETTINGS: 'GameSettings',
  THEME_SETTINGS: 'ThemeSettings',
  CREATE_PRIVATE_TABLE: 'CreatePrivateTable',
  CP_EXCHANGE: 'CPExchange',
  PROMO_CODE: 'PromoCode',
  BUYIN: 'BuyIn',
  LEVEL_PROGRESS: 'LevelProgress',
} as const;

export type SystemSubScreens = (typeof SystemSubScreens)[keyof typeof SystemSubScreens];
