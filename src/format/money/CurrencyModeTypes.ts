/** The money modes of the client: wallet codes, pockets, and kinds of buy-ins, rebuys and bonuses. */
export const CurrencyModeTypes = {
  CASH: 'CASH',
  FREE: 'FREE',
  TOKENS: 'TOKENS',
  COMPPOINTS: 'COMPPOINTS',
  POCKET_CASH: 'CASH',
  POCKET_TM: 'TM',
  POCKET_BM: 'BM',
  POCKET_GB: 'GB',
  TOURNAMENT_MONEY: 'TOURNAMENT_MONEY',
  TICKET: 'TICKET',
  SPECIFIC_TICKET: 'SPECIFIC_TICKET',
  PLAYMONEY: 'PLAYMONEY',
  /** The pseudo wallet of amounts shown as big blinds. */
  BB: '_B_B_',
  MONEY: 'MONEY',
  FREEROLL: 'FREEROLL',
  BALANCE: 'BALANCE',
  BONUS: 'BONUS',
  GAME_BONUS: 'GAME_BONUS',
  /** Tournament chips: no wallet, so they show as bare numbers. */
  CURRENCY_CHIPS: 'chips',
} as const;
