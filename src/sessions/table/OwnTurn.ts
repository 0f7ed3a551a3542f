import { PokerProtocol as P } from '../../net/vocabulary/protocol/PokerProtocol';
import { drop, put, turnOf, type GameState, type Turn } from './state/records';

const MOVE_CARDS: string = P.XML_MOVE_CARDS;

/** Sees to it that the player is not offered a turn again that is answered or over, when a table is drawn anew. */
export class OwnTurn {
  private _answered: { startTime: number } | undefined;

  constructor(private readonly _isOpen: (turn: Turn) => boolean) {}

  /** The turn that a request answers. */
  answeredBy(request: string, state: GameState | undefined, mySeat: number): Turn | undefined {
    const name = /^<(\w+)/.exec(request)?.[1];
    const turn = turnOf(state, mySeat);
    const offered = state?.actions ?? turn?.actions ?? [];
    return name !== MOVE_CARDS && offered.some(action => action.name === name) ? turn : undefined;
  }

  /** The answer went out. */
  answered({ startTime }: Turn): void {
    this._answered = { startTime };
  }

  /** The answered turn, until the server has gone on from there. */
  get underWay(): Pick<Turn, 'startTime'> | undefined {
    return this._answered;
  }

  forget(turn = this._answered): void {
    if (turn === this._answered) this._answered = undefined;
  }

  /** The time bank begins in the player's turn, and gives it another start. */
  prolong(startTime: number, state: GameState | undefined, mySeat: number): void {
    if (this._answered && !this.unanswered(state, mySeat)) this._answered.startTime = startTime;
  }

  /** The one that still waits for an answer. */
  unanswered(state: GameState | undefined, mySeat: number): Turn | undefined {
    const turn = turnOf(state, mySeat);
    return turn && !this.isAnswered(turn) ? turn : undefined;
  }

  /** Takes the offer out of a state that was written before the answer arrived. */
  dropAnswered(state: GameState, mySeat: number): void {
    const isAnswered = (turn: Turn) => turn.seat === mySeat && this.isAnswered(turn);
    if (this.unanswered(state, mySeat) || !turnOf(state, mySeat)) this.forget();
    else this.dropTurns(state, isAnswered);
  }

  /** Takes the offer out of a copy of the kept state, which may be behind the server's. */
  dropPast(state: GameState, mySeat: number): void {
    this.dropTurns(state, turn => turn.seat === mySeat && (this.isAnswered(turn) || !this._isOpen(turn)));
  }

  private isAnswered({ startTime }: Turn): boolean {
    return startTime === this._answered?.startTime;
  }

  private dropTurns(state: GameState, isPast: (turn: Turn) => boolean): void {
    if (state.active && isPast(state.active)) drop(state, 'active', 'actions');
    if (state.synchronousActions?.some(isPast))
      put(
        state,
        'synchronousActions',
        state.synchronousActions.filter(turn => !isPast(turn)),
      );
  }
}
