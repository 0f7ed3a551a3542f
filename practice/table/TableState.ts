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
  /** How long the player may think, in milliseconds. */
  time: number;
  started: number;
  onBank: boolean;
}

/** What goes on at a table. */
export interface DealerState {
  readonly hand: Hand | undefined;
  /** Those who are to answer, by seat. */
  readonly turns: ReadonlyMap<number, Turn>;
  /** The turn, unless several were asked at once. */
  readonly turn: Turn | undefined;
  readonly result: { wins: Win[]; parole: boolean } | undefined;
  readonly positions: Positions | undefined;
  /** Of the hand that is played, or of the last one. */
  readonly number: number;
  readonly lastNumber: number;
  readonly historyId: string;
  /** What each seat did last in this hand. */
  readonly lastActions: ReadonlyMap<number, string>;
  /** What the dealer of another family of games adds to the whole state, and to each seat in it. */
  readonly street?: number;
  stateXml?(me: number): string;
  seatXml?(seat: number, me: number): string;
}

/** A change as a viewer hears it; `me` is the viewer's seat, -1 without one. */
export type Change = string | ((me: number, viewer: Account) => string);

/** A table, as far as it is told about. */
export interface TableState {
  readonly site: Site;
  readonly settings: TableSettings;
  readonly seats: readonly (Seated | undefined)[];
  readonly waiting: readonly Account[];
  readonly dealer: DealerState;
  readonly averagePot: Cents;
  /** The players may ask for a deal. */
  readonly dealing?: boolean;
  /** To decide in one's turn, in milliseconds. */
  readonly turnTime: number;
  seatOf(account: Account): number;
  isPresent(account: Account): boolean;
  /** In front of a player, bets of this round included. */
  chipsAt(seated: Seated): Cents;
  /** Tells everybody a change. */
  tell(change: Change): void;
  /** Tells a change only to the player in a seat. */
  tellOne(seat: number, change: string): void;
}
