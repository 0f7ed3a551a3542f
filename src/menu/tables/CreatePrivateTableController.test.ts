/*
 * Checks the choice lists for a private table against three made-up offers that overlap on
 * purpose. Each case replays earlier choices on a new controller and compares the next list, so
 * merging, duplicates, order and the ante variant are tested without any screen.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { XPath } from '../../core/xml/XPath';
import { ClientPermissions } from '../../data/ClientPermissions';
import { openSession } from '../../format/testSession';
import { getPrivateTableSettings } from '../../net/parsers/lobby/LobbyDataParser.answers';
import { CreatePrivateTableController, STEPS } from './CreatePrivateTableController';

/**
 * OMAHA is in two offers. Both match EUR, the first through CASH, but USD matches just the first,
 * so the wallet decides which stakes and seats are merged.
 */
const SETTINGS = `<PrivateTableSettings>
  <GameSetting gameType="TEXAS_HOLDEM, OMAHA, NO_SUCH_GAME"><MoneyType>PLAYMONEY, CASH</MoneyType><LimitType>POT_LIMIT</LimitType>
    <Stakes>1/2, 2/4</Stakes><Seats>2, 6</Seats><ActionTimeout>10, 20, 30</ActionTimeout><PasswordProtection>true</PasswordProtection></GameSetting>
  <GameSetting gameType="OMAHA"><MoneyType>EUR</MoneyType><LimitType visible="false">LIMIT, POT_LIMIT</LimitType>
    <Stakes>2/4, 5/10</Stakes><Seats>9</Seats></GameSetting>
  <GameSetting gameType="SEKA21"><MoneyType>USD</MoneyType><LimitType>NO_LIMIT</LimitType><Ante>1, 5</Ante><Seats>7</Seats></GameSetting>
</PrivateTableSettings>`;

/** Returns the list that follows the given choices. */
function after(...choices: string[]) {
  // The number of choices picks the step to fill: none gives wallets, and two give limits. Five is
  // the maximum, because there are six steps.
  const controller = new CreatePrivateTableController();
  controller.setGameSettings(getPrivateTableSettings(XPath.XMLStringToJSON(SETTINGS)));
  choices.forEach((choice, at) => controller.setFormState(STEPS[at]!, choice));
  return controller.fill(STEPS[choices.length]!);
}

beforeEach(() => openSession());
afterEach(() => vi.restoreAllMocks());

test.each([
  ['', 'USD EUR PLAYMONEY'],
  ['PLAY_MONEY_ONLY', 'PLAYMONEY'],
  ['REAL_MONEY_ONLY', 'USD EUR'],
])('with the permission "%s" the wallets are %s', (permission, wallets) => {
  vi.spyOn(ClientPermissions, 'checkPermission').mockImplementation(name => name === permission);
  expect(
    after()
      .data.map(({ data }) => data)
      .join(' '),
  ).toBe(wallets);
});

// EUR OMAHA POT_LIMIT joins 1/2, 2/4 with 2/4, 5/10, and the repeated 2/4 is dropped.
test.each([
  ['USD', 'TEXAS_HOLDEM OMAHA SEKA21'],
  ['PLAYMONEY', 'TEXAS_HOLDEM OMAHA'],
  ['EUR OMAHA', 'POT_LIMIT LIMIT'],
  ['EUR OMAHA POT_LIMIT', '1/2 2/4 5/10'],
  ['EUR OMAHA POT_LIMIT 2/4', '2 6 9'],
  ['USD OMAHA POT_LIMIT 2/4', '2 6'],
  ['USD SEKA21 NO_LIMIT', '1 5'],
  ['USD SEKA21 NO_LIMIT 5', '7'],
])('after %s, the choices are %s', (choices, offered) => {
  expect(
    after(...choices.split(' '))
      .data.map(({ data }) => data)
      .join(' '),
  ).toBe(offered);
});

test('the first offer sets the password rules, the last one the visibility, and speeds are named by their position', () => {
  expect(after('EUR').data[1]).toMatchObject({
    data: 'OMAHA',
    enabledWithPass: true,
    enabledWithoutPass: false,
  });
  // For EUR the last matching offer hides the limits. USD matches the first offer, which has no
  // such attribute, so they stay visible.
  expect([after('EUR', 'OMAHA').visible, after('USD', 'OMAHA').visible]).toEqual([false, true]);
  expect(after('USD', 'OMAHA', 'POT_LIMIT', '1/2', '6').data[2]).toEqual({
    data: '30',
    labelFormat: '{locale|STR_30000}',
  });
});
