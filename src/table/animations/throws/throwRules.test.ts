/*
 * Checks the rules of a throw with plain numbers: the key for two seats, the choice of an
 * animation, the flight between two events and the curve.
 */
import { expect, it } from 'vitest';
import { chooseAnimation, getAnimationPriority, getBezierPath, readFlight } from './throwRules';

/**
 * The centre lies 50 to the right of and 50 below the given point.
 */
const at = (x: number, y = 0) => ({ x, y, width: 100, height: 100 });

// The first two rows enclose a limit: a target 30 to the left still counts as 'right', and 31 to
// the left is 'left'.
it.each([
  [at(500), at(470), 'centralArea right short'],
  [at(500), at(469), 'centralArea left short'],
  [at(0), at(0, 286), 'leftSide right medium'],
  [at(0), at(537.5), 'centralArea right long'],
  [at(0), at(1030), 'rightSide right long'],
])('a throw from %o to %o has the key "%s"', (from, to, words) => {
  expect(Object.values(getAnimationPriority(from, to, 1280, 1)).join(' ')).toBe(words);
});

// The rows show the order of choice: a mirrored name is taken if no direct one exists, an exact
// name beats its mirror image, and without any match the first name is used unflipped.
it.each([
  [['leftSide', 'centralArea'], 'leftSide', true],
  [['right-long', 'right-short', 'short-right'], 'right-short', true],
  [['right-short', 'left-short'], 'left-short', false],
  [['plain', 'other'], 'plain', false],
])('selects the best animation of %j', (names, name, flip) => {
  expect(chooseAnimation(names, { position: 'rightSide', direction: 'left', distance: 'short' })).toEqual({
    name,
    flip,
  });
});

it('moves between the first two position events, and does not move without them', () => {
  const [from, to] = [at(0), at(300)];
  const events = [
    { name: 'start' },
    { name: 'position=from', time: 0.25 },
    { name: 'position=to', time: 1 },
    { name: 'position=from', time: 2 },
  ];
  expect(readFlight(events, from, to)).toEqual({ start: from, end: to, time: 0.75 });
  // A lone 'to' event puts the unit at the target from the beginning.
  expect(readFlight([{ name: 'position=to' }], from, to)).toEqual({ start: to, end: to, time: 0 });
  expect(readFlight([], from, to)).toMatchObject({ start: from, time: 0 });
});

// The centres 50 and 724 have their middle at 387, and the curve rises 100 above the height of 50.
// The vertical throw takes the upper centre, not the mean of 250.
it.each([
  [at(0), at(674), { x: 387, y: -50 }],
  [at(674), at(0), { x: 387, y: -50 }],
  [at(0, 400), at(0), { x: 50, y: 50 }],
  [at(0), at(0), { x: 50, y: 50 }],
])('the curve from %o to %o has the middle point %o', (from, to, middle) => {
  expect(getBezierPath(from, to, 1)[1]).toEqual(middle);
});
