import type { Cents } from '../money';
import type { Choice, Deed, Play, Player } from './events';
import { Hand } from './Hand';
import { behind } from './positions';
import { collectBets } from './pots';

/** A bet and three raises. */
const MOST_BETS = 4;

/** A hand with rounds in which every bet must be matched: blinds, antes, limits and side pots. */
export abstract class BettingHand extends Hand {
  /** Who bet or raised last in the latest round. */
  aggressor: number | undefined;
  /** Bets and raises in this round; the big blind is one. */
  bets = 0;

  /** The highest bet of this round. */
  protected highest: Cents = 0;
  /** The last full bet or raise: the next one must be as large. */
  private raise: Cents = this.setup.bigBlind;

  choices(seat: number): Choice[] {
    const { rules, allInOrFold } = this.setup;
    const player = this.player(seat)!;
    const toCall = this.toCall(player);
    const fold = { name: 'Fold' };
    const stay = toCall > 0 ? { name: 'Call', amount: toCall } : { name: 'Check' };
    if (player.stack <= toCall || !this.mayRaise(player)) return [fold, stay];
    const name = this.highest > 0 ? 'Raise' : 'Bet';
    if (allInOrFold) return [fold, { name, min: player.stack, max: player.stack }];
    const least = (this.isFixed ? (this.bets + 1) * this.raise : this.highest + this.raise) - player.bet;
    const most = { NO_LIMIT: Infinity, POT_LIMIT: this.potSize + 2 * toCall, LIMIT: least }[rules.limit];
    const max = Math.min(player.stack, Math.max(least, most));
    return [fold, stay, { name, min: Math.min(max, least), max }];
  }

  private get isFixed(): boolean {
    return this.setup.rules.limit === 'LIMIT';
  }

  private mayRaise(player: Player): boolean {
    if (this.isFixed && this.bets >= MOST_BETS) return false;
    // Who has spoken may raise again only after a full raise, or after several short ones that make up one.
    const full = this.isFixed ? this.raise / 2 : this.raise;
    if (player.spokeAt !== null && this.highest - player.spokeAt < full) return false;
    return this.alive.some(other => other !== player && other.stack + other.bet > this.highest);
  }

  /** No two players are left who could bet against each other. */
  protected get allIn(): boolean {
    return this.alive.filter(player => player.stack > 0).length < 2;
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

  protected *postAntes(name: string, ante: Cents): Play {
    for (const player of this.behind(this.setup.button)) {
      yield { kind: 'post', seat: player.seat, name, amount: this.pay(player, ante) };
    }
    yield* this.collect();
  }

  /** Antes, blinds and straddles. Answers the seat behind which the first speaks. */
  protected *postBlinds(): Play<number> {
    const { ante, entries, bigBlind, bigBlindSeat, straddle } = this.setup;
    if (ante) yield* this.postAntes('PostAnte', ante);
    const posts = entries.flatMap(({ seat, post }) => (post ? [{ dead: 0, ...post, seat }] : []));
    // The small blind comes first.
    for (const { seat, name, amount, dead } of posts.toSorted((a, b) => a.amount - b.amount)) {
      const player = this.player(seat)!;
      if (player.stack === 0) continue;
      yield {
        kind: 'post',
        seat,
        name,
        amount: this.pay(player, amount),
        dead: this.pay(player, dead, 'dead'),
      };
    }
    // A big blind that is all in for less doesn't make the game cheaper.
    this.highest = bigBlind;
    this.bets = 1;
    let last = bigBlindSeat;
    for (const kind of straddle ? ['Straddle', 'Restraddle'] : []) {
      const next = this.behind(last)[0]!;
      if (!(yield* this.offerBlind(next, kind, this.highest * 2))) break;
      last = next.seat;
    }
    return last;
  }

  /** Lets a player who has posted nothing bet before seeing the cards; tells whether the player did. */
  protected *offerBlind(player: Player, kind: string, price: Cents): Play<boolean> {
    const { seat } = player;
    if (player.bet > 0 || player.stack <= price || this.allIn) return false;
    const { name, amount } = yield* this.ask(seat, [
      { name: `Skip${kind}` },
      { name: `Post${kind}`, amount: price },
    ]);
    if (amount > 0) this.highest = this.raise = this.pay(player, amount);
    yield { kind: 'post', seat, name, amount };
    return amount > 0;
  }

  /** One round, beginning behind a seat. In `late` rounds a fixed limit is twice as high. */
  protected *bet(from: number, late = false): Play {
    if (late && this.isFixed) this.raise *= 2;
    let last = from;
    this.aggressor = undefined;
    this.betting = true;
    while (this.alive.length > 1) {
      const next = behind(this.alive, last).find(player => this.mustSpeak(player));
      if (!next) break;
      const { name, amount } = yield* this.ask(next.seat, this.choices(next.seat));
      yield { kind: 'act', ...this.act(next, name, amount) };
      last = next.seat;
    }
    this.betting = false;
    yield* this.collect();
  }

  private mustSpeak(player: Player): boolean {
    if (player.stack === 0) return false;
    return this.toCall(player) > 0 || (player.spokeAt === null && this.rivalsWithChips(player));
  }

  protected act(player: Player, name: string, amount: Cents): Deed {
    player.folded = name === 'Fold';
    this.pay(player, amount);
    if (player.bet > this.highest) {
      const more = player.bet - this.highest;
      this.highest = player.bet;
      this.aggressor = player.seat;
      // With a fixed limit half of a bet counts as a whole one, and the next raise makes up what is missing.
      if (this.isFixed) this.bets = Math.round(this.highest / this.raise);
      else {
        this.raise = Math.max(this.raise, more);
        this.bets++;
      }
    }
    player.spokeAt = this.highest;
    return { seat: player.seat, name, amount };
  }

  /** What nobody has matched goes back, the rest into the pots. */
  protected *collect(): Play {
    const [top, second] = this.players.toSorted((a, b) => b.bet - a.bet);
    const amount = top!.bet - second!.bet;
    if (amount > 0 && !top!.folded) {
      this.pay(top!, -amount);
      yield { kind: 'uncalled', seat: top!.seat, amount };
    }
    const moves = collectBets(this.pots, this.players);
    this.highest = this.bets = 0;
    this.raise = this.setup.bigBlind;
    for (const player of this.players) player.spokeAt = null;
    if (moves.length > 0) yield { kind: 'pots', moves };
  }
}
