import type { Cents } from '../money';
import { type Choice, type Play, type Player, settle, type Win } from './events';
import { Hand } from './Hand';

/**
 * Limits of a table: highest bet and full pot (both in boots), and the number of turns that may be played
 * blind.
 */
export const TEEN_PATTI_LIMITS = { chaal: 16, pot: 128, blinds: 4 };

/**
 * One hand of Teen Patti. Players do not match bets. Each turn costs the stake, or twice the stake for a
 * player who has seen their cards. The hand ends when one player is left or the last two show. There is only
 * one pot, even if a player is all-in.
 */
export class TeenPattiHand extends Hand {
  /** The price of a turn for a blind player. */
  private stake: Cents = this.setup.bigBlind;
  /** The seat of the player who paid for the show. */
  private asker: number | undefined;

  *play(): Play {
    const { rules, button, bigBlind: boot } = this.setup;
    for (const player of this.behind(button)) {
      yield { kind: 'post', seat: player.seat, name: 'Boot', amount: this.pay(player, boot) };
    }
    yield* this.collect();
    // Players may already look at their cards during the pause after the deal.
    this.betting = true;
    yield* this.deal(rules.holeCards, true);
    for (let lap = 0; this.goesOn; lap++) {
      for (const player of this.behind(button)) {
        if (!this.goesOn || player.folded || player.stack === 0) continue;
        if (lap >= TEEN_PATTI_LIMITS.blinds && this.look(player.seat))
          yield { kind: 'look', seat: player.seat };
        yield* this.turn(player);
      }
      yield* this.collect();
    }
    this.betting = false;
    this.showdown = this.alive.length > 1;
    // Includes the player who paid for the show: their cards are already visible, but not yet the name of the
    // hand.
    if (this.showdown) for (const player of this.behind(button)) yield* this.open(player);
    yield* this.payOut(true);
  }

  choices(seat: number): Choice[] {
    const { blind, stack } = this.player(seat)!;
    const factor = blind ? 1 : 2;
    const min = Math.min(stack, this.stake * factor);
    const most = (this.setup.bigBlind * TEEN_PATTI_LIMITS.chaal * factor) / 2;
    const choices: Choice[] = [
      { name: 'Pack' },
      { name: blind ? 'Blind' : 'Chaal', min, max: Math.min(stack, min * 2, most) },
    ];
    const before = this.behind(seat).at(-2)!;
    if (this.alive.length === 2) choices.push({ name: 'Show', amount: min });
    else if (!blind && !before.blind) choices.push({ name: 'SideShow', amount: min, seat: before.seat });
    return choices;
  }

  override look(seat: number): boolean {
    const player = this.player(seat);
    if (!this.betting || !player?.blind || player.folded) return false;
    player.blind = false;
    return true;
  }

  private get goesOn(): boolean {
    const full = this.potSize >= this.setup.bigBlind * TEEN_PATTI_LIMITS.pot;
    return !this.showdown && !full && this.alive.filter(({ stack }) => stack > 0).length > 1;
  }

  private *turn(player: Player): Play {
    const { seat } = player;
    const answer = yield { kind: 'turn', seat, choices: this.choices(seat) };
    // Read the choices again, because the player may have looked at their cards in the meantime.
    const { name, amount } = settle(this.choices(seat), answer);
    const before = this.behind(seat).at(-2)!;
    this.pay(player, amount);
    this.stake = Math.max(this.stake, Math.floor(amount / (player.blind ? 1 : 2)));
    if (name === 'Pack') player.folded = true;
    if (name === 'Show') {
      this.asker = seat;
      Object.assign(player, { shown: (this.showdown = true), blind: false });
    }
    const compares = name === 'SideShow';
    yield { kind: 'act', seat, name, amount, shows: player.shown, ...(compares && { other: before.seat }) };
    if (compares) yield* this.sideShow(player, before);
  }

  /** If two hands are equal, the player who paid for the show loses. */
  protected override divide(players: readonly Player[]): Win[] {
    const wins = super.divide(players);
    return wins.length > 1 ? super.divide(players.filter(({ seat }) => seat !== this.asker)) : wins;
  }

  /** Two players compare their cards in private. If the hands are equal, the player who asked loses. */
  private *sideShow(asker: Player, asked: Player): Play {
    const choices = ['SideShowReject', 'SideShowAccept'].map(name => ({ name, seat: asker.seat }));
    const { name } = yield* this.ask(asked.seat, choices);
    yield { kind: 'act', seat: asked.seat, name, amount: 0, other: asked.seat };
    if (name === 'SideShowReject') return;
    const wins = this.made(asker.seat).score > this.made(asked.seat).score;
    const [winner, loser] = wins ? [asker, asked] : [asked, asker];
    yield { kind: 'act', seat: winner.seat, name: 'SideShowWinner', amount: 0 };
    loser.folded = true;
    yield { kind: 'act', seat: loser.seat, name: 'Pack', amount: 0 };
  }

  private *collect(): Play {
    const pot = (this.pots[0] ??= { amount: 0, seats: this.players.map(({ seat }) => seat) });
    const moves = this.players.flatMap(({ seat, bet }) => (bet > 0 ? [{ pot: 0, seat, amount: bet }] : []));
    for (const player of this.players) {
      pot.amount += player.bet;
      player.bet = 0;
    }
    if (moves.length > 0) yield { kind: 'pots', moves };
  }
}
