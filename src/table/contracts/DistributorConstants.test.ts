/*
 * Checks the duration of card movements and how the speed setting scales them.
 */
import { afterEach, expect, test } from 'vitest';
import { DistributorConstants } from './DistributorConstants';

const timeOf = (minLength = 0) =>
  DistributorConstants.getTimeByPercentSpeed(
    { x: 0, y: 0 },
    { x: 360, y: 480 },
    DistributorConstants.SPEED_IN_PLAYER,
    { width: 800, height: 600 },
    minLength,
  );

// The constants are one shared object, so each test restores the factor 1.
afterEach(() => DistributorConstants.applyPokerSpeed(0.67));

test('a card moves across the shorter side of the table in half a second', () => {
  // 20 percent of 600 is 120 per 100 ms, and the distance is 600.
  expect([timeOf(), timeOf(1200)]).toEqual([500, 1000]);
});

test('the setting changes the designed speed, not the current one, and has a minimum', () => {
  DistributorConstants.applyPokerSpeed(1.34);
  DistributorConstants.applyPokerSpeed(1.34);
  expect([timeOf(), DistributorConstants.CARD_IN_DELAY]).toEqual([250, 35]);
  DistributorConstants.applyPokerSpeed(0);
  expect(timeOf()).toBeCloseTo(1675);
});
