import { PokerProtocol as P } from '../../net/vocabulary/protocol/PokerProtocol';
import { drop, put, type GameState, type Turn } from './state/records';

const MOVE_CARDS: string = P.XML_MOVE_CARDS;

/** Sees to it that the player is not offered a turn again that is answered or over, when a table is drawn anew. */
export class OwnTurn {
  private _answered: number | undefined;

  constructor(private readonly _isOpen: (turn: Turn) => boolean) {}

  /** The turn that a request answers. */
  answeredBy(request: string, state: GameState | undefined, mySeat: number): Turn | undefined {
    const name = /^<(\w+)/.exec(request)?.[1];
    const turn = [state?.active, ...(state?.synchronousActions ?? [])].find(each => each?.seat === mySeat);
    const offered = state?.actions ?? turn?.actions ?? [];
    return name !== MOVE_CARDS && offered.some(action => action.name === name) ? turn : undefined;
  }

  /** The answer went out. */
  answered({ startTime }: Turn): void {
    this._answered = startTime;
  }

  forget(): void {
    this._answered = undefined;
  }

  /** Takes the offer out of a copy of the kept state, which may be behind the server's. */
  dropPast(state: GameState, mySeat: number): void {
    const isPast = (turn: Turn | undefined) =>
      turn?.seat === mySeat && (turn.startTime === this._answered || !this._isOpen(turn));
    if (isPast(state.active)) drop(state, 'active', 'actions');
    if (state.synchronousActions?.some(isPast))
      put(
        state,
        'synchronousActions',
        state.synchronousActions.filter(turn => !isPast(turn)),
      );
  }
}
