import type { Cents } from '../money';
import { BettingHand } from './BettingHand';
import type { Choice, Deed, Play, Player } from './events';

/** One hand of a draw game: players exchange cards between the betting rounds. */
export class DrawHand extends BettingHand {
  /** True while all players who acted after the draw have agreed to split the pot. */
  private parole = false;

  *play(): Play {
    const { rules, button } = this.setup;
    const last = yield* this.postBlinds();
    yield* this.deal(rules.holeCards);
    yield* this.bet(last);
    let drawn = false;
    for (const [at, most] of rules.draws.entries()) {
      if (this.alive.length === 1) break;
      drawn = true;
      if (rules.draws.length > 1) yield { kind: 'round', number: at + 1 };
      for (const player of this.behind(button)) yield* this.change(player, most);
      this.parole = !!rules.parole && this.alive.every(({ stack }) => stack > 0);
      yield* this.bet(button, at > 0 || rules.draws.length === 1);
    }
    if (this.alive.length > 1 && !this.parole) yield* this.showInTurn(this.aggressor);
    yield* this.payOut(drawn, this.parole);
  }

  override choices(seat: number): Choice[] {
    return [...super.choices(seat), ...(this.parole ? [{ name: 'Parole' }] : [])];
  }

  protected override act(player: Player, name: string, amount: Cents): Deed {
    this.parole &&= name === 'Parole';
    return super.act(player, name, amount);
  }

  private *change({ seat, cards }: Player, most: number): Play {
    const { name, cards: wish = [] } = yield* this.ask(seat, [{ name: 'ChangeCards', number: most }]);
    const gone = cards.flatMap((card, id) => (wish.includes(card) ? [{ id, card }] : [])).slice(0, most);
    // Discards go to the end of the deck, so that they return only when the other cards run out.
    this.deck.push(...gone.map(({ card }) => card));
    const drawn = gone.map(({ id }) => ({ id, card: (cards[id] = this.draw(1)[0]!) }));
    yield { kind: 'discard', seat, name, cards: gone };
    if (drawn.length > 0) yield { kind: 'drawn', seat, cards: drawn };
  }
}
