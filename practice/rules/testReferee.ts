import type { Card } from './cards';
import type { HandEvent } from './events';
import type { PokerHand } from './PokerHand';

/**
 * Independent check of a hand for tests. Calculates whose turn it is, the possible bets and the winners. It
 * uses only the setup, events and decisions of the hand.
 */

interface Seat {
  stack: number;
  /** The player's bet in this betting round. */
  bet: number;
  /** The player's bets in the whole hand, without dead money. */
  paid: number;
  folded: boolean;
  /**
   * The amount by which others must still raise before the player may raise again. `undefined` if the player
   * has not acted.
   */
  closedFor?: number;
}

const RANKS = '23456789tjqka';

/** Returns the value of exactly five cards. Higher is better. */
function valueOf(cards: readonly Card[]): number {
  const ranks = cards.map(card => RANKS.indexOf(card[0]!));
  const times = (rank: number) => ranks.filter(other => other === rank).length;
  const sorted = ranks.toSorted((a, b) => times(b) - times(a) || b - a);
  const groups = [...new Set(sorted)].map(times).join('');
  const wheel = sorted.join() === '12,3,2,1,0';
  const straight = groups === '11111' && (wheel || sorted[0] === sorted[4]! + 4);
  const flush = cards.every(card => card[1] === cards[0]![1]);
  const kinds = ['11111', '2111', '221', '311', 'straight', 'flush', '32', '41'];
  const kind = straight && flush ? 8 : flush ? 5 : straight ? 4 : kinds.indexOf(groups);
  return (wheel ? [3, 2, 1, 0, 0] : sorted).reduce((value, rank) => value * 13 + rank, kind);
}

function bestOf(cards: readonly Card[]): number {
  let best = 0;
  for (let one = 0; one < 7; one++)
    for (let two = one + 1; two < 7; two++)
      best = Math.max(best, valueOf(cards.filter((_, at) => at !== one && at !== two)));
  return best;
}

export class Referee {
  readonly faults: string[] = [];
  private readonly seats = new Map<number, Seat>();
  /** The seats that still have to act in this round, in order. */
  private queue: number[] = [];
  private highest = 0;
  private raise: number;
  private dead = 0;

  constructor(private readonly hand: PokerHand) {
    for (const { seat, stack } of hand.setup.entries)
      this.seats.set(seat, { stack, bet: 0, paid: 0, folded: false });
    this.raise = hand.setup.bigBlind;
  }

  see(event: HandEvent): void {
    if (event.kind === 'post') {
      this.pay(event.seat, event.amount);
      this.at(event.seat).stack -= event.dead ?? 0;
      this.dead += event.dead ?? 0;
    } else if (event.kind === 'cards') {
      this.highest = this.hand.setup.bigBlind;
      this.queue = this.from(this.hand.setup.bigBlindSeat);
    } else if (event.kind === 'turn') this.checkTurn(event.seat);
    else if (event.kind === 'act') this.act(event.seat, event.name, event.amount);
    else if (event.kind === 'uncalled') this.pay(event.seat, -event.amount);
    else if (event.kind === 'board') {
      this.checkRound(`before the ${event.street}`);
      this.highest = 0;
      this.raise = this.hand.setup.bigBlind;
      for (const seat of this.seats.values()) {
        seat.bet = 0;
        delete seat.closedFor;
      }
      this.queue = this.from(this.hand.setup.button);
    } else if (event.kind === 'win') {
      this.checkRound('at the end');
      this.payOut();
    }
  }

  private at(seat: number): Seat {
    return this.seats.get(seat)!;
  }

  private expect(what: string, seen: unknown, right: unknown): void {
    if (String(seen) !== String(right))
      this.faults.push(`${what}: ${String(seen)} instead of ${String(right)}`);
  }

  private get alive(): number[] {
    return [...this.seats.keys()].filter(seat => !this.at(seat).folded);
  }

  /** Returns the seats that can act, clockwise from the seat after this one. */
  private from(seat: number): number[] {
    const round = (other: number) => (other - seat + 99) % 100;
    return this.alive.filter(other => this.at(other).stack > 0).toSorted((a, b) => round(a) - round(b));
  }

  private pay(seat: number, amount: number): void {
    const player = this.at(seat);
    player.stack -= amount;
    player.bet += amount;
    player.paid += amount;
    if (player.stack < 0) this.faults.push(`seat ${seat} owes chips`);
  }

  /** Returns the amount to call. It is limited to what an opponent can match. */
  private price(seat: number): number {
    const rivals = this.alive.filter(other => other !== seat).map(other => this.at(other));
    const covered = Math.max(...rivals.map(({ stack, bet }) => (stack > 0 ? this.highest : bet)));
    return Math.max(0, Math.min(this.at(seat).stack, Math.min(this.highest, covered) - this.at(seat).bet));
  }

  /** Returns the next seat to act. Skips players who have nothing to call and no opponent with chips. */
  private next(): number | undefined {
    if (this.alive.length < 2) return undefined;
    return this.queue.find(seat => this.price(seat) > 0 || this.from(seat).length > 1);
  }

  private checkTurn(seat: number): void {
    this.expect('the turn', seat, this.next());
    const { stack, bet, closedFor } = this.at(seat);
    const price = this.price(seat);
    const right = ['Fold', price > 0 ? `Call ${price}` : 'Check'];
    const rivals = this.from(seat).some(
      other => other !== seat && this.at(other).stack + this.at(other).bet > this.highest,
    );
    if (rivals && stack > price && (closedFor === undefined || closedFor <= 0)) {
      const least = Math.min(stack, this.highest + this.raise - bet);
      right.push(`${this.highest > 0 ? 'Raise' : 'Bet'} ${least} ${stack}`);
    }
    const offered = this.hand.choices(seat).map(choice => Object.values(choice).join(' '));
    this.expect(`the choices of seat ${seat}`, offered, right);
  }

  private act(seat: number, name: string, amount: number): void {
    const player = this.at(seat);
    this.queue = this.queue.slice(this.queue.indexOf(seat) + 1);
    player.folded = name === 'Fold';
    this.pay(seat, amount);
    const more = player.bet - this.highest;
    if (more > 0) {
      this.highest = player.bet;
      this.raise = Math.max(this.raise, more);
      this.queue = this.from(seat).filter(other => other !== seat);
      for (const other of this.seats.values()) if (other.closedFor !== undefined) other.closedFor -= more;
      // After a full raise, everybody may raise again.
      if (more >= this.raise) for (const other of this.seats.values()) delete other.closedFor;
    }
    player.closedFor = this.raise;
  }

  private checkRound(when: string): void {
    this.expect(`who has not spoken ${when}`, this.next(), undefined);
  }

  /**
   * Pays out the pots. Each all-in amount is the limit of one pot, which only players who paid that much can
   * win.
   */
  private payOut(): void {
    const { board, setup } = this.hand;
    const { alive } = this;
    const value = new Map(
      alive.map(seat => [seat, alive.length > 1 ? bestOf([...this.hand.player(seat)!.cards, ...board]) : 0]),
    );
    const levels = [...new Set(alive.map(seat => this.at(seat).paid))].toSorted((a, b) => a - b);
    const all = [...this.seats.values()];
    let below = 0;
    let pot = this.dead;
    for (const level of levels) {
      const top = level === levels.at(-1) ? Infinity : level;
      for (const { paid } of all) pot += Math.max(0, Math.min(paid, top) - below);
      const rivals = alive.filter(seat => this.at(seat).paid >= level);
      const best = Math.max(...rivals.map(seat => value.get(seat)!));
      const round = (seat: number) => (seat - setup.button + 99) % 100;
      const winners = rivals.filter(seat => value.get(seat) === best).toSorted((a, b) => round(a) - round(b));
      for (; pot > 0 && pot % winners.length > 0; pot--)
        this.at(winners[(pot % winners.length) - 1]!).stack++;
      for (const seat of winners) this.at(seat).stack += pot / winners.length;
      below = level;
      pot = 0;
    }
    if (this.hand.rake > 0) return;
    for (const [seat, { stack }] of this.seats)
      this.expect(`the chips of seat ${seat}`, this.hand.player(seat)!.stack, stack);
  }
}
