/*
 * Checks the house players in two ways: the order of their starting hand values, and their
 * behaviour over many complete hands. The hands run through the real PokerHand, with one seeded
 * generator for the deck and the decisions. This makes the statistics repeatable, so the limits in
 * the last test either hold in every run or in none.
 */
import { expect, test } from 'vitest';
import { Random } from '../Random';
import { shuffledDeck } from '../rules/cards';
import { NO_LIMIT_HOLDEM } from '../rules/GameRules';
import type { Decision } from '../rules/events';
import { PokerHand } from '../rules/PokerHand';
import { decide, startingStrength } from './decide';
import { PEOPLE } from './people';

const strength = (cards: string) => startingStrength(cards.split(' '));

test('Better starting hands have a higher value', () => {
  // The hands are listed from worst to best, and sorting a copy must not change the order. Equal
  // neighbours would pass as well. Suited ace-king reaches the cap of 0.85 for unpaired cards,
  // which still lies below the kings.
  const rising = ['7h 2d', 'th 8d', 'kh 9d', 'ah td', '9c 9d', 'ah kh', 'kh kd', 'ah ad'].map(strength);
  expect(rising).toEqual(rising.toSorted((a, b) => a - b));
});

/** Plays hands between house players. `all` lists every decision. */
function playHands(count: number) {
  const tally = { Fold: 0, Check: 0, Call: 0, Bet: 0, Raise: 0, flops: 0, showdowns: 0 };
  const all: string[] = [];
  for (let number = 0; number < count; number++) {
    // The seed depends only on the number of the hand, so hand 3 is the same however many hands
    // are played.
    const random = new Random(`house ${number}`);
    const hand = new PokerHand({
      rules: NO_LIMIT_HOLDEM,
      entries: PEOPLE.slice(0, 6).map((_, seat) => ({
        seat,
        stack: 25_00,
        ...(seat === 1 && { post: { name: 'PostSmallBlind', amount: 10 } }),
        ...(seat === 2 && { post: { name: 'PostBigBlind', amount: 25 } }),
      })),
      button: 0,
      bigBlindSeat: 2,
      bigBlind: 25,
      deck: shuffledDeck(random),
      rake: [],
    });
    const run = hand.play();
    let decision: Decision | undefined;
    // play() is a generator that receives the decision through next(). The first call has nothing
    // to pass. Events that are not turns are answered with the previous decision again.
    for (let step = run.next(); !step.done; step = run.next(decision)) {
      const event = step.value;
      if (event.kind === 'board' && event.street === 'Flop') tally.flops++;
      if (event.kind === 'act') tally[event.name as 'Fold']++;
      if (event.kind !== 'turn') continue;
      // The same generator that shuffled the deck continues here, so an extra random call in
      // decide changes the rest of the hand.
      decision = decide(hand, event.seat, event.choices, PEOPLE[event.seat]!, random);
      // The decision must be valid without any correction.
      const choice = hand.choices(event.seat).find(({ name }) => name === decision!.name)!;
      expect(choice).toBeDefined();
      // Amounts are whole cents; bets that are a fraction of the pot must have been rounded.
      expect(decision.amount % 1).toBe(0);
      // Only choices with a range have `min`; for a fold or a check there is nothing to compare.
      if ('min' in choice) expect(decision.amount).toBeGreaterThanOrEqual(choice.min!);
      if ('min' in choice) expect(decision.amount).toBeLessThanOrEqual(choice.max!);
      all.push(`${event.seat} ${decision.name} ${decision.amount}`);
    }
    if (hand.showdown) tally.showdowns++;
  }
  return { tally, all };
}

test('House players play a varied game, and the same seed repeats it', () => {
  const { tally, all } = playHands(150);
  // Of 150 hands, more than 60 and fewer than 143 must see a flop. This catches players who fold
  // nearly everything as well as those who never fold early.
  expect(tally.flops / 150).toBeGreaterThan(0.4);
  expect(tally.flops / 150).toBeLessThan(0.95);
  expect(tally.showdowns / 150).toBeGreaterThan(0.1);
  expect(tally.Raise + tally.Bet).toBeGreaterThan(100);
  expect(tally.Fold).toBeGreaterThan(tally.Call);
  const again = playHands(10).all;
  // Ten hands played again must give the same decisions as the start of the long run. This works
  // because no state passes from one hand to the next.
  expect(again).toEqual(all.slice(0, again.length));
});
