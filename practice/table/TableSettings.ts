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
  /** The big blind; in games without blinds the ante or boot. */
  big: Cents;
  minBuyIn: Cents;
  maxBuyIn: Cents;
  rake: readonly RakeStep[];
  /** How many seats the house fills. */
  company: number;
  password?: string;
  /** The clan whose members play here, for its chips; `wallet` then only says how amounts are written. */
  clan?: string;
  /** The operator's own marks. */
  tags?: readonly string[];
  /** To decide in one's turn, in milliseconds, where it is not the site's time. */
  turn?: number;
  /** Players are asked before they post a blind. */
  offersBlinds?: boolean;
  /** Every `period`-th hand is a bomb pot of so many big blinds. */
  bombPots?: { period: number; blinds: number };
  anonymous?: boolean;
  /** Seats are given out, not taken, and who sits out is dealt in all the same. */
  dealsAbsent?: boolean;
  /** It stands for a pool, of which a player may hold so many entries. */
  fastFold?: number;
  /** House players say something now and then, smile and throw things. */
  chatty?: boolean;
  /** House players come and go while nobody watches. */
  lively?: boolean;
  /** The stacks of house players who stay in their seats and play only with a guest; instead of `company`. */
  house?: Record<number, Cents>;
  /** For the first hands that a guest plays. */
  scripts?: readonly Script[];
}

/** Where in a player's cash the chips of a table come from. */
export const purseOf = ({ clan, wallet }: Pick<TableSettings, 'clan' | 'wallet'>): string =>
  clan ? `clan-${clan}` : wallet;

/** Words that tell what is special about a table. */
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

/** The blinds; at a fixed limit the small and the big bet. */
export const stakesOf = ({ rules, small, big }: TableSettings): [Cents, Cents] =>
  rules.limit === 'LIMIT' && rules.engine !== 'teenPatti' ? [big, big * 2] : [small, big];

/** Tables that differ only in their names make a group. */
export function groupOf(settings: TableSettings): string {
  const { rules, big, seats } = settings;
  return [rules.game, rules.limit, purseOf(settings), big, seats, ...attributesOf(settings)]
    .join('-')
    .toLowerCase();
}
