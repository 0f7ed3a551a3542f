import type { Cents } from '../money';
import type { Ticket } from './TournamentSettings';

export interface Prize {
  cash: Cents;
  ticket?: Ticket;
}

/** The share of each place, by the minimum number of players. */
const PARTS: readonly [players: number, parts: readonly number[]][] = [
  [2, [100]],
  [4, [65, 35]],
  [7, [50, 30, 20]],
  [13, [40, 26, 19, 15]],
  [25, [33, 22, 16, 12, 9, 8]],
  [45, [28, 19, 13.5, 10, 8, 6.5, 5.5, 5, 4.5]],
  [200, Array.from({ length: 27 }, (_, at) => 1 / (at + 1))],
];

/** Divides an amount by weights. The first part also gets the remainder. */
export function divide(amount: Cents, weights: readonly number[]): Cents[] {
  const whole = weights.reduce((sum, weight) => sum + weight, 0);
  const parts = weights.map(weight => Math.floor((amount * weight) / whole));
  parts[0]! += amount - parts.reduce((sum, part) => sum + part, 0);
  return parts;
}

/**
 * Returns the prize of each place. The total is exactly the prize pool. A satellite pays tickets, and the
 * remaining money goes to the next place.
 */
export function prizesOf(pool: Cents, players: number, ticket?: Ticket): Prize[] {
  if (!ticket) {
    const parts = PARTS.findLast(([from]) => from <= players)?.[1] ?? [100];
    return divide(pool, parts).map(cash => ({ cash }));
  }
  const count = Math.min(Math.floor(pool / ticket.cost), players - 1);
  const rest = pool - count * ticket.cost;
  return [...Array.from({ length: count }, () => ({ cash: 0, ticket })), ...(rest ? [{ cash: rest }] : [])];
}

export const worthOf = ({ cash, ticket }: Prize): Cents => cash + (ticket?.cost ?? 0);

/**
 * Returns the expected prize of each stack (ICM). The chance to win the next place is the stack's share of
 * the remaining chips.
 */
export function expectations(stacks: readonly number[], prizes: readonly Cents[]): number[] {
  const expected = stacks.map(() => 0);
  // Chances by the set of players who already have a place. The set is a bit mask.
  let chances = new Map([[0, 1]]);
  for (const prize of prizes.slice(0, stacks.length)) {
    const next = new Map<number, number>();
    for (const [placed, chance] of chances) {
      const left = [...stacks.keys()].filter(at => !(placed & (1 << at)));
      const chips = left.reduce((sum, at) => sum + stacks[at]!, 0);
      for (const at of left) {
        const share = (chance * stacks[at]!) / chips;
        expected[at]! += share * prize;
        next.set(placed | (1 << at), (next.get(placed | (1 << at)) ?? 0) + share);
      }
    }
    chances = next;
  }
  return expected;
}
