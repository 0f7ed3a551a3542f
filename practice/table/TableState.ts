import type { Account } from '../accounts/Account';
import type { Cents } from '../money';
import type { Choice, Win } from '../rules/events';
import type { Hand } from '../rules/Hand';
import type { Positions } from '../rules/positions';
import type { Site } from '../Site';
import type { Seated } from './Seated';
import type { TableSettings } from './TableSettings';

export interface Turn {
  seat: number;
  choices: Choice[];
  /** The time to act, in milliseconds. */
  time: number;
  started: number;
  onBank: boolean;
}

/** The current state of the dealer. */
export interface DealerState {
  readonly hand: Hand | undefined;
  /** The players who have to act, by seat. */
  readonly turns: ReadonlyMap<number, Turn>;
  /** The current turn, unless several players act at the same time. */
  readonly turn: Turn | undefined;
  readonly result: { wins: Win[]; parole: boolean } | undefined;
  readonly positions: Positions | undefined;
  /** The number of the current hand, or of the last one. */
  readonly number: number;
  readonly lastNumber: number;
  readonly historyId: string;
  /** The last action of each seat in this hand. */
  readonly lastActions: ReadonlyMap<number, string>;
  /** Additional state of a special dealer: for the table and for each seat. */
  readonly street?: number;
  stateXml?(me: number): string;
  seatXml?(seat: number, me: number): string;
}

/** A change for each viewer. `me` is the viewer's seat, or -1 without a seat. */
export type Change = string | ((me: number, viewer: Account) => string);

/** The parts of a table that its messages need. */
export interface TableState {
  readonly site: Site;
  readonly settings: TableSettings;
  readonly seats: readonly (Seated | undefined)[];
  readonly waiting: readonly Account[];
  readonly dealer: DealerState;
  readonly averagePot: Cents;
  /** True if the players may negotiate a deal. */
  readonly dealing?: boolean;
  /** The time to act, in milliseconds. */
  readonly turnTime: number;
  seatOf(account: Account): number;
  isPresent(account: Account): boolean;
  /** Returns the player's chips, including their bets in this round. */
  chipsAt(seated: Seated): Cents;
  /** Sends a change to all viewers. */
  tell(change: Change): void;
  /** Sends a change only to the player in this seat. */
  tellOne(seat: number, change: string): void;
}
