import type { Cents } from '../money';

export interface Pot {
  amount: Cents;
  /** Who can win it, unless they fold. */
  seats: number[];
}

/** What the pots need to know of a player. */
export interface Bettor {
  seat: number;
  /** In front of the player in this betting round. */
  bet: Cents;
  /** Paid beside the bet: it counts for nobody's bet and belongs to the main pot. */
  dead: Cents;
  folded: boolean;
}

export interface PotMove {
  pot: number;
  seat: number;
  amount: Cents;
}

/**
 * Moves what the players have in front of them into the pots, at the end of a betting round. A player who is in for
 * less than others can win no more than that from each of them: the rest goes into the next pot.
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
      // Left by players who folded with more in front of them than anybody else has.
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

/** Equal parts; what can't be divided goes out one by one, in the order given. */
export function share<T>(amount: Cents, winners: readonly T[], chip: Cents = 1): [T, Cents][] {
  const part = Math.floor(amount / chip / winners.length);
  const odd = amount / chip - part * winners.length;
  return winners.map((winner, at) => [winner, (part + (at < odd ? 1 : 0)) * chip]);
}

/** `part` for each full `per` of the pots, `most` at the utmost, when at least `players` were dealt in. */
export interface RakeStep {
  players: number;
  part: Cents;
  per: Cents;
  most: Cents;
}

/** What the house takes out of each pot, by the size of the pots. */
export function rakeOf(pots: readonly Pot[], players: number, steps: readonly RakeStep[]): Cents[] {
  const step = steps.filter(each => each.players <= players).at(-1);
  const total = pots.reduce((sum, pot) => sum + pot.amount, 0);
  if (!step || total === 0) return pots.map(() => 0);
  const rake = Math.min(Math.floor(total / step.per) * step.part, step.most);
  const parts = pots.map(pot => Math.floor((rake * pot.amount) / total));
  parts[0]! += rake - parts.reduce((sum, part) => sum + part, 0);
  return parts;
}
