import { XPath } from '../../core/xml/XPath';
import type { INode } from '../../core/xml/INode';
import type { ServerTime } from '../../net/connection/ServerTime';
import { PokerProtocol as P } from '../../net/vocabulary/protocol/PokerProtocol';
import type { GameDetails } from './state/GameDetails';
import type { GameStatus } from './state/GameStatus';
import { drop, put, recordOf, timeOf, turnOf, type GameState, type Turn } from './state/records';

const SLEEP_MS = 1000;
/** What a turn may offer beside its answers. */
const ASIDES: readonly string[] = [P.XML_MOVE_CARDS, P.XML_SEE_CARDS];

/** An offer of the server that ends at a time of its clock. */
export interface TimedOffer {
  readonly startTime?: number | undefined;
  readonly time?: number | undefined;
}

/** What the player has said to a turn. The time bank gives it another start. */
export interface TurnAnswer extends Pick<Turn, 'seat' | 'startTime'> {
  readonly text: string;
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
 * Tells whether an answer that goes out now still meets what the server has offered, and not something later. Sees to it that
 * the player is not offered a turn again that is answered or over.
 */
export class OpenOffers {
  /** The player has folded ahead in that hand, and is asked nothing more in it. */
  leftHand: number | undefined;
  /** The answer that went out, until the server has gone on from its turn. */
  underWay: TurnAnswer | undefined;

  /** `_waiting` answers the changes that have come, but have not been applied. */
  constructor(
    private readonly _session: Session,
    private readonly _waiting: () => INode[],
  ) {}

  /** The device has slept, and its clocks are behind. */
  get slept(): boolean {
    return this._session.serverTime.standstill > SLEEP_MS;
  }

  isOpen({ startTime, time }: TimedOffer): boolean {
    const { details, rewinding, serverTime } = this._session;
    // An offer that tells no times never counts as over; in a replay nothing is answered.
    return !details.isHistory && !rewinding && !(serverTime.time >= (startTime || NaN) + (time ?? NaN));
  }

  /** The same for a turn, which also ends with its answer and with its hand. */
  isTurnOpen(turn: Partial<Turn>): boolean {
    const isOpen = this.isOpen({ startTime: turn.startTime, time: timeOf(turn) });
    return isOpen && !this.isAnswered(turn) && !this.isOvertaken(turn);
  }

  /** The turn that a request answers. */
  answeredBy(request: string): Turn | undefined {
    const { gameState: state, status } = this._session;
    const name = nameOf(request);
    const turn = turnOf(state, status.mySeat);
    const offered = state?.actions ?? turn?.actions ?? [];
    return !ASIDES.includes(name) && offered.some(action => action.name === name) ? turn : undefined;
  }

  /** The player's turn, if it still waits for an answer. */
  get unanswered(): Turn | undefined {
    const { gameState, status } = this._session;
    const turn = turnOf(gameState, status.mySeat);
    return turn && !this.isAnswered(turn) ? turn : undefined;
  }

  /** Takes the offer out of a state that was written before the answer arrived. Any other state has gone on from there. */
  dropAnswered(state: GameState): void {
    const turn = turnOf(state, state.seats.me ?? -1);
    if (turn && this.isAnswered(turn)) dropTurn(state, turn);
    else this.underWay = undefined;
  }

  /**
   * Takes the offer out of a copy of the kept state, which may be behind the server's. On the way into a table the state that
   * comes offers the turn, if it is still there.
   */
  dropPast(state: GameState): void {
    const turn = turnOf(state, this._session.status.mySeat);
    if (turn && (this._session.joining || !this.isTurnOpen(turn))) dropTurn(state, turn);
  }

  get hasLeftHand(): boolean {
    const { currentHand } = this._session.status;
    return currentHand > 0 && currentHand === this.leftHand;
  }

  /** Whether something waits that the server said once this turn was over, or nobody asks for it any more. */
  isOvertaken(turn: TimedOffer): boolean {
    return this.hasLeftHand || this._waiting().some(item => this.overtakes(item, turn));
  }

  /** Whether the server said that once this turn was over. */
  overtakes(item: INode, { startTime = Infinity }: TimedOffer): boolean {
    const { status, details } = this._session;
    const name = XPath.nodeName(item);
    if (name !== P.XML_ACTIVE_CHANGE) return name === P.XML_END_HAND;
    // At an open-face table one player may still lay out while others take their turns.
    const endsTurn = !details.isOpenFace || Number(item.$?.['seat']) === status.mySeat;
    return endsTurn && Number(item.$?.['startTime']) > startTime;
  }

  /** Whether the turn ended while the device slept: right after waking, neither the clocks nor the state tell. */
  sleptThrough(turn: Turn): boolean {
    const { standstill, time } = this._session.serverTime;
    return this.slept && time + standstill >= turn.startTime + timeOf(turn);
  }

  /** The server may tell its turn anew before it has heard the answer. If it goes on all the same, a fresh state offers it. */
  isAnswered({ seat, startTime }: Partial<Turn>): boolean {
    return !!this.underWay && seat === this.underWay.seat && startTime === this.underWay.startTime;
  }

  /** The server tells of the answer, which has ended the turn: one that comes after that is another. */
  isHeard(item: INode): boolean {
    const { gameState, status } = this._session;
    const isTold = XPath.nodeName(item) === P.XML_PLAYER_ACTION + nameOf(this.underWay?.text);
    return (
      isTold && recordOf<Partial<Turn>>(item).seat === status.mySeat && !turnOf(gameState, status.mySeat)
    );
  }
}

const nameOf = (request = ''): string => /^<(\w+)/.exec(request)?.[1] ?? '';

function dropTurn(state: GameState, { seat }: Turn): void {
  if (state.active?.seat === seat) drop(state, 'active', 'actions');
  put(
    state,
    'synchronousActions',
    state.synchronousActions?.filter(turn => turn.seat !== seat),
  );
}
