import type { Cents } from '../money';
import type { Card } from './cards';
import {
  type Choice,
  type Decision,
  type HandSetup,
  type Play,
  type Player,
  settle,
  type Vote,
  type Win,
} from './events';
import { bestOf, type Made } from './made';
import { behind } from './positions';
import { type Pot, rakeOf, share } from './pots';

/**
 * One hand of any game: players, cards, pots, showdown and payout. It knows no clock and no socket. `play`
 * yields one event at a time and receives an answer after each turn, so the state always matches the last
 * event.
 */
export abstract class Hand {
  readonly players: Player[];
  /** The boards. Each one includes the shared cards. */
  readonly boards: Card[][] = [[]];
  /** The number of board cards that were dealt before the board was split. */
  shared = 0;
  readonly pots: Pot[] = [];
  rake: Cents = 0;
  /** The fee for the jackpot. */
  fee: Cents = 0;
  /** The amount that the house pays for each insured hand, by seat. */
  readonly insured = new Map<number, Cents>();
  /**
   * Expected share of the main pot, from 0 to 1, by seat. Set while all players are all-in and cards are
   * still to come.
   */
  readonly odds = new Map<number, number>();
  vote: Vote | undefined;
  /** True during a betting round, when players may choose an action in advance. */
  betting = false;
  showdown = false;

  protected readonly deck: Card[];
  protected readonly coming: Card[];
  /** The winnings of insured hands, less what the house pays for them. */
  private insurance: Cents = 0;
  private deals = 0;

  constructor(readonly setup: HandSetup) {
    this.coming = [...(setup.coming ?? [])];
    const fixed = [...this.coming, ...setup.entries.flatMap(({ cards = [] }) => cards)];
    this.deck = setup.deck.filter(card => !fixed.includes(card));
    this.players = setup.entries.map(({ seat, stack }) => ({
      seat,
      stack: Math.min(stack, setup.cap ?? stack),
      aside: Math.max(0, stack - (setup.cap ?? stack)),
      bet: 0,
      dead: 0,
      folded: false,
      cards: [],
      blind: false,
      spokeAt: null,
      spent: 0,
      shown: false,
    }));
  }

  abstract play(): Play;

  /** Returns the choices of a player, now or as if it were their turn. */
  abstract choices(seat: number): Choice[];

  /** Lets a player who plays blind look at their cards, if the game allows it. Returns true if it did. */
  look(_seat: number): boolean {
    return false;
  }

  get board(): Card[] {
    return this.boards[0]!;
  }

  get alive(): Player[] {
    return this.players.filter(player => !player.folded);
  }

  /** The total of all pots and bets. */
  get potSize(): Cents {
    const bets = this.players.reduce((sum, player) => sum + player.bet + player.dead, 0);
    return this.pots.reduce((sum, pot) => sum + pot.amount, bets);
  }

  /** The income of the house from this hand. Negative if the house pays. */
  get taken(): Cents {
    return this.rake + this.fee + this.insurance;
  }

  player(seat: number): Player | undefined {
    return this.players.find(player => player.seat === seat);
  }

  /**
   * Returns the players who have not folded, clockwise from the seat after this one. The player in this seat
   * comes last.
   */
  behind(seat: number): Player[] {
    return behind(this.alive, seat);
  }

  made(seat: number, board: readonly Card[] = this.board): Made {
    const { hands, ranking } = this.setup.rules;
    return bestOf(hands(this.player(seat)!.cards, board), ranking)!;
  }

  low(seat: number, board: readonly Card[] = this.board): Made | undefined {
    const { hands, low } = this.setup.rules;
    return low && bestOf(hands(this.player(seat)!.cards, board), low);
  }

  protected *ask(seat: number, choices: Choice[]): Play<Decision> {
    return settle(choices, yield { kind: 'turn', seat, choices });
  }

  /** Asks several players at the same time and handles their answers as they arrive. */
  protected *askAll(asked: Map<number, Choice[]>, take: (player: Player, decision: Decision) => Play): Play {
    const open = new Map(asked);
    while (open.size > 0) {
      const answer = yield open.size === asked.size ? { kind: 'turns', asked } : { kind: 'next' };
      const seat = answer?.seat ?? [...open.keys()][0]!;
      const decision = settle(open.get(seat)!, answer);
      open.delete(seat);
      yield* take(this.player(seat)!, decision);
    }
  }

  protected pay(player: Player, amount: Cents, into: 'bet' | 'dead' = 'bet'): Cents {
    const paid = Math.min(amount, player.stack);
    player.stack -= paid;
    player[into] += paid;
    player.spent += paid;
    return paid;
  }

  protected *deal(count: number, blind = false): Play {
    const first = this.deals++ === 0;
    for (const player of this.alive) {
      const { cards = [] } = (first && this.setup.entries.find(({ seat }) => seat === player.seat)) || {};
      const rest = first ? this.deck.splice(0, count - cards.length) : this.draw(count);
      Object.assign(player, { cards: [...cards, ...rest], blind, shown: false });
    }
    yield { kind: 'cards' };
  }

  protected draw(count: number): Card[] {
    const fixed = this.coming.splice(0, count);
    return [...fixed, ...this.deck.splice(0, count - fixed.length)];
  }

  protected *open(player: Player): Play {
    Object.assign(player, { shown: true, blind: false });
    yield { kind: 'show', seat: player.seat, made: this.made(player.seat) };
  }

  protected *openAll(): Play {
    this.showdown = true;
    for (const player of this.behind(this.setup.button)) if (!player.shown) yield* this.open(player);
  }

  /**
   * Shows the hands in turn, `first` first. Other players must show only if they can still win part of a pot,
   * or if somebody is all-in.
   */
  protected *showInTurn(first: number | undefined): Play {
    const order = this.behind(this.setup.button);
    if (this.setup.forcedShowdown || order.some(({ stack }) => stack === 0)) return yield* this.openAll();
    this.showdown = true;
    const start = order.findIndex(({ seat }) => seat === first);
    if (start > 0) order.push(...order.splice(0, start));
    for (const player of order) {
      const rivals = order.filter(other => other.shown || other === player);
      if (this.divide(rivals).some(({ seat }) => seat === player.seat)) yield* this.open(player);
      else yield* this.showOrMuck(player);
    }
  }

  private asksToShow({ seat }: Player): boolean {
    return this.setup.entries.some(entry => entry.seat === seat && entry.asksToShow);
  }

  private *showOrMuck(player: Player): Play {
    const { seat } = player;
    const wish = this.asksToShow(player) && (yield* this.ask(seat, [{ name: 'Muck' }, { name: 'Show' }]));
    if (wish && wish.name === 'Show') yield* this.open(player);
    else yield { kind: 'muck', seat };
  }

  /** Returns the wins of these players, in their order. */
  protected divide(players: readonly Player[], boards: readonly Card[][] = this.boards): Win[] {
    const { chip } = this.setup;
    return boards.flatMap((cards, board) => {
      const highs = players.map(({ seat }) => ({ seat, made: this.made(seat, cards) }));
      const lows = players.flatMap(({ seat }) => {
        const made = this.low(seat, cards);
        return made ? [{ seat, made, low: true }] : [];
      });
      return this.pots.flatMap(({ amount, seats }, pot) => {
        const halves = [highs, lows].map(hands => best(hands.filter(({ seat }) => seats.includes(seat))));
        const contested = halves.filter(winners => winners.length > 0);
        return share(share(amount, boards, chip)[board]![1], contested, chip).flatMap(([winners, half]) =>
          share(half, winners, chip).map(([winner, part]) => ({
            pot,
            amount: part,
            ...winner,
            ...(boards.length > 1 && { board }),
          })),
        );
      });
    });
  }

  /** With `parole`, the remaining players have agreed to split the pots. */
  protected *payOut(raked: boolean, parole = false): Play {
    const rivals = this.behind(this.setup.button);
    const [first, second] = rivals;
    if (!second && !first!.shown && this.asksToShow(first!)) yield* this.showOrMuck(first!);
    if (raked) yield* this.takeRake();
    const wins =
      second && !parole
        ? this.divide(rivals)
        : this.pots.flatMap(({ amount, seats }, pot) => {
            const winners = rivals.filter(({ seat }) => seats.includes(seat));
            return share(amount, winners, this.setup.chip).map(([{ seat }, part]) => ({
              pot,
              seat,
              amount: part,
            }));
          });
    for (const { seat, amount } of wins) {
      if (this.insured.has(seat)) this.insurance += amount;
      else this.credit(seat, amount);
    }
    for (const [seat, amount] of this.insured) {
      this.insurance -= amount;
      this.credit(seat, amount);
    }
    this.pots.length = 0;
    yield { kind: 'win', wins, parole };
  }

  private credit(seat: number, amount: Cents): void {
    this.player(seat)![this.setup.cap ? 'aside' : 'stack'] += amount;
  }

  private *takeRake(): Play {
    const { rake, jackpotFee } = this.setup;
    const parts = rakeOf(this.pots, this.players.length, rake);
    if (!parts.some(part => part > 0)) return;
    parts.forEach((part, at) => (this.pots[at]!.amount -= part));
    this.rake = parts.reduce((sum, part) => sum + part, 0);
    yield { kind: 'rake', parts };
    if (!jackpotFee || this.pots[0]!.amount < jackpotFee * 10) return;
    this.pots[0]!.amount -= this.fee = jackpotFee;
    yield { kind: 'fee', amount: jackpotFee };
  }
}

function best<T extends { made: Made }>(hands: T[]): T[] {
  const score = Math.max(...hands.map(({ made }) => made.score));
  return hands.filter(({ made }) => made.score === score);
}
