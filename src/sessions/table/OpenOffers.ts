import { XPath } from '../../core/xml/XPath';
import type { INode } from '../../core/xml/INode';
import type { ServerTime } from '../../net/connection/ServerTime';
import { PokerProtocol as P } from '../../net/vocabulary/protocol/PokerProtocol';
import type { GameDetails } from './state/GameDetails';
import type { GameStatus } from './state/GameStatus';
import { timeOf, type Turn } from './state/records';

const SLEEP_MS = 1000;

/** An offer of the server that ends at a time of its clock. */
export interface TimedOffer {
  readonly startTime?: number | undefined;
  readonly time?: number | undefined;
}

interface Session {
  readonly serverTime: ServerTime;
  readonly details: GameDetails;
  readonly status: GameStatus;
  readonly rewinding: boolean;
}

/** Tells whether an answer that goes out now still meets what the server has offered, and not something later. */
export class OpenOffers {
  /** The player has folded ahead in that hand, and is asked nothing more in it. */
  leftHand: number | undefined;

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

  /** The same for a turn, which also ends with its hand. */
  isTurnOpen(turn: Partial<Turn>): boolean {
    return this.isOpen({ startTime: turn.startTime, time: timeOf(turn) }) && !this.isOvertaken(turn);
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
}
