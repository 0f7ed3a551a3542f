import { fromAmount } from '../money';
import type { Choice, Decision } from '../rules/events';

/** The planned course of one hand, for tests. Cards are written as "ah kd". */
export interface Script {
  /** The seat of the button. If set, everybody is dealt in and owes no blinds. */
  button?: number;
  /** Hole cards by seat. */
  cards?: Record<number, string>;
  /** Cards that come after the deal: the boards one after the other, or the cards that are drawn. */
  board?: string;
  /**
   * Moves of house players by seat, such as "call, raise 0.6, all-in", "changeCards ah kd" or
   * "acceptMultiBoards 3". A move waits for a turn that allows it. In other turns, the player checks, calls
   * or agrees. A player with "think" never acts.
   */
  moves?: Record<number, string>;
  /** The number of fantasy cards by seat, at open-face tables. */
  fantasy?: Record<number, number>;
  /** Sends everything up to the first turn in one message. */
  atOnce?: boolean;
  /** Time already used in the first turn of a player, in milliseconds. */
  late?: number;
}

export const cardsOf = (text = ''): string[] => text.split(' ').filter(Boolean);

const AGREEABLE = /^(Check|Call|Show|Blind|Chaal|AcceptMultiBoards|SideShowAccept)$/;
const RAISING = /^(bet|raise|all-in)$/;

/** The moves of a script. Each move is removed once it is played. */
export class Moves {
  private readonly left: Map<number, string[]>;

  constructor(moves: Record<number, string> = {}) {
    this.left = new Map(Object.entries(moves).map(([seat, text]) => [Number(seat), text.split(/,\s*/)]));
  }

  next(seat: number, choices: readonly Choice[]): Decision | undefined {
    const moves = this.left.get(seat) ?? [];
    const [word = '', ...rest] = cardsOf(moves[0]?.toLowerCase());
    if (word === 'think') return undefined;
    const named = choices.find(({ name }) => name.toLowerCase() === word);
    const raise = RAISING.test(word) && choices.findLast(({ name }) => /^(Call|Bet|Raise)$/.test(name));
    const choice = named || raise;
    if (!choice) return { name: choices.findLast(({ name }) => AGREEABLE.test(name))?.name ?? '', amount: 0 };
    moves.shift();
    const amount = word === 'all-in' ? Infinity : (fromAmount(rest[0]) ?? 0);
    return { name: choice.name, amount, cards: rest, boards: Number(rest[0]), accept: true };
  }
}
