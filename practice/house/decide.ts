import type { Card } from '../rules/cards';
import { shuffledDeck } from '../rules/cards';
import { rankOf } from '../rules/made';
import type { Decision, PokerHand } from '../rules/PokerHand';
import type { Random } from '../Random';

/** How a house player plays; each from 0 to 1. */
export interface Character {
  /** How many hands are worth playing. */
  loose: number;
  /** How often a good hand bets, and a bad one bluffs. */
  bold: number;
}

/** Two cards before the flop, from 0 for the worst to 1 for two aces. */
export function startingStrength([first, second]: readonly Card[]): number {
  const high = Math.max(rankOf(first!), rankOf(second!));
  const low = Math.min(rankOf(first!), rankOf(second!));
  if (high === low) return 0.5 + high / 24;
  const gap = high - low;
  const suited = first![1] === second![1] ? 0.08 : 0;
  return Math.min(0.85, (high * 2 + low) / 48 + suited + (gap < 3 ? 0.09 - gap * 0.02 : 0));
}

/** How many of some hands that others might hold are beaten, from 0 to 1. */
function boardStrength(hand: PokerHand, cards: readonly Card[], random: Random): number {
  const { rules } = hand.setup;
  const mine = rules.best(cards, hand.board).score;
  const unseen = shuffledDeck(random).filter(card => !cards.includes(card) && !hand.board.includes(card));
  const samples = 12;
  let won = 0;
  for (let at = 0; at < samples; at++) {
    const other = unseen.slice(at * rules.holeCards, (at + 1) * rules.holeCards);
    const score = rules.best(other, hand.board).score;
    won += mine > score ? 1 : mine === score ? 0.5 : 0;
  }
  return won / samples;
}

/** What a house player does, knowing only its own cards and what everybody sees. */
export function decide(hand: PokerHand, seat: number, { loose, bold }: Character, random: Random): Decision {
  const choices = hand.choices(seat);
  const call = choices.find(choice => 'amount' in choice);
  const raise = choices.find(choice => 'min' in choice);
  const player = hand.player(seat)!;
  const rivals = hand.players.filter(other => !other.folded && other !== player).length;
  const early = hand.board.length === 0;
  const strength = early
    ? startingStrength(player.cards)
    : boardStrength(hand, player.cards, random) ** Math.max(1, rivals * 0.7);
  const pot = hand.potSize;
  const price = call ? call.amount / (pot + call.amount) : 0;

  const bluffs = random.fraction() < bold * 0.07;
  const wants = (early ? 0.72 : 0.78) - bold * 0.15;
  if (raise && (bluffs || (strength > wants && random.fraction() < 0.35 + bold * 0.6))) {
    const size = early
      ? Math.max(hand.setup.bigBlind * random.between(2, 3), (call?.amount ?? 0) * 3)
      : Math.round(pot * random.pick([0.4, 0.5, 0.66, 0.75, 1])) + (call?.amount ?? 0);
    const step = Math.ceil(hand.setup.bigBlind / 2);
    const amount = Math.min(raise.max, Math.max(raise.min, Math.round(size / step) * step));
    // A bet of most of the stack may as well be all of it.
    return { name: raise.name, amount: amount > raise.max * 0.7 ? raise.max : amount };
  }
  if (!call) return { name: 'Check', amount: 0 };
  const cheap = early && call.amount <= hand.setup.bigBlind;
  const enough = cheap
    ? 0.55 - loose * 0.25
    : early
      ? 0.6 - loose * 0.12 + price * 0.35
      : price + 0.16 - loose * 0.14;
  return strength > enough ? { name: 'Call', amount: call.amount } : { name: 'Fold', amount: 0 };
}
