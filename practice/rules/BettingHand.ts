import type { Cents } from '../money';
import type { Choice, Deed, Play, Player } from './events';
import { Hand } from './Hand';
import { behind } from './positions';
import { collectBets } from './pots';

/** In a fixed-limit round: one bet and three raises. */
const MOST_BETS = 4;

/**
 * Hand with betting rounds in which players must match each bet. Handles blinds, antes, limits and side pots.
 */
export abstract class BettingHand extends Hand {
  /** The seat of the last player who bet or raised in the latest round. */
  aggressor: number | undefined;
  /** The number of bets and raises in this round. The big blind counts as one. */
  bets = 0;

  /** The highest bet of this round. */
  protected highest: Cents = 0;
  /** The size of the last full bet or raise. The next raise must be at least as large. */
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
    // A player who has acted may raise again only after a full raise, or after short raises that add up to
    // one.
    const full = this.isFixed ? this.raise / 2 : this.raise;
    if (player.spokeAt !== null && this.highest - player.spokeAt < full) return false;
    return this.alive.some(other => other !== player && other.stack + other.bet > this.highest);
  }

  /** True if fewer than two players still have chips to bet. */
  protected get allIn(): boolean {
    return this.alive.filter(player => player.stack > 0).length < 2;
  }

  private rivalsWithChips(player: Player): boolean {
    return this.alive.some(other => other !== player && other.stack > 0);
  }

  private toCall(player: Player): Cents {
    // If all opponents are all-in, the player only has to match what they have put in.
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

  /** Posts antes, blinds and straddles. Returns the last blind's seat: the player after it acts first. */
  protected *postBlinds(): Play<number> {
    const { ante, entries, bigBlind, bigBlindSeat, straddle } = this.setup;
    if (ante) yield* this.postAntes('PostAnte', ante);
    const posts = entries.flatMap(({ seat, post }) => (post ? [{ dead: 0, ...post, seat }] : []));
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
    // If the big blind is all-in for less, the others still have to call the full amount.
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

  /**
   * Offers a player who has posted nothing a blind bet before the deal. Returns true if the player posts it.
   */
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

  /**
   * Plays one betting round. The player after the seat `from` acts first. In `late` rounds, a fixed limit is
   * doubled.
   */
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
      // In fixed-limit games, an all-in of half a bet or more counts as a full bet. The next raise completes
      // it.
      if (this.isFixed) this.bets = Math.round(this.highest / this.raise);
      else {
        this.raise = Math.max(this.raise, more);
        this.bets++;
      }
    }
    player.spokeAt = this.highest;
    return { seat: player.seat, name, amount };
  }

  /** Returns the uncalled part of a bet and moves all other bets into the pots. */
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
