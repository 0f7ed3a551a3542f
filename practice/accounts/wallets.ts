/** The wallets and their currency formats, as the session answers have them. */

interface Wallet {
  code: string;
  currency: string;
  name: string;
  shortName: string;
  symbol: string;
  /** True if the symbol comes before the amount. */
  before?: boolean;
  space?: boolean;
  kind?: 'points' | 'trial';
  /** The first balance of a new player, in cents. */
  start: number;
}

export const PLAY_MONEY = 'PLAYMONEY';
export const POINTS = 'COMPPOINTS';

export const WALLETS: readonly Wallet[] = [
  {
    code: 'USD',
    currency: 'USD',
    name: 'US dollar',
    shortName: 'USD',
    symbol: '$',
    before: true,
    start: 1_284_50,
  },
  { code: 'EUR', currency: 'EUR', name: 'Euro', shortName: 'EUR', symbol: '€', space: true, start: 300_00 },
  {
    code: PLAY_MONEY,
    currency: '',
    name: 'Play money',
    shortName: 'Play',
    symbol: '',
    kind: 'trial',
    start: 10_000_00,
  },
  {
    code: POINTS,
    currency: '',
    name: 'Points',
    shortName: 'points',
    symbol: 'P',
    space: true,
    kind: 'points',
    start: 250_00,
  },
];

/** The wallet whose currency all rates use. */
export const FACE_WALLET = 'USD';

export const walletInfo = {
  current: FACE_WALLET,
  wallets: WALLETS.map(({ code, currency, kind }) => ({
    protocolName: code,
    currencyCode: currency,
    internal: true,
    external: false,
    points: kind === 'points',
    trial: kind === 'trial',
  })),
};

/** The prefix of the currency symbol and the suffix of the amount, for each kind of money. */
const POCKETS = { CASH: ['', ''], TM: ['T', ''], BONUS: ['', ' BM'], GB: ['', ' bonus'] };

export const formatRules = {
  walletFormatRules: Object.fromEntries(
    WALLETS.map(({ code, name, shortName, symbol, before, space }) => [
      code,
      Object.fromEntries(
        Object.entries(POCKETS).map(([pocket, [letter, suffix]]) => [
          pocket,
          {
            name,
            shortName,
            symbol: `${letter}${symbol}`,
            suffix,
            spaceRequired: space === true,
            symbolPrecedesAmount: before === true,
          },
        ]),
      ),
    ]),
  ),
  numberFormatRule: {
    patterns: { K: 3, M: 6 },
    cutZeroInteger: true,
    groupingRules: [3],
    decimalSeparator: '.',
    groupingSeparator: ',',
  },
};

export const currencyRates = {
  rates: [
    { code: 'USD', sell: 1, buy: 1 },
    { code: 'EUR', sell: 1.2, buy: 1.25 },
  ],
};
