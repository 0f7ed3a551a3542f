import type { Cents } from '../money';
import type { GameRules } from '../rules/GameRules';
import type { Script } from '../table/Script';

export type Payment = 'BALANCE' | 'TOURNAMENT_MONEY' | 'TICKET' | 'COMP_POINTS';

/** More chips for money. The cost includes the fee. */
export interface Purchase {
  cost: Cents;
  fee: Cents;
  chips: number;
}

/** A prize that a windfall may draw: so many times the price of an entry, so often in 10,000, divided by places. */
export type Draw = readonly [multiplier: number, frequency: number, parts: readonly number[]];

/** A kind of tournament. Money is in cents, chips are whole, times are milliseconds unless they say otherwise. */
export interface TournamentSettings {
  id: string;
  /** The id of the first tournament of this kind, in those that follow it. */
  kind?: string;
  name: string;
  type: 'SCHEDULED_TOURNAMENT' | 'SITANDGO_TOURNAMENT' | 'WINDFALL_TOURNAMENT';
  wallet: string;
  rules: GameRules;
  /** What rows and details tell of the game beyond its name and limit. */
  traits?: Record<string, string>;
  /** What goes into the prizes. */
  buyIn: Cents;
  fee: Cents;
  /** At each table. */
  seats: number;
  /** Of another table, at which the last players meet as soon as they all fit there. */
  finalSeats?: number;
  players: { least: number; most: number };
  chips: number;
  /** How long each level lasts. */
  level: number;
  /** A level also ends when one table has played so many hands in it. */
  handsPerLevel?: number;
  breaks?: { every: number; length: number };
  /** Minutes until the start, which is put off while no guest has come; 0: under way. Absent: when it is full. */
  startsIn?: number;
  /** The last level in which players may still come. */
  lateLevels: number;
  /** How many seats the house has taken from the first. */
  company: number;
  description: string;

  /** Between two house players who fill a sit-and-go up for a guest. */
  arrival?: number;
  /** From the start to the first hand. */
  seating?: number;
  password?: string;
  /** The operator's own marks. */
  tags?: string;
  /** Money alone, when absent. */
  payments?: readonly Payment[];
  entries?: { type: 'MULTI_ENTRY' | 'RE_ENTRY'; most: number };
  /** So many for each entry, up to the end of a level. */
  rebuy?: Purchase & { count: number; levels: number };
  /** In a break after the last level of the rebuys. */
  addon?: Purchase;
  /** Of a bounty the winner gets `percent` at once, and the rest on the own head. */
  knockout?: { bounty: Cents; percent: number; jackpot?: { fee: Cents; percent: number } };
  dealMaking?: boolean;
  /** The prizes come to no less, whoever comes. */
  guarantee?: Cents;
  /** When this level is over, the pool is divided by the chips. */
  finish?: number;
  /** Each table plays to its last player, and those meet at the next one. */
  shootout?: boolean;
  /** Who folds is in the next hand at once. */
  fastFold?: boolean;
  /** The name of the jackpot that a windfall plays for. */
  jackpot?: string;
  /** Two who have played each other may do so again. */
  rematch?: boolean;
  /** The prizes are tickets for another kind. */
  satellite?: Ticket;
  draws?: readonly Draw[];
  /** For the first hands that a guest plays. */
  scripts?: readonly Script[];
}

/** An entry to any tournament of a kind. */
export interface Ticket {
  kind: string;
  name: string;
  type: string;
  wallet: string;
  cost: Cents;
}

/** Chips are counted in hundredths like money, so that one dealer serves both. */
export const CHIP = 100;
/** So many comp points pay for one unit of money. */
export const POINTS_RATE = 10;

export const kindOf = ({ kind, id }: TournamentSettings): string => kind ?? id;
export const settingsIdOf = (settings: TournamentSettings): string => `${kindOf(settings)}-settings`;
export const paymentsOf = ({ payments }: TournamentSettings): readonly Payment[] => payments ?? ['BALANCE'];
export const mostEntries = ({ entries, draws }: TournamentSettings): number =>
  entries?.most ?? (draws ? 4 : 1);
export const windfallIdOf = (settings: TournamentSettings) => settings.draws && kindOf(settings);

/** What an entry and each rebuy pay for a bounty. */
export const bountyFees = ({ knockout }: TournamentSettings): Cents =>
  (knockout?.bounty ?? 0) + (knockout?.jackpot?.fee ?? 0);

export const priceOf = (settings: TournamentSettings): Cents =>
  settings.buyIn + settings.fee + bountyFees(settings);

export const ticketFor = (settings: TournamentSettings): Ticket => {
  const { name, type, wallet } = settings;
  return { kind: kindOf(settings), name, type, wallet, cost: priceOf(settings) };
};

/** Words that tell what is special about a tournament. */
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
