import type { Cents } from '../money';

export interface Pot {
  amount: Cents;
  /** The seats that can win the pot, unless they fold. */
  seats: number[];
}

/** The part of a player's state that the pots need. */
export interface Bettor {
  seat: number;
  /** The player's bet in this betting round. */
  bet: Cents;
  /** Dead money: it does not count as a bet and goes into the main pot. */
  dead: Cents;
  folded: boolean;
}

export interface PotMove {
  pot: number;
  seat: number;
  amount: Cents;
}

/**
 * Moves the bets into the pots at the end of a betting round. An all-in player can win only as much from each
 * opponent as they have bet. The rest goes into the next pot.
 */
export function collectBets(pots: Pot[], players: readonly Bettor[]): PotMove[] {
  const moves: PotMove[] = [];
  const put = (pot: number, player: Bettor, amount: Cents) => {
    if (amount === 0) return;
    pots[pot]!.amount += amount;
    moves.push({ pot, seat: player.seat, amount });
  };
  const alive = new Set(players.filter(player => !player.folded).map(player => player.seat));

  while (players.some(player => player.bet > 0)) {
    const rivals = players.filter(player => player.bet > 0 && !player.folded);
    const seats = rivals.map(player => player.seat);
    const last = pots.at(-1);
    if (rivals.length === 0) {
      // These chips are from players who folded after betting more than anybody who is left.
      if (!last) pots.push({ amount: 0, seats: [...alive] });
    } else {
      const left = last?.seats.some(seat => alive.has(seat) && !seats.includes(seat));
      if (!last || left) pots.push({ amount: 0, seats });
      else last.seats = seats;
    }
    const level = Math.min(...rivals.map(player => player.bet));
    for (const player of players) {
      const part = Math.min(player.bet, level);
      player.bet -= part;
      put(pots.length - 1, player, part);
    }
  }

  for (const player of players) {
    put(0, player, player.dead);
    player.dead = 0;
  }
  return moves;
}

/** Returns equal shares. Odd chips go to the first winners, in the given order. */
export function share<T>(amount: Cents, winners: readonly T[], chip: Cents = 1): [T, Cents][] {
  const part = Math.floor(amount / chip / winners.length);
  const odd = amount / chip - part * winners.length;
  return winners.map((winner, at) => [winner, (part + (at < odd ? 1 : 0)) * chip]);
}

/**
 * The rake: `part` for each full `per` in the pots, up to `most`. Applies if at least `players` were dealt
 * in.
 */
export interface RakeStep {
  players: number;
  part: Cents;
  per: Cents;
  most: Cents;
}

/** Returns the rake from each pot, in proportion to the size of the pots. */
export function rakeOf(pots: readonly Pot[], players: number, steps: readonly RakeStep[]): Cents[] {
  const step = steps.filter(each => each.players <= players).at(-1);
  const total = pots.reduce((sum, pot) => sum + pot.amount, 0);
  if (!step || total === 0) return pots.map(() => 0);
  const rake = Math.min(Math.floor(total / step.per) * step.part, step.most);
  const parts = pots.map(pot => Math.floor((rake * pot.amount) / total));
  parts[0]! += rake - parts.reduce((sum, part) => sum + part, 0);
  return parts;
}
