import type { Cents } from '../money';
import type { Specials } from '../rules/events';
import type { GameRules } from '../rules/GameRules';
import type { RakeStep } from '../rules/pots';
import type { Script } from './Script';

export interface TableSettings extends Specials {
  id: string;
  name: string;
  wallet: string;
  rules: GameRules;
  seats: number;
  small: Cents;
  /** The big blind. In games without blinds, the ante or boot. */
  big: Cents;
  minBuyIn: Cents;
  maxBuyIn: Cents;
  rake: readonly RakeStep[];
  /** The number of seats for house players. */
  company: number;
  password?: string;
  /**
   * The clan that owns the table. Members play with its chips, and `wallet` only sets the currency format.
   */
  clan?: string;
  tags?: readonly string[];
  /** Time to act, in milliseconds, if it differs from the site's time. */
  turn?: number;
  /** True if players are asked before they post a blind. */
  offersBlinds?: boolean;
  /** Every `period`-th hand is a bomb pot with an ante of `blinds` big blinds. */
  bombPots?: { period: number; blinds: number };
  anonymous?: boolean;
  /** True if the server assigns the seats and also deals cards to players who sit out. */
  dealsAbsent?: boolean;
  /** For a fast-fold pool: the number of entries that each player may have. */
  fastFold?: number;
  /** True if house players sometimes chat, send emojis and throw items. */
  chatty?: boolean;
  /** True if house players come and go while nobody watches. */
  lively?: boolean;
  /** The stacks of fixed house players, by seat. They play only with a guest. Replaces `company`. */
  house?: Record<number, Cents>;
  /** Scripts for the first hands with a guest. */
  scripts?: readonly Script[];
}

/** Returns the key in `Account.cash` that pays for chips at this table. */
export const purseOf = ({ clan, wallet }: Pick<TableSettings, 'clan' | 'wallet'>): string =>
  clan ? `clan-${clan}` : wallet;

/** Returns the names of the table's special rules, as the protocol has them. */
export function attributesOf(settings: TableSettings): string[] {
  const words = {
    PASSWORD: settings.password,
    BOOST: settings.fastFold,
    ANTE: settings.ante,
    STRADDLE: settings.straddle,
    CAP: settings.cap,
    RUN_IT_TWICE: settings.boards === 2,
    RUN_IT_THREE_TIMES: settings.boards === 3,
    ALL_IN_CASHOUT: settings.insurance,
    BOMB_POT: settings.bombPots,
    BURN_CARDS: settings.burn,
    BAD_BEAT_JACKPOT: settings.jackpotFee,
    ANONYMOUS: settings.anonymous,
    ALL_IN_OR_FOLD: settings.allInOrFold,
    FLIPOUT: settings.flipOut,
    FORCED_SHOWDOWN: settings.forcedShowdown,
  };
  return Object.entries(words).flatMap(([word, applies]) => (applies ? [word] : []));
}

/** Returns the blinds. In fixed-limit games, returns the small and the big bet. */
export const stakesOf = ({ rules, small, big }: TableSettings): [Cents, Cents] =>
  rules.limit === 'LIMIT' && rules.engine !== 'teenPatti' ? [big, big * 2] : [small, big];

/** Returns the group of a table. Tables that differ only in their names are in the same group. */
export function groupOf(settings: TableSettings): string {
  const { rules, big, seats } = settings;
  return [rules.game, rules.limit, purseOf(settings), big, seats, ...attributesOf(settings)]
    .join('-')
    .toLowerCase();
}
