import type { Cents } from '../money';
import type { Card } from './cards';
import { makeHand, type Made } from './made';

/** What tells one game with a common board from another. */
export interface GameRules {
  /** The name of the game on the wire. */
  game: string;
  limit: string;
  holeCards: number;
  /** The best hand that the rules allow of a player's cards and the board. */
  best(hole: readonly Card[], board: readonly Card[]): Made;
  /** The most that a player may put in when raising, given the stack, the amount to call and the pot after it. */
  most(stack: Cents, toCall: Cents, potAfterCall: Cents): Cents;
}

export const NO_LIMIT_HOLDEM: GameRules = {
  game: 'TEXAS_HOLDEM',
  limit: 'NO_LIMIT',
  holeCards: 2,
  best: (hole, board) => makeHand([...hole, ...board]),
  most: stack => stack,
};
