/*
 * Checks the tournament texts through the same format helper that looks them up by id, with exact
 * expected strings. Time is frozen at NOW for each test, because many rows describe a moment
 * relative to it. Large tables cover single texts, and separate tests follow the longer rules for
 * prizes, ticket prices, rebuys and windfalls. Every test starts with an empty error spy, so an
 * error belongs to the test that sees it.
 */
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { ArrayCollection } from '../core/lists/ArrayCollection';
import { QVLog } from '../core/log/QVLog';
import { ServerTime } from '../net/connection/ServerTime';
import { TimeMeasures } from '../format/time/TimeMeasures';
import { format, openTexts } from './testTexts';

const { SECOND, MINUTE, HOUR } = TimeMeasures;
/**
 * Months count from zero in Date.UTC, so 4 means May.
 */
const NOW = Date.UTC(2024, 4, 1, 12);

const errors = vi.spyOn(QVLog, 'error').mockImplementation(() => {});
vi.spyOn(QVLog, 'info').mockImplementation(() => {});

beforeAll(openTexts);
beforeEach(() => {
  // The rows compute their moments from NOW while the file loads. The clock must show the same
  // instant when they run, or a text such as "Ends in 5 minutes" would drift.
  vi.useFakeTimers({ now: NOW });
  errors.mockClear();
});
afterEach(() => {
  // Gives the real timers back so that the frozen clock does not outlive the test.
  vi.useRealTimers();
});

const cash = { mode: 'USD', pocket: 'TM' };
const clock = new ServerTime();
/**
 * The price of 11 is the prize fee of 10 plus the fee of 1. The promotion of 2 is already inside
 * the prize fee, so the parts read 8 + 2 + 1, and the jackpot fee of 0 is left out.
 */
const buyIn = { exists: true, buyIn: '11', prizeFee: 10, promoFee: 2, fee: 1, jackpotFee: 0 };

// The ticket row also has a freeroll price, which fixes that a ticket-only entry wins. The
// freeroll row has a short modifier, which must not turn the word into an amount.
test.each([
  ['$11 T', buyIn, cash, 'short'],
  ['$8 T + $2 T + $1 T', buyIn, cash],
  ['$8 prize + $2 promotion + $1 fee', buyIn, cash, 'noPocket', 'full'],
  ['8 + 2 + 1', buyIn, cash, 'noCurrency'],
  ['Freeroll', { ...buyIn, buyIn: 'freeroll' }, cash, 'short'],
  ['Ticket', { ...buyIn, buyIn: 'FREEROLL', ticketOnly: true }, cash],
  ['', { exists: false }, cash],
  ['', buyIn],
])('a buy-in is shown as %j', (text, ...params) => {
  expect(format('tourneyBuyIn', ...params)).toBe(text);
});

// Several rows come in pairs around a limit. With 59 minutes left a level shows the clock 59:00,
// and one millisecond more gives "59 min". An elapsed time beyond the duration counts as the full
// duration and gives "0 s". Breaks whose end has passed resume in 0 seconds instead of a negative
// time. The two "after this hand" rows differ in the active flag, which must not hide the text
// while a hand is still being played.
test.each([
  ['Ticket', 'tourneyTotalPrize', { prize: 5, payoutType: 'TICKETS_FOR_SURVIVING' }, cash],
  ['$5', 'tourneyTotalPrize', { prize: 5 }, { mode: 'USD' }],

  ['59:00', 'tourneyLevelTime', { duration: HOUR, elapsed: MINUTE }],
  ['59 min', 'tourneyLevelTime', { duration: HOUR, elapsed: MINUTE - 1 }],
  ['0 s', 'tourneyLevelTime', { duration: HOUR, elapsed: 2 * HOUR }],

  ['Ends in 5 minutes', 'tourneyRegEnds', NOW + 5 * MINUTE, clock],
  ['Ends with this level', 'tourneyRegEnds', NOW, clock],
  ['', 'tourneyRegEnds', 0, clock],

  ['Level 3', 'tourneyLevelActivity', { number: 3 }, { active: false }],
  ['Break', 'tourneyLevelActivity', { number: 3 }, { running: true }],

  ['Break', 'tourneyBreakLabel', { duration: 0 }, clock],
  ['Break (5 minutes)', 'tourneyBreakLabel', { duration: 5 * MINUTE }, clock],
  ['Break (40 seconds)', 'tourneyBreakLabel', { duration: 40_000 }, clock],
  [
    'Add-on break of 1 minute after this hand',
    'tourneyBreakLabel',
    { duration: MINUTE, active: true, launching: true, isAddon: true },
    clock,
  ],
  ['Play resumes in 2 minutes', 'tourneyBreakLabel', { active: true, periodTo: NOW + 2 * MINUTE }, clock],
  ['Play resumes in 0 seconds', 'tourneyBreakLabel', { active: true, periodTo: NOW - MINUTE }, clock],

  ['Never', 'tourneyBreakValue', { available: false }, clock],
  ['', 'tourneyBreakValue', { available: true, active: true }, clock],
  ['Starts in 3 minutes', 'tourneyBreakValue', { available: true, periodFrom: NOW + 3 * MINUTE }, clock],
  [
    'Starts after this hand',
    'tourneyBreakValue',
    { available: true, periodFrom: NOW - SECOND },
    clock,
    'handInAction',
  ],
  [
    'Starts after this hand',
    'tourneyBreakValue',
    { available: true, active: true, launching: true, periodFrom: NOW - SECOND },
    clock,
    'handInAction',
  ],

  ['Point value', 'tourneyStakesLabel', 'OFC_PINEAPPLE'],
  ['1K/2K, 200', 'tourneyStakesValue', { lowStake: 1000, highStake: 2000, ante: 200 }, 'OMAHA'],
  ['50/100 ante 10', 'tourneyStakesValue', { lowStake: 50, highStake: 100, ante: 10 }, 'OMAHA', 'anteLabel'],
  ['50/100', 'tourneyStakesValue', { lowStake: 50, highStake: 100, ante: 10 }, 'OMAHA', 'hideAnte'],
  [', 50', 'tourneyStakesValue', { lowStake: 5, ante: 50 }, 'SEKA21'],
  ['20', 'tourneyStakesValue', { boot: 20, ante: 5 }, 'TEEN_PATTI'],

  [' (person) 5/120 ', 'tsPlace', { remaining: 130 }, { current: '5', remaining: 120 }, 'icon', 'space'],
  ['130', 'tsPlace', { remaining: 130 }, { current: '0', remaining: 120 }],
  ['', 'tsPlace', undefined, undefined, 'icon', 'space'],

  ['(break) The tournament is paused', 'tsLevel', { play: 'PAUSED' }, null, { number: 3 }, null, 'icon'],
  ['Making a deal', 'tsLevel', { play: 'DEALING' }],
  ['(addon) Break', 'tsLevel', {}, null, { number: 3 }, { active: true, isAddon: true }, 'icon'],
  ['3 | 01:30', 'tsLevel', {}, { duration: 2 * MINUTE, elapsed: 30 * SECOND }, { number: 3 }],

  ['3', 'tourPlace', 3, 3],
  ['3-5', 'tourPlace', 3, 5],
  ['7, 9', 'tourPlaces', [{ place: 9 }, { place: 7 }], 'gold'],
  ['', 'tourPlaces', [], 'gold'],

  ['(latereg) 2 min', 'tsLateReg', NOW + 2 * MINUTE, clock, 'icon'],
  [' 0 s ', 'tsLateReg', NOW - 2 * MINUTE, clock, 'space'],
  ['', 'tsLateReg', 'soon', clock],

  ['4 of 5', 'tourneyRank', { participants: { remaining: 5 } }, 4],
  ['<b>7</b>', 'tourneyRank', { participants: { remaining: 5 } }, '7'],
  ['-', 'tourneyRank', { participants: { remaining: 5 } }, -1],

  [
    '12 minutes, 3 (100/200+20)',
    'tsLevelValue',
    { number: 3, lowStake: 100, highStake: 200, ante: 20 },
    { game: 'OMAHA' },
    '',
    NOW + 12 * MINUTE,
    0,
  ],
  ['3 50', 'tsLevelValue', { number: 3, lowStake: 100, ante: 50 }, { game: 'SEKA21' }],
  [' 3 (5)', 'tsLevelValue', { number: 3, pointScore: 5 }, { isPaused: true }, '', NOW + MINUTE, 0],

  ['Register 1', 'buttonRegisterLabel', 1, 'false', 'true', 'false'],
  ['Register 1-4', 'buttonRegisterLabel', 4, false, true, true],
  ['Re-enter', 'buttonRegisterLabel', 4, true, true, true],
  ['Bomb pot of 3 BB every hand', 'tourneyBombPotInfo', { period: 1, rangeMin: 3 }],
])('%j is %s of %j', (text, id, ...params) => {
  expect(format(id, ...params)).toBe(text);
  // A text can match and still have logged an error on the way, so both are checked.
  expect(errors).not.toHaveBeenCalled();
});

// The contributions row has an amount of 5 that must not appear, because returned contributions
// replace the other prizes. The last row asks for an icon, yet the zero amount replaces the text
// built so far, icon included.
test.each([
  ['$500', { amount: 500 }],
  ['(place) 9 | 50 €', { placeTo: 9, amount: 50, mode: 'EUR' }, 'icon', 'place'],
  ['3 tickets\n+$50', { ticketsNum: 3, ticket: 'Comet', amount: 50 }],
  ['1 ticket + $50', { ticketsNum: 1, amount: 50 }, 'singleLine'],
  [
    'Ticket to Comet + fee',
    { ticketsNum: 1, ticket: 'Comet', amount: 5, houseFeeReturned: true },
    'mainPrize',
  ],
  ['Ticket', { ticket: 'Comet', amount: 50 }, 'GTD', 'short'],
  ['+ buy-in, rebuys', { contributionsReturned: ['buyIn', 'rebuys'], amount: 5 }],
  ['+ fee', { houseFeeReturned: true }, 'zeroWhenEmpty'],
  ['  ', {}, 'space'],
  [' $0 ', { placeTo: 4 }, 'space', 'place', 'icon', 'zeroWhenEmpty'],
])('a prize is shown as %j', (text, prize, ...modifiers) => {
  expect(format('tourPrize', prize, { mode: 'USD' }, ...modifiers)).toBe(text);
});

test('the price of a ticket is the buy-in of the first open tournament with its name', () => {
  // The ticket says "Comet" and the tournament "Grand Comet", so the lookup must accept a part of
  // the name.
  const row = { name: 'Grand Comet', statusActive: 'REGISTERING', localBuyin: 10.1 };
  // The running tournament comes first but is not open. The search goes on to the second list and
  // stops at its first row, so the price is 10.1 + 0.2 and the 99 is never used.
  const satellites = {
    satellitesTo: new ArrayCollection([{ ...row, statusActive: 'RUNNING' }]),
    satellitesFrom: new ArrayCollection([row, { ...row, localBuyin: 99 }]),
  };
  expect(format('tsTicketPrice', { ticket: 'Comet', amount: 0.2 }, 'USD', satellites)).toBe('$10.30');
  // No tournament carries this name, so there is no price to show.
  expect(format('tsTicketPrice', { ticket: 'Meteor' }, 'USD', satellites)).toBe('');
  // Lists sort by an amount that is already converted. The text must not convert it again.
  const converted = { satellitesTo: [{ ...row, localBuyin: 80, localBuyinSource: 100 }] };
  // The list is a plain array here, which must work like an ArrayCollection.
  expect(format('tsTicketPrice', { ticket: 'Comet' }, 'USD', converted)).toBe('$100');
});

test('shows each rebuy condition on a separate line', () => {
  // Add-ons alone must not add a line. They only change the wording of the rule about prizes,
  // which the second part of the test switches on.
  const details = { exists: true, mode: 'USD', isMultipleKnockout: true, knockoutBounty: 5, hasAddons: true };
  expect(format('tourneyRebuyDescription', details).split('\n')).toEqual([
    'You can rebuy while your stack is no larger than the starting stack.',
    'Each rebuy adds $5 to your bounty.',
  ]);
  const more = { bountyJpId: 'j3', bountyJackpotFee: 1, denyRebuysInPrizes: true, rebuyForAllIn: true };
  expect(format('tourneyRebuyDescription', { ...details, ...more }).split('\n')).toEqual([
    'You can rebuy when you have lost all your chips.',
    'Each rebuy adds $5 to your bounty and $1 to the bounty jackpot.',
    'No more rebuys or add-ons once players are in the money.',
  ]);
});

test('describes a windfall with the text of the operator or with the default text', () => {
  // The maximum of 3 includes the player, so the text must speak of 2 opponents.
  const details = { participants: { maximum: 3 }, multiplierMin: 2, multiplierMax: 1000, startingChips: 500 };
  const text = format('windfallInfo', details);
  expect(text).toContain('2 to 1000 times');
  expect(text).toContain('Opponents: 2\n');
  // The description is enough on its own, without participants or multipliers. Images disappear,
  // while a font tag stays without its color, which leaves the space inside it.
  expect(format('windfallInfo', { description: '<font color="#f00">Win</font><img src="x"/>' })).toBe(
    '<font >Win</font>',
  );
});
