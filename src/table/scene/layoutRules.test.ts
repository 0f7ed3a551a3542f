/*
 * Checks how a game type leads to a list of layout names, and when the conditions of a layout node
 * apply.
 */
import { expect, test } from 'vitest';
import { XPath } from '../../core/xml/XPath';
import { findGame, meetsConditions } from './layoutRules';

/**
 * RAZZ names another layout as its base, so the test expects STUD in place of its own name.
 */
const games = XPath.XMLStringToJSON('<a><OMAHA/><RAZZ layoutBase="STUD"/><TEXAS_HOLDEM/></a>', true)!;

test.each([
  ['OMAHA5CARD', ['OMAHA', 'TEXAS_HOLDEM']],
  ['RAZZ', ['STUD', 'TEXAS_HOLDEM']],
  ['BADUGI', ['TEXAS_HOLDEM']],
])('%s uses the layout of the first match in %o', (type, names) => {
  expect(findGame(games, type).names).toEqual(names);
});

// One fulfilled fact is enough, as the second row shows. The lower limit of the scale is
// inclusive, the upper one exclusive, and 0 means no limit.
test.each([
  [{ tournament: 'true' }, 1, false],
  [{ tournament: 'true', isMe: 'true' }, 1, true],
  [{ minScale: '0.8' }, 0.8, true],
  [{ minScale: '0.8' }, 0.79, false],
  [{ maxScale: '0.9' }, 0.9, false],
  [{ minScale: '0', maxScale: '0' }, 1, true],
])(
  'conditions of a cash table with a seated player: %o at scale %d gives %s',
  (conditions, scale, applies) => {
    const facts = { tournament: false, bbjAndStraddle: false, isMe: true };
    expect(meetsConditions({ $: conditions }, facts, scale)).toBe(applies);
  },
);
