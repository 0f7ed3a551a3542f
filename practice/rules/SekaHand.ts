import type { Cents } from '../money';
import { Random } from '../Random';
import { BettingHand } from './BettingHand';
import { shuffledDeck } from './cards';
import type { Choice, Deed, Play, Player } from './events';

/** After this many deals, a tie splits the pot. */
const MOST_DEALS = 3;

/**
 * One hand of Seka: three cards and one betting round. A tie is dealt again, and other players may buy in.
 */
export class SekaHand extends BettingHand {
  *play(): Play {
    const { rules, button, bigBlind, ante = bigBlind } = this.setup;
    yield* this.postAntes('PostAnte', ante);
    const first = this.behind(button)[0]!;
    let last = (yield* this.offerBlind(first, 'Blind', bigBlind * 2)) ? first.seat : button;
    for (let deal = 1; ; deal++, last = button) {
      yield* this.deal(rules.holeCards, true);
      for (const player of this.alive) player.blind = false;
      yield { kind: 'look' };
      yield* this.bet(last);
      if (this.alive.length === 1) break;
      yield* this.openAll();
      const tied = this.divide(this.alive).map(({ seat }) => seat);
      if (deal === MOST_DEALS || this.pots.length > 1 || tied.length === 1) break;
      yield* this.seka(tied);
    }
    yield* this.payOut(true);
  }

  /** When two players are left, a player who calls or bets may also show their cards. */
  override choices(seat: number): Choice[] {
    const choices = super.choices(seat);
    const paid = choices.find(({ name }) => name === 'Call' || name === 'Bet');
    return paid && this.alive.length === 2 ? [...choices, { ...paid, name: 'Open' }] : choices;
  }

  protected override act(player: Player, name: string, amount: Cents): Deed {
    const shows = name === 'Open';
    player.shown ||= shows;
    return { ...super.act(player, name, amount), shows };
  }

  /** Prepares another deal for the tied players. The others may buy in for half of the pot. */
  private *seka(tied: readonly number[]): Play {
    const pot = this.pots[0]!;
    const price = Math.ceil(pot.amount / 2);
    const others = this.players.filter(({ seat }) => !tied.includes(seat));
    for (const player of others.filter(({ folded }) => !folded)) {
      yield { kind: 'act', ...this.act(player, 'Fold', 0) };
    }
    const choices = [{ name: 'RejectSeka' }, { name: 'AcceptSeka', amount: price }];
    const asked = new Map(others.filter(({ stack }) => stack > price).map(({ seat }) => [seat, choices]));
    const buyers: Player[] = [];
    const pay = (player: Player) => buyers.push(player) && this.pay(player, price, 'dead');
    yield* this.askAll(asked, function* (player, { name, amount }) {
      yield { kind: 'act', seat: player.seat, name, amount: amount && pay(player) };
    });
    yield* this.collect();
    for (const player of buyers) player.folded = false;
    for (const player of this.players) Object.assign(player, { cards: [], shown: false });
    pot.seats = this.alive.map(({ seat }) => seat);
    this.showdown = false;
    this.deck.splice(
      0,
      Infinity,
      ...shuffledDeck(new Random(`${this.setup.deck.join()}${price}`), this.setup.rules.deck),
    );
    yield { kind: 'seka' };
  }
}
