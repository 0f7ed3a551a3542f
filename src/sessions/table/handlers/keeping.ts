// The kept state that all message handlers share, and the basic operations on seats and chips.
import { BigMath } from '../../../core/math/BigMath';
import { ObjectUtils } from '../../../core/utils/ObjectUtils';
import type { INode } from '../../../core/xml/INode';
import { XPath } from '../../../core/xml/XPath';
import type { Logger } from '../../../net/connection/Logger';
import type { WaitingListRecord } from '../../../net/parsers/table/GameStateDataParser.tournament';
import type { TableChatMessages } from '../chatlog/TableChatMessages';
import type { HandHistory } from '../history/HandHistory';
import type { ITableSession } from '../ITableSession';
import {
  liveBet,
  put,
  required,
  timeOf,
  type BuyInOffer,
  type Change,
  type GameState,
  type Seat,
  type TableAction,
  type Turn,
  type WaitingForRebuyChange,
} from '../state/records';
import type { TournamentTableStatuses } from '../state/TournamentTableStatuses';

export type Shutdown = 'restorable' | 'final';

/** The kept state of a table, for the functions that apply messages. */
export interface Keeper {
  readonly main: ITableSession;
  readonly log: Logger | undefined;
  readonly chatMessages: TableChatMessages;
  readonly notices: TournamentTableStatuses | undefined;
  gameState: GameState | undefined;
  /** The game state. Throws if there is none. */
  readonly state: GameState;
  waiting: WaitingListRecord | undefined;
  rakeStructure: Change<'getRakeStructure'> | undefined;
  buyIn: BuyInOffer | undefined;
  /** The question for more chips that the client answered automatically, until the player has the chips. */
  autoRebuy: WaitingForRebuyChange | undefined;
  /** The recording of the current hand. A replay has none. */
  history: HandHistory | undefined;
  announcedShutdown: Shutdown | undefined;
  playSameTournamentState: Change<'getTournamentPlayerRanked'>['playSameSng'];

  getMySeat(): number;
  getGameState(): INode | undefined;
  changeActiveChange(turn: Turn): void;
  /** Handles the start of the player's turn. Returns true if the client has already answered it. */
  processMyActiveChange(actions: readonly TableAction[], turn: Turn): boolean;
  /** Starts or stops the clock that updates levels and breaks. */
  runTournamentDynamics(active: boolean): void;
}

/** Applies one message. It gets the parsed record, or the element if no parser has read it. */
export type Handler = (keeper: Keeper, record: never) => void;
export type Handlers = Readonly<Record<string, Handler>>;

export const copyOf = <T>(value: T): T => ObjectUtils.deepCloneObject(value);

export const seatAt = ({ state }: Keeper, id: number | undefined): Seat =>
  required(state.seats.seat[id ?? -1], `seat ${id}`);

export const ownSeat = (keeper: Keeper): Seat | undefined => keeper.gameState?.seats.seat[keeper.getMySeat()];

export const seatOfPlayer = ({ gameState }: Keeper, uuid: string | undefined): Seat | undefined =>
  uuid ? gameState?.seats.seat.find(({ playerInfo }) => playerInfo?.uuid === uuid) : undefined;

export const stackOf = (seat: Seat | undefined): number => seat?.playerInfo?.chips?.stackSize ?? 0;

export const myBet = (keeper: Keeper): number => liveBet(ownSeat(keeper));

/** Publishes a copy of the seat in the data tree. Views must never get the record that handlers change. */
export function mirror({ main }: Keeper, seat: Seat): void {
  main.assignData(String(seat.id), copyOf(seat));
}

/** Changes and publishes every seat. */
export function eachSeat(keeper: Keeper, edit: (seat: Seat) => void): void {
  for (const seat of keeper.state.seats.seat) {
    edit(seat);
    mirror(keeper, seat);
  }
}

export function tellChat({ chatMessages }: Keeper, name: string, record: object): void {
  chatMessages.addMessage(XPath.packData(name, record));
}

/** Adds to the amounts of a seat. A bet or a cap of 0 is deleted. */
export function addChips(
  keeper: Keeper,
  seat: Seat,
  gains: { stack?: number; bet?: number; cap?: number },
): void {
  const chips = seat.playerInfo?.chips;
  if (!chips) {
    keeper.log?.error(`Error, trying to add chips to empty seat: ${seat.id}`, keeper.main);
    return;
  }
  if (gains.stack !== undefined) chips.stackSize = BigMath.sum(chips.stackSize, gains.stack);
  if (gains.bet !== undefined) put(chips, 'bet', BigMath.sum(chips.bet, gains.bet) || undefined);
  if (gains.cap !== undefined) put(chips, 'cap', BigMath.sum(chips.cap, gains.cap) || undefined);
  if (seat.id === keeper.getMySeat())
    keeper.main.status.myMoneyInPlay = BigMath.sum(chips.stackSize, chips.bet);
}

/** Moves chips from the stack into the bet. A negative amount moves them back. */
export function takeIntoBet(keeper: Keeper, seat: Seat, amount: number): void {
  addChips(keeper, seat, { stack: -amount, bet: amount });
}

/** Moves chips from the bet into a pot. */
export function removeBet(keeper: Keeper, seat: Seat, amount: number): void {
  required(seat.playerInfo?.chips, `chips at seat ${seat.id}`);
  addChips(keeper, seat, { bet: -amount });
}

/** Starts the clock of the player's turn. A replay has no clock. */
export function startClock({ main }: Keeper, turn: Turn): void {
  const { actionTimer, serverTime, details } = main;
  if (details.isHistory) return;
  actionTimer.bankActive = !!(turn.autoTimeBank || turn.useTimeBank);
  actionTimer.setDelay(
    timeOf(turn),
    turn.startTime,
    serverTime.time,
    turn.timeBank,
    !!turn.useTimeBank,
    !turn.timeBank,
  );
}

/**
 * Updates the clock after a full state. If the turn ended while the connection was down, the clock stops. If the turn
 * continues, the clock must not stop: otherwise another table would come to the front.
 */
export function resumeClock(keeper: Keeper, turn: Turn | undefined): void {
  if (turn) startClock(keeper, turn);
  else keeper.main.actionTimer.stop();
}

export function noteFastFold({ main }: Keeper, actions: readonly TableAction[] | null | undefined): void {
  main.requests.useFastFold = !!main.details.boostPoker && !!actions?.some(({ name }) => name === 'FastFold');
}
