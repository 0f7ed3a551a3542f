/*
 * Checks the settings that `PokerInteraction` creates: defaults of messages, the warning for
 * leaving players, the shade on phones and the purchase of chips for a table group. Expected
 * values are written out as literals, so a renamed id or action fails here. The tests share
 * `AppInfo.mobile` and the `tableGroups` slot.
 */
import { afterEach, expect, test } from 'vitest';
import { AppInfo } from '../../core/environment/AppInfo';
import { XPath } from '../../core/xml/XPath';
import { openSession } from '../../format/testSession';
import { NetworkDataParser } from '../parsers/records/NetworkDataParser';
import type { GameCounts } from './PokerInteraction.messages';
import { PokerInteraction as Interaction } from './PokerInteraction';

// Phones are the starting state that the tests rely on, so a test that switches to desktop must
// not leak into the next.
afterEach(() => (AppInfo.mobile = true));

test('messages have defaults for missing fields', () => {
  expect(Interaction.warning('a')).toEqual({
    id: 'DialogMessage',
    message: 'a',
    title: '{locale|STR_MESSAGE}',
    level: 'warning',
    buttons: [{ labelFormat: '{locale|STR_OK}', action: 'close' }],
    modal: 0,
  });
  // An empty list of buttons is a choice of the caller and must not be replaced by the OK button.
  expect(Interaction.error('toError', 'a', 'b', []).buttons).toEqual([]);
  expect(Interaction.error('toError', 'a')).toMatchObject({
    question: 'toError',
    level: 'error',
    modal: 0.7,
  });
  // The empty label and title get defaults, while the given label and state are kept.
  expect(Interaction.question('toFold', 'a', '', 'No way', '', 'info')).toMatchObject({
    level: 'info',
    buttons: [
      { labelFormat: '{locale|STR_YES}', action: 'ok', positive: true },
      { labelFormat: 'No way', action: 'close' },
    ],
  });
});

/**
 * Fills the missing counts with zeros and reduces the dialog to its message, followed by the
 * actions of its buttons in order.
 */
const warn = (games: Partial<GameCounts>, type?: 'EXIT') => {
  const none = {
    sngActive: 0,
    windfallsActive: 0,
    tablesActive: 0,
    sngRegistered: 0,
    windfallsRegistered: 0,
  };
  const { message, buttons } = Interaction.exitWarning({ ...none, ...games }, type);
  return [message, ...buttons!.map(({ action }) => action)];
};

// In the third row, one registration without an active SNG gives -1, which is clamped, so only the
// 3 tables are counted. In the last row, 1 - 1 and 2 - 2 leave nothing running, so only the line
// about registrations remains.
test.each<[Partial<GameCounts>, 'EXIT' | undefined, string[]]>([
  [{}, undefined, ['{locale|STR_LOGOUT_WARNING}', 'logout', 'close']],
  [
    { sngActive: 1, windfallsActive: 1, tablesActive: 1 },
    undefined,
    [
      '{locale|{numString|STR_WARNING_SNG_WINDFALL_TABLES|2}|2|1}\n{locale|STR_LOGOUT_WARNING}',
      'logout',
      'close',
    ],
  ],
  [
    { tablesActive: 3, sngRegistered: 1 },
    'EXIT',
    [
      '{locale|{numString|STR_WARNING_TABLES|3}|3}\n{locale|STR_UNREG_AND_EXIT_TABLE_WARNING}',
      'closeLobby',
      'unregisterAndExit',
      'close',
    ],
  ],
  [
    { sngActive: 1, sngRegistered: 1, windfallsActive: 2, windfallsRegistered: 2 },
    undefined,
    ['{locale|STR_UNREG_AND_LOGOUT_WARNING}', 'logout', 'unregisterAndLogout', 'close'],
  ],
])('a player who leaves %j gets a warning', (games, type, expected) => {
  // The warning looks up some labels at once and needs the loaded language.
  openSession();
  expect(warn(games, type)).toEqual(expected);
});

test('phones need no shade', () => {
  expect(Interaction.password('a')).toMatchObject({ modal: 0, entries: -1, message: '' });
  AppInfo.mobile = false;
  expect(Interaction.password('a').modal).toBe(0.7);
});

test('chips for a group of tables', () => {
  const group = XPath.XMLStringToJSON('<G id="g" mode="USD" buyins="20/100" maxAvailableTables="3"/>', true);
  const row = NetworkDataParser.parseTable(group, { isTableGroup: true });
  // Stands in for the parser that the client provides; without it the slot has no function to
  // call.
  Interaction.tableGroups.fill(({ maxAvailableTables = 10 }) => ({ maxAvailableTables }));
  const balance = { requestTargetBalance: (...request: string[]) => request.join() };
  // The two values differ, so that the step '2' proves which field is used.
  const stakes = { stakesSortSource: 1, stakesSortSource1: 2 };
  expect(Interaction.buyChipsFromGroup({ ...row, ...stakes }, balance, 'ref')).toEqual({
    id: 'DialogBuyChips',
    details: { maxAvailableTables: 3 },
    balance: 'TABLE_GROUP,g,USD',
    entries: 3,
    min: 20,
    max: 100,
    step: '2',
    groupId: 'g',
    needPassword: false,
    modal: 0.7,
    uiReferrer: 'ref',
  });
});
