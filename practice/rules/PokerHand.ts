import { Random } from '../Random';
import { BettingHand } from './BettingHand';
import { type Card, pickings } from './cards';
import type { Choice, Play, Player, Street } from './events';
import { bestOf } from './made';
import { rakeOf } from './pots';

const STREETS: readonly Street[] = ['Flop', 'Turn', 'River'];
/** The most hands to evaluate for the odds. This takes about 15 ms. */
const EFFORT = 120_000;
/** The cost of dividing the pots, counted as hands of each player. */
const DIVIDING = 20;
const INSURANCE_FEE = 0.02;

/** One hand of a game with a shared board. */
export class PokerHand extends BettingHand {
  *play(): Play {
    const { rules, button, bigBlind, bombPot, flipOut, burn } = this.setup;
    const holeCards = rules.holeCards + (burn ? 1 : 0);
    if (bombPot || flipOut) {
      if (bombPot) yield { kind: 'bomb', blinds: bombPot };
      yield* bombPot
        ? this.postAntes('PostBombPotAnte', bombPot * bigBlind)
        : this.postAntes('PostAnte', Infinity);
      yield* this.deal(holeCards);
    } else {
      const last = yield* this.postBlinds();
      yield* this.deal(holeCards);
      yield* this.bet(last);
    }
    let street = 0;
    for (; street < STREETS.length && this.alive.length > 1; street++) {
      const burns = burn && street === 0;
      // If players still have to discard a card, continue until they have. Hands are shown only after that.
      if (this.allIn && !burns) break;
      yield* this.dealStreet(street, 0);
      if (burns) yield* this.burnCards();
      yield* this.bet(button, street > 0);
    }
    if (this.alive.length > 1)
      yield* street < STREETS.length ? this.runOut(street) : this.showInTurn(this.aggressor);
    yield* this.payOut(this.board.length > 0);
  }

  private *dealStreet(street: number, board: number): Play {
    this.deck.push(this.deck.shift()!);
    const cards = this.draw(this.setup.rules.streets[street]!);
    this.boards[board]!.push(...cards);
    if (this.odds.size > 0) this.guessOdds();
    yield { kind: 'board', street: STREETS[street]!, cards, board };
  }

  /** Asks each player to discard one card. Without an answer, the player keeps the best possible hand. */
  private *burnCards(): Play {
    const { board } = this;
    const { hands, ranking } = this.setup.rules;
    const worth = (kept: readonly Card[]) => bestOf(hands(kept, board), ranking)?.score ?? 0;
    const spare = (cards: readonly Card[]) => {
      const rests = cards.map((_, id) => worth(cards.toSpliced(id, 1)));
      return rests.indexOf(Math.max(...rests));
    };
    const asked = new Map(this.alive.map(({ seat }) => [seat, [{ name: 'Discard', number: 1 }]]));
    yield* this.askAll(asked, function* ({ seat, cards }, decision) {
      const named = cards.indexOf(decision.cards?.[0] ?? '');
      const id = named < 0 ? spare(cards) : named;
      yield { kind: 'discard', seat, name: 'Discard', cards: [{ id, card: cards.splice(id, 1)[0]! }] };
    });
  }

  /** Nobody can bet any more, so the hands are shown before the rest of the board is dealt. */
  private *runOut(from: number): Play {
    yield* this.openAll();
    if (this.setup.tellsOdds) {
      this.guessOdds();
      yield { kind: 'odds' };
    }
    if (this.setup.boards) yield* this.chooseBoards(this.setup.boards);
    if (this.setup.insurance && this.boards.length === 1) yield* this.offerInsurance();
    for (const board of this.boards.keys()) {
      for (let street = from; street < STREETS.length; street++) yield* this.dealStreet(street, board);
    }
  }

  private get missing(): number {
    return this.setup.rules.streets.reduce((sum, cards) => sum + cards, -this.board.length);
  }

  /**
   * Returns the possible endings of the board, or a sample if there are too many. Folded cards are unknown,
   * so they may still come.
   */
  private endings(): Card[][] {
    const { missing, alive, board } = this;
    const { deck, hands, low } = this.setup.rules;
    const open = [...board, ...alive.flatMap(({ cards }) => cards)];
    const unseen = deck.filter(card => !open.includes(card));
    const weighed = hands(alive[0]!.cards, [...board, ...unseen.slice(0, missing)]).length * (low ? 2 : 1);
    const count = Math.max(100, Math.floor(EFFORT / (weighed + DIVIDING) / alive.length));
    if (unseen.length ** missing <= count * 4) return pickings(unseen, missing);
    const random = new Random(open.join());
    const endings: Card[][] = [];
    // Dealing several endings from one shuffled deck uses each card about equally often.
    while (endings.length < count) {
      const cards = random.shuffled(unseen);
      while (cards.length >= missing) endings.push(cards.splice(0, missing));
    }
    return endings;
  }

  /** Updates the odds. Returns the amount that each player can expect from all pots. */
  private guessOdds(): Map<number, number> {
    const expected = new Map(this.alive.map(({ seat }) => [seat, 0]));
    this.odds.clear();
    if (this.missing === 0 || this.boards.length > 1) return expected;
    for (const seat of expected.keys()) this.odds.set(seat, 0);
    const endings = this.endings();
    for (const ending of endings) {
      for (const { seat, pot, amount } of this.divide(this.alive, [[...this.board, ...ending]])) {
        const part = amount / endings.length;
        expected.set(seat, expected.get(seat)! + part);
        if (pot === 0) this.odds.set(seat, this.odds.get(seat)! + part / this.pots[0]!.amount);
      }
    }
    return expected;
  }

  /** The player who is behind proposes a number of boards. All others must agree. */
  private *chooseBoards(most: number): Play {
    const [{ seat: chooser }, ...others] = this.alive.toSorted(
      (a, b) => (this.odds.get(a.seat) ?? 0) - (this.odds.get(b.seat) ?? 0),
    ) as [Player, ...Player[]];
    const counts = [2, 3].filter(count => count <= most && count * this.missing <= this.deck.length);
    if (counts.length === 0) return;
    const [reject, accept] = [{ name: 'RejectMultiBoards' }, { name: 'AcceptMultiBoards' }];
    const voters = others.map(({ seat }) => seat);
    yield { kind: 'vote', ...(this.vote = { chooser, boards: 0, voters }) };
    const { name, boards } = yield* this.ask(chooser, [
      reject,
      ...counts.map(each => ({ ...accept, boards: each })),
    ]);
    yield { kind: 'act', seat: chooser, name, amount: 0, boards };
    let count = boards ?? 1;
    if (boards) {
      yield { kind: 'vote', ...(this.vote = { chooser, boards, voters }) };
      yield* this.askAll(new Map(voters.map(seat => [seat, [reject, accept]])), function* ({ seat }, vote) {
        if (vote.name === reject.name) count = 1;
        yield { kind: 'act', seat, name: vote.name, amount: 0 };
      });
    }
    this.vote = undefined;
    if (count > 1) {
      this.shared = this.board.length;
      this.odds.clear();
    }
    while (this.boards.length < count) this.boards.push([...this.board]);
    yield { kind: 'boards', count };
  }

  private *offerInsurance(): Play {
    const rake = rakeOf(this.pots, this.players.length, this.setup.rake).reduce((sum, part) => sum + part, 0);
    const asked = new Map<number, Choice[]>();
    for (const [seat, expected] of this.guessOdds()) {
      const worth = Math.floor(expected * (1 - rake / this.potSize));
      const fee = Math.ceil(worth * INSURANCE_FEE);
      const odds = this.odds.get(seat)!;
      if (odds > 0.5 && odds < 0.999) asked.set(seat, [{ name: 'BuyInsurance', amount: worth - fee, fee }]);
    }
    const { insured } = this;
    yield* this.askAll(asked, function* ({ seat }, { name, amount, accept = false }) {
      if (accept) insured.set(seat, amount);
      yield { kind: 'act', seat, name, amount, accept };
    });
  }
}
