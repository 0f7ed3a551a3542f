import type { Cents } from '../money';
import { type Card } from './cards';
import type { GameRules } from './GameRules';
import type { Made } from './made';
import { behind } from './positions';
import { type Bettor, collectBets, type Pot, type PotMove, type RakeStep, rakeOf, share } from './pots';

export interface Entry {
  seat: number;
  stack: Cents;
  /** What the player posts before the cards are dealt, and under which name. */
  post?: { name: 'PostSmallBlind' | 'PostBigBlind'; amount: Cents; dead?: Cents };
}

export interface HandSetup {
  rules: GameRules;
  /** By seat number. */
  entries: readonly Entry[];
  /** The seat of the button, which may be empty. */
  button: number;
  /** The seat of the big blind: the first to speak sits behind it. */
  bigBlindSeat: number;
  bigBlind: Cents;
  ante?: Cents;
  deck: readonly Card[];
  rake: readonly RakeStep[];
}

export interface Player extends Bettor {
  stack: Cents;
  cards: Card[];
  /** The highest bet when the player last spoke in this round; `null` before. */
  spokeAt: Cents | null;
  /** Put into the pots in the whole hand. */
  spent: Cents;
  shown: boolean;
}

export type Choice =
  | { name: 'Fold' | 'Check' }
  | { name: 'Call'; amount: Cents }
  | { name: 'Bet' | 'Raise'; min: Cents; max: Cents };

export interface Decision {
  name: Choice['name'];
  /** The chips put in now, not the total. */
  amount: Cents;
}

export interface Win {
  pot: number;
  seat: number;
  amount: Cents;
  /** Absent when nobody else was left. */
  made?: Made;
}

export type HandEvent =
  | { kind: 'post'; seat: number; name: string; amount: Cents; dead: Cents }
  | { kind: 'cards' }
  | { kind: 'turn'; seat: number }
  | { kind: 'act'; seat: number; name: Choice['name']; amount: Cents }
  | { kind: 'uncalled'; seat: number; amount: Cents }
  | { kind: 'pots'; moves: PotMove[] }
  | { kind: 'board'; street: 'Flop' | 'Turn' | 'River'; cards: Card[] }
  | { kind: 'show'; seat: number; made: Made }
  | { kind: 'muck'; seat: number }
  | { kind: 'rake'; parts: Cents[] }
  | { kind: 'win'; wins: Win[] };

type Play = Generator<HandEvent, void, Decision | undefined>;

const STREETS = [
  ['Flop', 3],
  ['Turn', 1],
  ['River', 1],
] as const;

/**
 * One hand of a game with a common board. It knows no clock and no socket: `play` hands out one event after another and
 * takes a decision after each "turn", so its state always is that of the last event.
 */
export class PokerHand {
  readonly players: Player[];
  readonly board: Card[] = [];
  readonly pots: Pot[] = [];
  /** Taken by the house. */
  rake: Cents = 0;
  /** Whose turn it is. */
  turn: number | undefined;
  showdown = false;

  private readonly deck: Card[];
  /** The highest bet of this round. */
  private highest: Cents = 0;
  /** The last full bet or raise: the next one must be as large. */
  private raise: Cents;
  private aggressor: number | undefined;

  constructor(readonly setup: HandSetup) {
    this.deck = [...setup.deck];
    this.raise = setup.bigBlind;
    this.players = setup.entries.map(({ seat, stack }) => ({
      seat,
      stack,
      bet: 0,
      dead: 0,
      folded: false,
      cards: [],
      spokeAt: null,
      spent: 0,
      shown: false,
    }));
  }

  player(seat: number): Player | undefined {
    return this.players.find(player => player.seat === seat);
  }

  /** What the player may do, or could do if it were the player's turn. */
  choices(seat: number): Choice[] {
    const player = this.player(seat)!;
    const toCall = this.toCall(player);
    const choices: Choice[] = [
      { name: 'Fold' },
      toCall > 0 ? { name: 'Call', amount: toCall } : { name: 'Check' },
    ];
    // Who has spoken may raise again only after a full raise, or after several short ones that make up one.
    const open = player.spokeAt === null || this.highest - player.spokeAt >= this.raise;
    const callable = this.alive.some(other => other !== player && other.stack + other.bet > this.highest);
    if (open && player.stack > toCall && callable) {
      const pot = this.potSize + toCall;
      const max = Math.min(player.stack, this.setup.rules.most(player.stack, toCall, pot));
      const min = Math.min(max, this.highest + this.raise - player.bet);
      choices.push({ name: this.highest > 0 ? 'Raise' : 'Bet', min, max });
    }
    return choices;
  }

  /** Everything on the table that belongs to nobody yet. */
  get potSize(): Cents {
    const bets = this.players.reduce((sum, player) => sum + player.bet + player.dead, 0);
    return this.pots.reduce((sum, pot) => sum + pot.amount, bets);
  }

  made(seat: number): Made {
    return this.setup.rules.best(this.player(seat)!.cards, this.board);
  }

  *play(): Play {
    yield* this.post();
    for (const player of this.players) player.cards = this.deck.splice(0, this.setup.rules.holeCards);
    yield { kind: 'cards' };
    yield* this.betting(this.setup.bigBlindSeat);
    for (const [street, count] of STREETS) {
      if (this.alive.length === 1) break;
      if (!this.showdown && this.alive.filter(player => player.stack > 0).length < 2) yield* this.openCards();
      // One card is burnt before each street.
      this.deck.shift();
      const cards = this.deck.splice(0, count);
      this.board.push(...cards);
      yield { kind: 'board', street, cards };
      if (!this.showdown) yield* this.betting(this.setup.button);
    }
    if (this.alive.length > 1 && !this.showdown)
      yield* this.alive.some(({ stack }) => stack === 0) ? this.openCards() : this.showInTurn();
    yield* this.payOut();
  }

  private get alive(): Player[] {
    return this.players.filter(player => !player.folded);
  }

  /** The players clockwise behind a seat, the one in it last. */
  behind(seat: number): Player[] {
    return behind(this.players, seat);
  }

  private rivalsWithChips(player: Player): boolean {
    return this.alive.some(other => other !== player && other.stack > 0);
  }

  private toCall(player: Player): Cents {
    // Against players who are all in, nothing need be matched beyond what they have put in.
    const others = this.alive.filter(other => other !== player).map(other => other.bet);
    const target = this.rivalsWithChips(player)
      ? this.highest
      : Math.min(this.highest, Math.max(0, ...others));
    return Math.min(player.stack, Math.max(0, target - player.bet));
  }

  private pay(player: Player, amount: Cents): void {
    player.stack -= amount;
    player.bet += amount;
    player.spent += amount;
    this.highest = Math.max(this.highest, player.bet);
  }

  private *post(): Play {
    const { ante, entries, bigBlind } = this.setup;
    if (ante) {
      for (const player of this.players) {
        const amount = Math.min(ante, player.stack);
        this.pay(player, amount);
        yield { kind: 'post', seat: player.seat, name: 'PostAnte', amount, dead: 0 };
      }
      yield* this.collect();
    }
    const posts = entries.flatMap(({ seat, post }) => (post ? [{ dead: 0, ...post, seat }] : []));
    // The small blind comes first.
    for (const { seat, name, ...owed } of posts.toSorted((a, b) => a.amount - b.amount)) {
      const player = this.player(seat)!;
      if (player.stack === 0) continue;
      const amount = Math.min(owed.amount, player.stack);
      this.pay(player, amount);
      player.dead = Math.min(owed.dead, player.stack);
      player.stack -= player.dead;
      player.spent += player.dead;
      yield { kind: 'post', seat, name, amount, dead: player.dead };
    }
    // A big blind that is all in for less doesn't make the game cheaper.
    this.highest = bigBlind;
  }

  private *betting(from: number): Play {
    let last = from;
    this.aggressor = undefined;
    for (;;) {
      const next = this.behind(last).find(player => this.mustSpeak(player));
      if (!next || this.alive.length === 1) break;
      this.turn = next.seat;
      const decision = yield { kind: 'turn', seat: next.seat };
      this.turn = undefined;
      const { name, amount } = this.decide(next, decision);
      yield { kind: 'act', seat: next.seat, name, amount };
      last = next.seat;
    }
    yield* this.returnUncalled();
    yield* this.collect();
  }

  private mustSpeak(player: Player): boolean {
    if (player.folded || player.stack === 0) return false;
    return this.toCall(player) > 0 || (player.spokeAt === null && this.rivalsWithChips(player));
  }

  /** Takes a decision as far as the rules allow it; without one, or with an impossible one, the player checks or folds. */
  private decide(player: Player, wanted: Decision | undefined): Decision {
    const choices = this.choices(player.seat);
    const choice =
      choices.find(each => each.name === wanted?.name) ??
      choices.find(each => each.name === 'Check') ??
      choices[0]!;
    let amount = 0;
    if (choice.name === 'Fold') player.folded = true;
    else if ('amount' in choice) amount = choice.amount;
    else if ('min' in choice) {
      amount = Math.min(choice.max, Math.max(choice.min, wanted!.amount));
      const size = player.bet + amount - this.highest;
      if (size >= this.raise) this.raise = size;
      this.aggressor = player.seat;
    }
    this.pay(player, amount);
    player.spokeAt = this.highest;
    return { name: choice.name, amount };
  }

  /** What nobody has matched goes back. */
  private *returnUncalled(): Play {
    const [top, ...rest] = this.players.toSorted((a, b) => b.bet - a.bet);
    const amount = top!.bet - (rest[0]?.bet ?? 0);
    if (top!.folded || amount === 0) return;
    top!.bet -= amount;
    top!.stack += amount;
    top!.spent -= amount;
    yield { kind: 'uncalled', seat: top!.seat, amount };
  }

  private *collect(): Play {
    const moves = collectBets(this.pots, this.players);
    this.highest = 0;
    this.raise = this.setup.bigBlind;
    for (const player of this.players) player.spokeAt = null;
    if (moves.length > 0) yield { kind: 'pots', moves };
  }

  private *open(player: Player): Play {
    player.shown = true;
    yield { kind: 'show', seat: player.seat, made: this.made(player.seat) };
  }

  /** Nobody can bet any more: the cards are turned up before the rest of the board comes. */
  private *openCards(): Play {
    this.showdown = true;
    for (const player of this.behind(this.setup.button)) if (!player.folded) yield* this.open(player);
  }

  /** The last to bet or raise shows first; the others show only what can still win a part of a pot. */
  private *showInTurn(): Play {
    this.showdown = true;
    const order = this.behind(this.setup.button).filter(player => !player.folded);
    const first = order.findIndex(player => player.seat === this.aggressor);
    if (first > 0) order.push(...order.splice(0, first));
    const scores = new Map(order.map(({ seat }) => [seat, this.made(seat).score]));
    for (const player of order) {
      const beaten = (pot: Pot) =>
        order.some(
          ({ seat, shown }) =>
            shown && pot.seats.includes(seat) && scores.get(seat)! > scores.get(player.seat)!,
        );
      if (this.pots.some(pot => pot.seats.includes(player.seat) && !beaten(pot))) yield* this.open(player);
      else yield { kind: 'muck', seat: player.seat };
    }
  }

  private *payOut(): Play {
    const { button, rake } = this.setup;
    // No flop, no rake.
    const parts = this.board.length > 0 ? rakeOf(this.pots, this.players.length, rake) : [];
    if (parts.some(part => part > 0)) {
      parts.forEach((part, at) => (this.pots[at]!.amount -= part));
      this.rake = parts.reduce((sum, part) => sum + part, 0);
      yield { kind: 'rake', parts };
    }
    const alone = this.alive.length === 1;
    const wins = this.pots.flatMap((pot, at): Win[] => {
      const rivals = this.behind(button).filter(player => !player.folded && pot.seats.includes(player.seat));
      if (alone) return [{ pot: at, seat: rivals[0]!.seat, amount: pot.amount }];
      const hands = rivals.map(({ seat }) => ({ seat, made: this.made(seat) }));
      const best = Math.max(...hands.map(({ made }) => made.score));
      const winners = hands.filter(({ made }) => made.score === best);
      return share(pot.amount, winners).map(([winner, amount]) => ({ pot: at, amount, ...winner }));
    });
    for (const { seat, amount } of wins) this.player(seat)!.stack += amount;
    this.pots.length = 0;
    yield { kind: 'win', wins };
  }
}
