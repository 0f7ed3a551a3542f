/*
 * Checks the range, step and presets of the bet slider with tables of cases. The settings are
 * global, so each test writes the ones it depends on before it calculates.
 */
import { beforeEach, expect, test } from 'vitest';
import { AppSettings } from '../../core/settings/AppSettings';
import { PokerSettings } from '../../core/settings/PokerSettings';
import { GameTypes } from '../../net/vocabulary/tables/GameTypes';
import { GameDetails } from '../../sessions/table/state/GameDetails';
import { PokerBets } from '../../sessions/table/state/PokerBets';
import { autoBetValue, betRange, betStep } from './betRange';

const CASH = { stacksLow: 1, stacksHigh: 2 };
const TOURNAMENT = { isTournament: true, tiCurrentLevel: { lowStake: 75, highStake: 150 } };
const detailsOf = (facts: object) => Object.assign(new GameDetails(), facts);

// With "raise to", the player's bet of 20 is added to a Raise: 40 to 200 becomes 60 to 220.
beforeEach(() => AppSettings.setRecord(PokerSettings.TABLE_USE_RAISE_TO, true));

// Doubling 10 forbids 10 to 20, but a maximum of 15 cuts this to 10 to 15.
test.each([
  ['Raise', 40, 200, { min: 60, max: 220, start: 60 }],
  ['Raise', 40, 40, undefined],
  ['Chaal', 10, 50, { min: 10, max: 50, start: 10, forbidden: [[10, 20]] }],
  ['Blind', 10, 15, { min: 10, max: 15, start: 10, forbidden: [[10, 15]] }],
])('range of %s from %i to %i after a bet of 20', (name, min, max, range) => {
  const bets = new PokerBets();
  bets.parse([{ name, min, max }]);
  expect(betRange({ name, min, max }, Object.assign(bets, { myBet: 20 }), GameTypes.TEEN_PATTI)).toEqual(
    range,
  );
});

// A button blind or Teen Patti keeps the high stake despite small steps.
test.each([
  [false, CASH, 2],
  [true, CASH, 1],
  [true, { ...CASH, buttonBlind: true }, 2],
  [true, { ...CASH, gameType: GameTypes.TEEN_PATTI }, 2],
  [true, TOURNAMENT, 75],
  [false, { isTournament: true, tiNextLevel: { lowStake: 100, highStake: 200 } }, 200],
])('with small steps %s, the step for %j is %i', (small, facts, step) => {
  AppSettings.setRecord(PokerSettings.TABLE_SLIDER_SB_INSTEAD_BB, small);
  expect(betStep(detailsOf(facts))).toBe(step);
});

// 50% of 300 is 150, plus the bet of 20 makes 170. Three big blinds are 6, below the minimum of
// 100, hence 0. In the tournament, 2.25 × 150 = 337.5 is rounded to 338.
test.each([
  ['%POT', 50, CASH, 170],
  ['POT1_2', 0.5, CASH, 150],
  ['MULTIPLIER', 3, CASH, 170],
  ['MAX', 0, CASH, 900],
  ['BIG_BLIND', 3, CASH, 0],
  ['BIG_BLIND', 2.25, TOURNAMENT, 338],
])('preset %s %d', (type, factor, facts, amount) => {
  // Only settings for after the flop are written, so 'preFlop' finds no preset and gives 0.
  const prefix = `betSlider_${facts === CASH ? 'cashGames' : 'tournament'}_postFlop`;
  const settings = { autoBet: 2, presetType_2: type, presetNumber_2: factor };
  for (const [name, value] of Object.entries(settings)) AppSettings.setRecord(`${prefix}_${name}`, value);
  const options = { min: 100, max: 900, totalPot: 300, maxBet: 50 };
  expect(['turn', 'preFlop'].map(street => autoBetValue(options, detailsOf(facts), street, 20))).toEqual([
    amount,
    0,
  ]);
});
