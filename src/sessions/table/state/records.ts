import { BigMath } from '../../../core/math/BigMath';
import type { INode } from '../../../core/xml/INode';
import type { PlayerInfo } from '../../../net/parsers/lobby/PlayerInfoDataParser';
import type { GameChangesDataParser } from '../../../net/parsers/table/GameChangesDataParser';
import type { CardRecord, TableAction } from '../../../net/parsers/table/GameStateDataParser.actions';
import type { SeatRecord, SeatsRecord } from '../../../net/parsers/table/GameStateDataParser.seats';
import type { ActiveRecord, GameStateRecord } from '../../../net/parsers/table/GameStateDataParser.table';

export type { PlayerInfo, TableAction };

type Parsers = typeof GameChangesDataParser;

/** The record of a change, named by the operation that reads it: `Change<'getNewHand'>`. */
export type Change<K extends keyof Parsers> = Parsers[K] extends (node: never) => infer R
  ? NonNullable<R>
  : never;

export interface Card extends CardRecord {
  /** One of the player's own cards that is out of the hand, but still shown. */
  folded?: boolean;
}

/** A seat as the server describes it, with what the changes of a hand add. */
export interface Seat extends SeatRecord {
  cards?: Card[] | null;
  cardsSeen?: number;
  burnedCards?: boolean;
  /** What of the bet was posted for a missed blind, and counts for no raise. */
  deadBet?: number;
  /** Who has just left the seat. */
  prevPlayerInfo?: { nickname: string };
}

export interface Seats extends SeatsRecord {
  seat: Seat[];
  /** The player's seat is new to the view, which turns it to its favourite place. */
  sitMe?: boolean;
  /** The place on the screen that the player had at the table before. */
  placeMe?: number;
}

/** Whose turn it is, its clock and what may be done. */
export type Turn = ActiveRecord;

/** The state of a table: the last one that the server sent, with every change since. */
export interface GameState extends Omit<GameStateRecord, 'numberOfBoards'> {
  seats: Seats;
  numberOfBoards?: number;
  active?: Turn;
  /** A copy made by the client, which is shown but not applied. */
  handMade?: boolean;
  /** Applied, but not shown: the start of a replayed hand. */
  inside?: boolean;
  knockoutPayouts?: Change<'getKnockoutPayouts'>;
  waitingForRebuy?: Change<'getWaitingState'> & Answered;
  captchaState?: Change<'getCaptchaState'> & Answered;
  mutualActions?: Change<'getMutualActions'> & Answered;
  /** The seat that the server has offered, until the player is asked for the limits of the session. */
  heldSeat?: number;
}

/** What has become of a question. It lies on the kept record: a table that is drawn anew has it, a fresh state has not. */
export interface Answered {
  /** The player has closed it. */
  declined?: boolean;
  /** He has seen it. */
  shown?: boolean;
}

export type NewPlayerChange = Change<'getNewPlayer'> & {
  /** It is the player's own seat that was emptied. */
  preMe?: boolean;
};

/** Without seats the wait is over: the player's rebuy went out by itself. */
export type WaitingForRebuyChange = Omit<Change<'getWaitingState'>, 'seats'> &
  Partial<Pick<Change<'getWaitingState'>, 'seats'>> &
  Answered;

/** An offer to buy chips. Once it is held, `startTime` is on the local monotonic clock. */
export type BuyInOffer = Change<'getBalanceInfo'>;

export type SessionLimits = Change<'getLimitsOnPokerSessions'>;

/** The record that an item carries, or the element itself where no parser read it. */
export const recordOf = <T>(item: INode): T => (item.$typed ? item.$ : item) as T;

type OptionalKeys<T> = { [K in keyof T]-?: object extends Pick<T, K> ? K : never }[keyof T];

/** Deletes fields of a record. */
export function drop<T extends object>(record: T | null | undefined, ...keys: OptionalKeys<T>[]): void {
  if (record) for (const key of keys) delete record[key];
}

/** Sets a field, or deletes it when there is no value. */
export function put<T extends object, K extends OptionalKeys<T>>(
  record: T,
  key: K,
  value: T[K] | undefined,
): void {
  if (value === undefined) delete record[key];
  else record[key] = value;
}

/** What a change can't be applied without. */
export function required<T>(value: T | null | undefined, what: string): T {
  if (value === null || value === undefined) throw new Error(`No ${what}`);
  return value;
}

/** The name that a player goes by at the table. */
export const nameOf = (player: PlayerInfo | null | undefined): string =>
  player?.nickname || player?.anonym || '';

/** What the seat has bet, as "raise to" counts it. */
export const liveBet = (seat: Seat | undefined): number =>
  BigMath.sum(seat?.playerInfo?.chips?.bet, -(seat?.deadBet ?? 0));

/** For how long the server waits for the player, whose time bank may be nearly empty; NaN if it tells no time. */
export const timeOf = ({ time = NaN, timeBank, useTimeBank }: Partial<Turn>): number =>
  (useTimeBank && timeBank) || time;

/** The turn of a seat, alone or with others at once. */
export const turnOf = (state: GameState | undefined, seat: number): Turn | undefined =>
  [state?.active, ...(state?.synchronousActions ?? [])].find(turn => turn?.seat === seat);
