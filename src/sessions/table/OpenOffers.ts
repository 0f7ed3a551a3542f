import { XPath } from '../../core/xml/XPath';
import type { INode } from '../../core/xml/INode';
import type { ServerTime } from '../../net/connection/ServerTime';
import { PokerProtocol as P } from '../../net/vocabulary/protocol/PokerProtocol';
import type { GameDetails } from './state/GameDetails';
import type { GameStatus } from './state/GameStatus';
import { drop, put, timeOf, turnOf, type GameState, type Turn } from './state/records';

const SLEEP_MS = 1000;
/** Requests that leave the turn open. */
const ASIDES: readonly string[] = [P.XML_MOVE_CARDS, P.XML_SEE_CARDS];

/** An offer from the server. Its times are on the server's clock. */
export interface TimedOffer {
  readonly startTime?: number | undefined;
  readonly time?: number | undefined;
}

interface Session {
  readonly serverTime: ServerTime;
  readonly details: GameDetails;
  readonly status: GameStatus;
  readonly gameState: GameState | undefined;
  readonly joining: boolean;
  readonly rewinding: boolean;
}

/**
 * The rules for answers to the server's offers. An answer must only reach the turn or question that the player has
 * seen. A turn that the player has answered isn't offered again.
 */
export class OpenOffers {
  /** The start of the last turn that the player answered. Each answer gets a new object. */
  answered: { startTime: number } | undefined;
  /** The start of a turn whose answer may have been refused. Settings and pre-actions must not answer it again. */
  refused: number | undefined;
  /** The last hand with a fast fold. A second fast fold would fold the next hand. */
  foldedHand: number | undefined;

  /** `_waiting` returns the changes that have arrived, but have not been applied. */
  constructor(
    private readonly _session: Session,
    private readonly _waiting: () => INode[],
  ) {}

  /** True if the device has slept since the clock was set, so that the clock is behind. */
  get slept(): boolean {
    return this._session.serverTime.standstill > SLEEP_MS;
  }

  /** True if a fast fold was sent in the current hand. A hand without a number doesn't count. */
  get hasFoldedFast(): boolean {
    const { currentHand } = this._session.status;
    return currentHand > 0 && currentHand === this.foldedHand;
  }

  isOpen({ startTime, time }: TimedOffer): boolean {
    const { details, rewinding, serverTime } = this._session;
    // An offer without times never ends. In a replay, nothing can be answered.
    return !details.isHistory && !rewinding && !(serverTime.time >= (startTime || NaN) + (time ?? NaN));
  }

  /** The same for a turn. It also ends with the next turn and with the end of its hand. */
  isTurnOpen(turn: Partial<Turn>): boolean {
    return this.isOpen({ startTime: turn.startTime, time: timeOf(turn) }) && !this.isOvertaken(turn);
  }

  isAnswered({ startTime }: Turn): boolean {
    return !!this.answered && startTime === this.answered.startTime;
  }

  /** Returns the player's turn if this request answers it. */
  answeredBy(request: string): Turn | undefined {
    const { gameState: state, status } = this._session;
    const name = /^<(\w+)/.exec(request)?.[1] ?? '';
    const turn = turnOf(state, status.mySeat);
    const offered = state?.actions ?? turn?.actions ?? [];
    return !ASIDES.includes(name) && offered.some(action => action.name === name) ? turn : undefined;
  }

  /** Removes the player's turn from a new state if the server wrote the state before the answer arrived. */
  dropAnswered(state: GameState): void {
    const turn = turnOf(state, state.seats.me ?? -1);
    if (turn && this.isAnswered(turn)) dropTurn(state, turn);
    else this.answered = undefined;
  }

  /**
   * Removes a finished turn from a copy of the kept state. While the session joins, only the new state may offer the
   * turn.
   */
  dropPast(state: GameState): void {
    const turn = turnOf(state, this._session.status.mySeat);
    if (turn && (this._session.joining || this.isAnswered(turn) || !this.isTurnOpen(turn)))
      dropTurn(state, turn);
  }

  /** True if a later turn, the end of the hand or the next hand has arrived, but has not been applied. */
  isOvertaken({ startTime = Infinity }: TimedOffer = {}): boolean {
    const { status, details } = this._session;
    return this._waiting().some(item => {
      const name = XPath.nodeName(item);
      if (name !== P.XML_ACTIVE_CHANGE) return name === P.XML_END_HAND || name === P.XML_NEW_HAND;
      // At an open-face table one player may still lay out while others take their turns.
      const endsTurn = !details.isOpenFace || Number(item.$?.['seat']) === status.mySeat;
      return endsTurn && Number(item.$?.['startTime']) > startTime;
    });
  }

  /**
   * True if the turn ended while the device slept. Right after waking, the clock and the state don't show that yet.
   */
  sleptThrough(turn: Turn): boolean {
    const { standstill, time } = this._session.serverTime;
    return this.slept && time + standstill >= turn.startTime + timeOf(turn);
  }
}

function dropTurn(state: GameState, { seat }: Turn): void {
  if (state.active?.seat === seat) drop(state, 'active', 'actions');
  put(
    state,
    'synchronousActions',
    state.synchronousActions?.filter(turn => turn.seat !== seat),
  );
}
