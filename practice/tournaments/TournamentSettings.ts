import type { Cents } from '../money';
import type { GameRules } from '../rules/GameRules';
import type { Script } from '../table/Script';

export type Payment = 'BALANCE' | 'TOURNAMENT_MONEY' | 'TICKET' | 'COMP_POINTS';

/** A rebuy or an add-on. The cost includes the fee. */
export interface Purchase {
  cost: Cents;
  fee: Cents;
  chips: number;
}

/**
 * A prize pool that a windfall can draw: a multiple of the buy-in, its frequency in 10,000 games, and the
 * share of each place.
 */
export type Draw = readonly [multiplier: number, frequency: number, parts: readonly number[]];

/**
 * Settings of a tournament. Money is in cents, chips are whole numbers, and times are in milliseconds unless
 * stated otherwise.
 */
export interface TournamentSettings {
  id: string;
  /** The id of the first tournament of this kind. Only later ones have it. */
  kind?: string;
  name: string;
  type: 'SCHEDULED_TOURNAMENT' | 'SITANDGO_TOURNAMENT' | 'WINDFALL_TOURNAMENT';
  wallet: string;
  rules: GameRules;
  /** Additional attributes of the game, for rows and details. */
  traits?: Record<string, string>;
  /** The part of the price that goes into the prize pool. */
  buyIn: Cents;
  fee: Cents;
  /** The number of seats at each table. */
  seats: number;
  /** The number of seats at the final table. It opens as soon as it has room for all remaining players. */
  finalSeats?: number;
  players: { least: number; most: number };
  chips: number;
  /** The length of a level. */
  level: number;
  /** A level also ends after this many hands at one table. */
  handsPerLevel?: number;
  breaks?: { every: number; length: number };
  /**
   * Minutes until the start. It is postponed until a guest registers. With 0, the tournament is already
   * running. Without a value, it starts when it is full.
   */
  startsIn?: number;
  /** The last level of late registration. */
  lateLevels: number;
  /** The number of house players who are registered from the beginning. */
  company: number;
  description: string;

  /** The time between two house players who join a sit-and-go after a guest. */
  arrival?: number;
  /** The time from the start to the first hand. */
  seating?: number;
  password?: string;
  tags?: string;
  /** The allowed payment methods. The default is only money. */
  payments?: readonly Payment[];
  entries?: { type: 'MULTI_ENTRY' | 'RE_ENTRY'; most: number };
  /** The rebuys per entry, allowed until the end of level `levels`. */
  rebuy?: Purchase & { count: number; levels: number };
  /** The add-on, for sale in the break after the rebuy period. */
  addon?: Purchase;
  /** The winner of a bounty gets `percent` in cash. The rest is added to their own bounty. */
  knockout?: { bounty: Cents; percent: number; jackpot?: { fee: Cents; percent: number } };
  dealMaking?: boolean;
  /** The guaranteed prize pool. */
  guarantee?: Cents;
  /** The last level. After it, the prize pool is divided in proportion to the stacks. */
  finish?: number;
  /** True if each table plays until one player is left. The winners then meet at the next table. */
  shootout?: boolean;
  /** True if players who fold are immediately in the next hand. */
  fastFold?: boolean;
  /** The name of the jackpot for a windfall. */
  jackpot?: string;
  /** True if the two players may ask for a rematch. */
  rematch?: boolean;
  /** The ticket that players win instead of money. */
  satellite?: Ticket;
  draws?: readonly Draw[];
  /** Scripts for the first hands with a guest. */
  scripts?: readonly Script[];
}

/** A ticket for any tournament of one kind. */
export interface Ticket {
  kind: string;
  name: string;
  type: string;
  wallet: string;
  cost: Cents;
}

/** The number of units in a chip. Chips have two decimals like money, so that one dealer can handle both. */
export const CHIP = 100;
/** The number of comp points that replace one unit of money. */
export const POINTS_RATE = 10;

export const kindOf = ({ kind, id }: TournamentSettings): string => kind ?? id;
export const settingsIdOf = (settings: TournamentSettings): string => `${kindOf(settings)}-settings`;
export const paymentsOf = ({ payments }: TournamentSettings): readonly Payment[] => payments ?? ['BALANCE'];
export const mostEntries = ({ entries, draws }: TournamentSettings): number =>
  entries?.most ?? (draws ? 4 : 1);
export const windfallIdOf = (settings: TournamentSettings) => settings.draws && kindOf(settings);

/** Returns the bounty fees of an entry or rebuy. */
export const bountyFees = ({ knockout }: TournamentSettings): Cents =>
  (knockout?.bounty ?? 0) + (knockout?.jackpot?.fee ?? 0);

export const priceOf = (settings: TournamentSettings): Cents =>
  settings.buyIn + settings.fee + bountyFees(settings);

export const ticketFor = (settings: TournamentSettings): Ticket => {
  const { name, type, wallet } = settings;
  return { kind: kindOf(settings), name, type, wallet, cost: priceOf(settings) };
};

/** Returns the names of the tournament's special rules, as the protocol has them. */
export function attributesOf(settings: TournamentSettings): string {
  const words = {
    PASSWORD: settings.password,
    LATE_REGISTRATION: settings.lateLevels,
    RE_ENTRY: settings.entries?.type === 'RE_ENTRY',
    MULTI_ENTRY: settings.entries?.type === 'MULTI_ENTRY',
    REBUY: settings.rebuy,
    KNOCKOUT: settings.knockout,
    BOUNTY_JACKPOT: settings.knockout?.jackpot,
    SATELLITE: settings.satellite,
    DEAL_MAKING: settings.dealMaking,
    HEADS_UP: settings.seats === 2,
    GTD: settings.guarantee,
    TIME_LIMITED: settings.finish,
    BOOST: settings.fastFold,
  };
  return Object.entries(words)
    .flatMap(([word, applies]) => (applies ? [word] : []))
    .join('|');
}
