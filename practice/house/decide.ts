import type { Random } from '../Random';
import { BettingHand } from '../rules/BettingHand';
import { type Card, rankOf } from '../rules/cards';
import type { Choice, Decision, Player } from '../rules/events';
import type { GameRules } from '../rules/GameRules';
import type { Hand } from '../rules/Hand';
import { bestOf, type Ranking } from '../rules/made';

/** The playing style of a house player. Each value is from 0 to 1. */
export interface Character {
  /** The share of hands that the player plays. */
  loose: number;
  /** How often the player bets good hands and bluffs with bad ones. */
  bold: number;
}

/** The information that a house player uses in a turn: their own cards and everything that is public. */
interface Mind extends Character {
  hand: Hand;
  player: Player;
  choices: readonly Choice[];
  random: Random;
}

const TRIALS = 20;

/** Returns the value of two cards before the flop, from 0 for the worst hand to 1 for two aces. */
export function startingStrength([first, second]: readonly Card[]): number {
  const high = Math.max(rankOf(first!), rankOf(second!));
  const low = Math.min(rankOf(first!), rankOf(second!));
  if (high === low) return 0.5 + high / 24;
  const gap = high - low;
  const suited = first![1] === second![1] ? 0.08 : 0;
  return Math.min(0.85, (high * 2 + low) / 48 + suited + (gap < 3 ? 0.09 - gap * 0.02 : 0));
}

const scoreOf = (hands: readonly Card[][], ranking: Ranking): number =>
  hands.reduce((best, cards) => Math.max(best, ranking.score(cards)), 0);

/**
 * Returns the expected share of the pot against random cards, with random remaining board cards. This also
 * values draws.
 */
function equity({ hand, player: { cards }, random }: Mind): number {
  const { deck, hands, streets, ranking, low } = hand.setup.rules;
  const unseen = deck.filter(card => !cards.includes(card) && !hand.board.includes(card));
  const missing = streets.reduce((sum, count) => sum + count, -hand.board.length);
  let won = 0;
  for (let trial = 0; trial < TRIALS; trial++) {
    const rest = random.some(unseen, missing + cards.length);
    const board = [...hand.board, ...rest.splice(0, missing)];
    const both = [hands(cards, board), hands(rest, board)];
    const halves = (low ? [ranking, low] : [ranking])
      .map(order => both.map(each => scoreOf(each, order)))
      .filter(scores => scores.some(Boolean));
    for (const [mine, other] of halves) won += (Math.sign(mine! - other!) + 1) / 2 / halves.length;
  }
  return won / TRIALS;
}

function strengthOf(mind: Mind): number {
  const { hand, player } = mind;
  const early = hand.setup.rules.streets.length > 0 && hand.board.length === 0;
  if (early && player.cards.length === 2) return startingStrength(player.cards);
  // With many cards and no board, all hands have a similar equity. Increase the differences.
  if (early) return 0.5 + (equity(mind) - 0.5) * 1.5;
  return equity(mind) ** Math.max(1, (hand.alive.length - 1) * 0.6);
}

const offer = ({ choices }: Mind, ...names: string[]) => choices.find(({ name }) => names.includes(name));
const take = ({ name, amount, min, boards }: Choice): Decision => ({
  name,
  amount: amount ?? min ?? 0,
  boards,
});

function bet(mind: Mind): Decision {
  const { hand, player, loose, bold, random } = mind;
  const { bigBlind, rules, allInOrFold, button } = hand.setup;
  const toCall = offer(mind, 'Call')?.amount ?? 0;
  const raise = offer(mind, 'Bet', 'Raise');
  const strength = strengthOf(mind);
  if (allInOrFold) return take(mind.choices[strength > 0.72 - loose * 0.15 ? 1 : 0]!);
  const early = rules.streets.length > 0 && hand.board.length === 0;
  const bets = hand instanceof BettingHand ? hand.bets : 0;
  const pot = hand.potSize;

  // A bluff works best from the last position, against few players who have shown weakness.
  const last = hand.behind(button).at(-1) === player;
  const nerve = toCall > bigBlind ? 0.04 : ((last ? 0.7 : 0.35) / hand.alive.length) * (early ? 0.6 : 1.3);
  const wants = (early ? 0.72 : 0.7) - bold * 0.15 + bets * 0.06;
  const value = strength > wants && random.fraction() < 0.35 + bold * 0.6;
  if (raise && (value || random.fraction() < bold * nerve)) {
    const { name, min = 0, max = 0 } = raise;
    const size = early
      ? Math.max(bigBlind * random.between(2, 3), toCall * 3)
      : Math.round((pot + toCall) * random.pick([0.4, 0.5, 0.66, 0.75, 1])) + toCall;
    const step = Math.ceil(bigBlind / 2);
    const amount = Math.min(max, Math.max(min, Math.round(size / step) * step));
    // Go all-in instead of betting most of the stack. Do not bluff with that much.
    if (amount <= player.stack * 0.6) return { name, amount };
    if (value) return { name, amount: max };
  }
  if (toCall === 0) return take((strength < 0.5 && offer(mind, 'Parole')) || offer(mind, 'Check')!);
  const price = toCall / (pot + toCall);
  const enough =
    early && toCall <= bigBlind
      ? 0.55 - loose * 0.25
      : early
        ? 0.6 - loose * 0.12 + price * 0.35
        : price + 0.16 + bets * 0.07 - loose * 0.18;
  if (strength <= enough) return { name: 'Fold', amount: 0 };
  return take((strength > 0.7 && offer(mind, 'Open')) || offer(mind, 'Call')!);
}

function playTeenPatti(mind: Mind): Decision {
  const { hand, player, loose, bold, random, choices } = mind;
  const [pack, stay, compare] = choices as [Choice, Choice, Choice?];
  if (player.blind)
    return random.fraction() < 0.3 + loose * 0.4 ? take(stay) : { name: 'SeeCards', amount: 0 };
  const strength = equity(mind);
  const pressure = Math.min(0.35, player.spent / hand.setup.bigBlind / 60);
  if (strength < 0.5 - loose * 0.25 + pressure && random.fraction() > bold * 0.15) return take(pack);
  if (compare && random.fraction() > strength - pressure) return take(compare);
  return { name: stay.name, amount: (strength > 0.8 && random.fraction() < bold ? stay.max : stay.min)! };
}

/** Returns the cards that do not help the hand, the worst first. */
function spareCards(cards: readonly Card[], { hands, ranking }: GameRules): Card[] {
  const made = bestOf(hands(cards, []), ranking)!;
  if (cards.length < 5) return cards.filter(card => !made.cards.includes(card));
  if (/straight|flush/.test(made.name)) return [];
  const count = (card: Card, sign: number) => cards.filter(other => other[sign] === card[sign]).length;
  const sign = cards.some(card => count(card, 1) === 4) ? 1 : 0;
  const singles = made.cards.filter(card => count(card, sign) === 1);
  return singles.slice(singles.length === 5 ? 1 : 0).toReversed();
}

/** Returns the decision of a house player. */
export function decide(
  hand: Hand,
  seat: number,
  choices: readonly Choice[],
  character: Character,
  random: Random,
): Decision {
  const { loose, bold } = character;
  const mind: Mind = { hand, player: hand.player(seat)!, choices, loose, bold, random };
  const [first, ...others] = choices as [Choice, ...Choice[]];
  const yesWith = (chance: number) => take(random.fraction() < chance ? random.pick(others) : first);
  switch (first.name) {
    case 'Fold':
      return bet(mind);
    case 'Pack':
      return playTeenPatti(mind);
    case 'ChangeCards':
      return { ...take(first), cards: spareCards(mind.player.cards, hand.setup.rules) };
    case 'Discard':
      return take(first);
    case 'BuyInsurance':
      return { ...take(first), accept: random.fraction() > bold };
    case 'RejectMultiBoards':
      return yesWith(0.9);
    case 'SideShowReject':
      return yesWith(0.7);
    default:
      // Only loose players accept straddles, blind bets and a buy-in to a tie.
      return yesWith(loose * 0.7);
  }
}
