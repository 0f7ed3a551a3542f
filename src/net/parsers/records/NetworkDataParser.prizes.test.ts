/*
 * Checks the parsing of prizes, payout ranges, and the levels and breaks of a schedule. Each case
 * builds a small XML node from attributes. The windfall test chains two steps, as its input is the
 * output of the prize parser.
 */
import { expect, test } from 'vitest';
import { XPath } from '../../../core/xml/XPath';
import { NetworkDataParser as Parser } from './NetworkDataParser';

const node = (xml: string) => XPath.XMLStringToJSON(xml, true)!;
/**
 * Rebuys are off and add-ons on, which is why the returned payments below list the add-on but no
 * rebuys.
 */
const prize = (attributes: string) =>
  Parser.parseTournamentPrize(node(`<Payment ${attributes}/>`), false, true);

// The third case has both kinds of place attributes, and fromNumber wins over the 9. In the
// fourth, the missing last place reads as 0, and an amount of 0 is kept but still counts as empty.
test.each([
  ['place="3" ticket="A|B"', { place: '3', placeFrom: 3, placeTo: 3, empty: false }],
  ['place="4-6" amount="10"', { place: '4-6', placeFrom: 4, placeTo: 6, amount: 10, empty: false }],
  ['fromNumber="2" toNumber="2" placeFrom="9"', { place: '2-2', empty: true }],
  ['placeFrom="2" amount="0"', { place: '2-0', amount: 0, empty: true }],
  ['contributionsReturned="true"', { contributionsReturned: ['buyIn', 'addon'], empty: false }],
  ['prizeAmount="5" houseFeeReturned="false"', { amount: 5, houseFeeReturned: false }],
])('a prize with %s', (attributes, expected) => expect(prize(attributes)).toMatchObject(expected));

test('prizes of a windfall by multiplier', () => {
  // The last prize has no multiplier, so it gets a row of its own. Fourth place has no column and
  // adds only to the total.
  const prizes = [
    'place="1" amount="30.1" multiplier="2" frequency="5"',
    'place="2" amount="10.2" multiplier="2"',
    'place="1" amount="150" multiplier="10" jackpot="true"',
    'place="4" amount="1"',
  ];
  expect(Parser.parseWindfallPrize(prizes.map(prize), 'USD').source).toEqual([
    {
      total: 40.3,
      firstPrize: 30.1,
      secondPrize: 10.2,
      thirdPrize: 0,
      frequency: 5,
      mode: 'USD',
      multiplier: 2,
    },
    {
      total: 150,
      firstPrize: 150,
      secondPrize: 0,
      thirdPrize: 0,
      jackpot: true,
      mode: 'USD',
      multiplier: 10,
    },
    { total: 1, firstPrize: 0, secondPrize: 0, thirdPrize: 0, mode: 'USD' },
  ]);
});

// A maximum of 9 leaves 2-6 alone but cuts 7-18 to 7-9 and makes it the last range. A maximum of 0
// sets no limit.
test.each([
  ['2-6', 0, false, 9, { maxEntries: 6, mainPrize: true, lastPrize: false, singlePrize: false }],
  ['7-18', 1, false, 9, { minEntries: 7, maxEntries: 9, secondPrize: true, lastPrize: true }],
  ['2-100', 0, true, 6, { maxEntries: 6, singlePrize: true }],
  ['2-6', 0, false, 0, { minEntries: 2, maxEntries: 6, lastPrize: false }],
] as const)('payouts for %s players as range %i', (range, index, isLast, maximum, expected) => {
  const [from, to] = range.split('-');
  const payout = node(`<Range minEntries="${from}" maxEntries="${to}"/>`);
  expect(Parser.parsePayoutStructure(payout, index, isLast, maximum)).toMatchObject(expected);
});

test('levels and breaks', () => {
  expect(Parser.parseTournamentLevel(null)).toBeNull();
  // There is no duration attribute, so the length is 350 - 100 = 250.
  const pause = node('<Break type="BREAK" periodFrom="100" periodTo="350"/>');
  expect(Parser.parseTournamentLevel(pause, true)).toMatchObject({
    isLevel: false,
    duration: 250,
    break: true,
    addonBreak: true,
  });
  // Number 0 still makes a level, because only the presence of the attribute counts. The add-on
  // flag has no effect on a level.
  expect(Parser.parseTournamentLevel(node('<Level number="0" ante="1"/>'), true)).toMatchObject({
    isLevel: true,
    ante: 1,
    addonBreak: false,
  });
});
