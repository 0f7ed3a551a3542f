/** Money modes of the client: wallet codes, pockets, and kinds of buy-ins, rebuys and bonuses. */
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
  /** Pseudo wallet for amounts shown in big blinds. */
  BB: '_B_B_',
  MONEY: 'MONEY',
  FREEROLL: 'FREEROLL',
  BALANCE: 'BALANCE',
  BONUS: 'BONUS',
  GAME_BONUS: 'GAME_BONUS',
  /** Tournament chips. They have no wallet, so they are shown as plain numbers. */
  CURRENCY_CHIPS: 'chips',
} as const;
