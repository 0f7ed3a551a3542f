/** The kinds and states of prizes from levels and bonuses. */
const names = {
  PRIZE_MONEY: 'Money',
  PRIZE_FLAT_AMOUNT: 'FlatAmount',
  PRIZE_TICKET: 'Ticket',
  PRIZE_OFFLINE: 'OfflinePrize',
  PRIZE_RANDOM: 'RandomPrize',
  PRIZE_CP_LEVEL: 'CpLevel',
  PRIZE_UPGRADE_CP_LEVEL: 'UpgradeCpLevel',
  PRIZE_TM: 'TM',
  PRIZE_BM: 'BM',
  PRIZE_GB: 'GB',
  STATUS_RELEASED: 'RELEASED',
  STATUS_FAILED: 'FAILED',
} as const;

export const VIPLevels = {
  ...names,

  /** The display order of prizes. */
  PRIORITY: [
    names.PRIZE_RANDOM,
    names.PRIZE_MONEY,
    names.PRIZE_TM,
    names.PRIZE_TICKET,
    names.PRIZE_OFFLINE,
    names.PRIZE_CP_LEVEL,
  ] as readonly string[],

  /** The locale keys of used promotions, by element name. */
  LOCALES_MAP: {
    CashDropInstantPrize: 'CONTEST_INSTANT_CASH_DROP',
    ContestFinalPrize: 'FINAL_PRIZE',
    MbInstantPrize: 'INSTANT_PRIZE_MB',
    SclInstantPrize: 'INSTANT_PRIZE_SCL',
    PromoCode: 'PROMO_CODE',
    DepositBonus: 'DEPOSIT_BONUS',
    LevelBenefit: 'LEVEL_BENEFIT',
    Cashdrop: 'CASHDROP',
    Reward: 'OTHER',
  } as Readonly<Record<string, string>>,
} as const;
