/*
 * Checks the pure label logic of action buttons and pre-actions, without a table or controls.
 * `infoOf` fills a `PokerBets` and a set of table rules, so that a case names just the values that
 * matter to it. The expected texts come from the wording loaded before each test. Amounts are
 * written as a player reads them, so these cases also cover rounding and the sum with the chips
 * already bet.
 */
import { beforeEach, expect, test } from 'vitest';
import { AppSettings } from '../../core/settings/AppSettings';
import { PokerSettings } from '../../core/settings/PokerSettings';
import { ComplexFormat } from '../../format/ComplexFormat';
import { PokerBets } from '../../sessions/table/state/PokerBets';
import { openTexts } from '../../wording/testTexts';
import { ActionsInfo } from './ActionsInfo';
import type { OfferedAction } from './ActionsOwner';

beforeEach(() => {
  openTexts();
  AppSettings.setRecord(PokerSettings.TABLE_USE_RAISE_TO, true);
});

function infoOf(action: OfferedAction, bets: Partial<PokerBets>, rules = {}) {
  const held = Object.assign(new PokerBets(), { balance: 1000 }, bets);
  const details = { cap: 0, tags: undefined, burnCards: false, ...rules };
  return ActionsInfo.getButtonInfo('%n', action, 'USD', 'client', held, details);
}

// The all-in check compares the added chips with the balance, both rounded to 4 decimals.
// 100.00004 becomes 100, so a raise of 100 is all-in; 100.0002 stays above 100, so it is not. The
// label still reads $150, because "raise to" adds the 50 already bet.
test.each<[string, string, Partial<PokerBets>, object?]>([
  ['Raise to $0.30', 'Raise', { raise: 0.1, myBet: 0.2 }],
  ['All-in $150', 'Raise', { raise: 100, myBet: 50, balance: 100.00004 }],
  ['Raise to $150', 'Raise', { raise: 100, myBet: 50, balance: 100.0002 }],
  ['Cap $40', 'Call', { call: 40, cap: 40, balance: 10 }, { cap: 40 }],
  ['All-in $40', 'Call', { call: 40, cap: 40, balance: 0 }, { cap: 40 }],
  ['Cash out $70', 'AcceptBuyInsurance', { buyInsurance: 70, balance: 0 }],
  ['Post big blind $2+$1', 'PostBigBlind', { post: 2, dead: 1 }],
  ['No straddle $2 + $1', 'SkipStraddle', { skipStraddle: 2, skipDead: 1 }],
  ['No straddle', 'SkipStraddle', { balance: 0 }],
  ['Side show $8', 'SideShow', { sideShow: 8, chaal: 16 }],
  ['Leave waiting list', 'LAWL', {}],
  ['', 'constructor', {}],
])('a button shows "%s" for %s', (label, name, bets, rules) => {
  const info = infoOf({ name }, bets, rules);
  const text = ComplexFormat.getLabel(info.name).replace(/<[^>]*>/g, '');
  expect(text.toLowerCase()).toBe(label.toLowerCase());
  expect(info.isAllIn).toBe(/^(All-in|Cap)/.test(label));
});

test('the action contains the number of boards, and an all-in is in the third slot if it is the only bet', () => {
  expect([3, 1].map(boards => infoOf({ name: 'AcceptMultiBoards', boards }, {}).action)).toEqual([
    'AcceptMultiBoards|3',
    'AcceptMultiBoards',
  ]);
  expect(infoOf({ name: 'Call' }, { call: 5, balance: 5 }, { tags: ['ALL_IN_OR_FOLD'] }).position).toBe(2);
});

test.each([
  ['Fold Check Bet Raise', 0],
  ['Fold Check Raise', 8],
  ['Check Raise', -1],
  ['Fold Call Raise Pack', 12],
  ['Fold Bet Open', 16],
  ['Stand', 7],
])('pre-actions for %s have the layout %i', (names, code) => {
  const offered = names.split(' ').map(name => ({ name }));
  expect(ActionsInfo.getQBState(offered, { tags: [] })).toBe(code);
});

// A `min` of 0 makes the label use `amount`: 30 plus the 2 already bet gives $32. "Call" has no
// `min` here, so it gets no amount and an empty short form. "AllIn" borrows the 30 from the
// offered call and adds nothing.
test.each<[string, OfferedAction, string]>([
  ['Raise', { name: 'Raise', min: 0, amount: 30 }, 'Raise to $32 Rais. $32'],
  ['Call', { name: 'Call', amount: 30 }, 'Call '],
  ['AllIn', { name: 'Call', amount: 30 }, 'All-in $30 All-. $30'],
])('label of the pre-action %s', (action, offered, names) => {
  const both = ActionsInfo.getQBName('%n', action, [offered], 'USD', 'client', 2).join(' ');
  expect(ComplexFormat.getLabel(both).toLowerCase()).toBe(names.toLowerCase());
});
