import { BigMath } from '../../../core/math/BigMath';
import type { INode } from '../../../core/xml/INode';
import type { PlayerInfo } from '../../../net/parsers/lobby/PlayerInfoDataParser';
import type { GameChangesDataParser } from '../../../net/parsers/table/GameChangesDataParser';
import type { CardRecord, TableAction } from '../../../net/parsers/table/GameStateDataParser.actions';
import type { SeatRecord, SeatsRecord } from '../../../net/parsers/table/GameStateDataParser.seats';
import type { ActiveRecord, GameStateRecord } from '../../../net/parsers/table/GameStateDataParser.table';

export type { PlayerInfo, TableAction };

type Parsers = typeof GameChangesDataParser;

/** The record of a change, selected by the name of its parser method: `Change<'getNewHand'>`. */
export type Change<K extends keyof Parsers> = Parsers[K] extends (node: never) => infer R
  ? NonNullable<R>
  : never;

export interface Card extends CardRecord {
  /** True for one of the player's own cards that is out of the hand, but still shown. */
  folded?: boolean;
}

/** A seat as the server describes it, with fields for the changes of a hand. */
export interface Seat extends SeatRecord {
  cards?: Card[] | null;
  cardsSeen?: number;
  burnedCards?: boolean;
  /** The part of the bet that was posted for a missed blind. It doesn't count towards a raise. */
  deadBet?: number;
  /** The player who has just left the seat. */
  prevPlayerInfo?: { nickname: string };
}

export interface Seats extends SeatsRecord {
  seat: Seat[];
  /** True if the player has just taken the seat. The view then turns it to their favourite position. */
  sitMe?: boolean;
  /** The player's position on the screen at the previous table. */
  placeMe?: number;
}

/** The seat in turn, its clock and the offered actions. */
export type Turn = ActiveRecord;

/** The state of a table: the last full state from the server, with all later changes. */
export interface GameState extends Omit<GameStateRecord, 'numberOfBoards'> {
  seats: Seats;
  numberOfBoards?: number;
  active?: Turn;
  /** True for a copy made by the client. It is shown, but not applied. */
  handMade?: boolean;
  /** True for a state that is applied, but not shown: the start of a replayed hand. */
  inside?: boolean;
  knockoutPayouts?: Change<'getKnockoutPayouts'>;
  waitingForRebuy?: Change<'getWaitingState'> & Answered;
  captchaState?: Change<'getCaptchaState'> & Answered;
  mutualActions?: Change<'getMutualActions'> & Answered;
  /** The seat that the server has offered, until the player has set the limits of the session. */
  heldSeat?: number;
}

/**
 * The player's reaction to a question. It is stored in the kept record, so a table that is drawn again knows it. A
 * fresh state from the server doesn't include it.
 */
export interface Answered {
  /** True if the player has closed the question. */
  declined?: boolean;
  /** True if the player has seen the question. */
  shown?: boolean;
}

export type NewPlayerChange = Change<'getNewPlayer'> & {
  /** True if the player's own seat became empty. */
  preMe?: boolean;
};

/** Without seats the wait is over: the client has sent the player's rebuy automatically. */
export type WaitingForRebuyChange = Omit<Change<'getWaitingState'>, 'seats'> &
  Partial<Pick<Change<'getWaitingState'>, 'seats'>> &
  Answered;

/** An offer to buy chips. In a stored offer, `startTime` is on the local monotonic clock. */
export type BuyInOffer = Change<'getBalanceInfo'>;

export type SessionLimits = Change<'getLimitsOnPokerSessions'>;

/** Returns the parsed record of an item, or the element itself if no parser has read it. */
export const recordOf = <T>(item: INode): T => (item.$typed ? item.$ : item) as T;

type OptionalKeys<T> = { [K in keyof T]-?: object extends Pick<T, K> ? K : never }[keyof T];

export function drop<T extends object>(record: T | null | undefined, ...keys: OptionalKeys<T>[]): void {
  if (record) for (const key of keys) delete record[key];
}

/** Sets a field, or deletes it if there is no value. */
export function put<T extends object, K extends OptionalKeys<T>>(
  record: T,
  key: K,
  value: T[K] | undefined,
): void {
  if (value === undefined) delete record[key];
  else record[key] = value;
}

/** Returns the value. Throws if it is missing, because the change can't be applied without it. */
export function required<T>(value: T | null | undefined, what: string): T {
  if (value === null || value === undefined) throw new Error(`No ${what}`);
  return value;
}

/** Returns the player's name at the table. */
export const nameOf = (player: PlayerInfo | null | undefined): string =>
  player?.nickname || player?.anonym || '';

/** Returns the part of the seat's bet that counts for "raise to". */
export const liveBet = (seat: Seat | undefined): number =>
  BigMath.sum(seat?.playerInfo?.chips?.bet, -(seat?.deadBet ?? 0));

/**
 * Returns how long the server waits for the player. With the time bank, that may be a short time. NaN if no time is
 * set.
 */
export const timeOf = ({ time = NaN, timeBank, useTimeBank }: Partial<Turn>): number =>
  (useTimeBank && timeBank) || time;

/** Returns the turn of a seat, even if several players act at the same time. */
export const turnOf = (state: GameState | undefined, seat: number): Turn | undefined =>
  [state?.active, ...(state?.synchronousActions ?? [])].find(turn => turn?.seat === seat);
