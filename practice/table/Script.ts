import { fromAmount } from '../money';
import type { Choice, Decision } from '../rules/events';

/** How one hand is to go, for tests. Cards are written as "ah kd". */
export interface Script {
  /** With it everybody is dealt in, and owes nothing. */
  button?: number;
  /** By seat. */
  cards?: Record<number, string>;
  /** What comes after the deal: the boards one after the other, or the cards that are drawn. */
  board?: string;
  /**
   * What house players do, by seat, such as "call, raise 0.6, all-in", "changeCards ah kd" or "acceptMultiBoards 3".
   * A move waits for a turn that offers it; in other turns they check, call and agree. With "think" they never answer.
   */
  moves?: Record<number, string>;
  /** At an open-face table, so many cards at once, by seat. */
  fantasy?: Record<number, number>;
  /** Everything up to the first turn comes in one message. */
  atOnce?: boolean;
  /** The first turn of a player began so many milliseconds ago. */
  late?: number;
}

export const cardsOf = (text = ''): string[] => text.split(' ').filter(Boolean);

const AGREEABLE = /^(Check|Call|Show|Blind|Chaal|AcceptMultiBoards|SideShowAccept)$/;
const RAISING = /^(bet|raise|all-in)$/;

/** The moves of a script, used up as the hand goes on. */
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
