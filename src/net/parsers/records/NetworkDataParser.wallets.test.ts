/*
 * Checks the wallet summaries and the exchange rates for comp points through the joined parser
 * object. Each test starts with USD as the preferred, visible wallet and EUR as a hidden one, and
 * the expected numbers depend on that setup.
 */
import { beforeEach, expect, test } from 'vitest';
import { AppSettings } from '../../../core/settings/AppSettings';
import { ClientCurrency } from '../../../format/money/ClientCurrency';
import { ClientPermissions } from '../../../data/ClientPermissions';
import { NetworkDataParser as Parser } from './NetworkDataParser';
import { openLobby } from '../testLobby';

// Currencies and settings are shared by the whole program, and a test below writes a setting, so
// the state is built anew each time.
beforeEach(() => {
  openLobby();
  AppSettings.removeRecords('');
  ClientCurrency.instance.setSimpleWalletData([
    { code: 'USD', preferred: true, hidden: false },
    { code: 'EUR', preferred: false, hidden: true },
  ]);
});

const USD = { wallet: 'USD', cash: 50, cashInPlay: 10, bonusInPlay: 5, bonus: 20 };
/**
 * The explicit hidden flag overrides the hidden EUR wallet of the setup, so a null result can only
 * come from the wallet being empty.
 */
const EMPTY = { cash: 0, hidden: false };

// For USD, 10 + 5 = 15 is in play. Available is 50 + 20 = 70 and total is 50 + 15 + 20 = 85. A
// game bonus of 30 in the preferred wallet raises available to 100, while the bonus of the EUR
// wallet isn't counted.
test.each<[string, Parameters<typeof Parser.parseWalletBalance>, object | null]>([
  ['play money', [{ wallet: 'PLAYMONEY', total: 1000, inPlay: 200 }, 3], { available: 800, total: 1000 }],
  ['comp points', [{ wallet: 'COMPPOINTS', total: 7 }, 0, 'Gold'], { available: 0, total: 7, level: 'Gold' }],
  ['cash', [USD, 0], { inPlay: 15, available: 70, total: 85, preferred: true }],
  [
    'game bonuses of the preferred wallet',
    [
      USD,
      0,
      '',
      [
        { wallet: 'USD', bonusAmount: 30 },
        { wallet: 'EUR', bonusAmount: 9 },
      ],
    ],
    { available: 100 },
  ],
  [
    'game bonuses of another wallet',
    [{ wallet: 'EUR', cash: 5, hidden: false }, 0, '', [{ wallet: 'EUR', bonusAmount: 30 }]],
    { available: 5, preferred: false },
  ],
  ['a hidden wallet', [{ wallet: 'EUR', cash: 5 }, 0], null],
  ['an unknown wallet', [{ wallet: 'XYZ', cash: 5 }, 0], null],
])('%s', (_, args, expected) => {
  const summary = Parser.parseWalletBalance(...args);
  // Compares just the fields named in the table, so a row lists what matters to its case.
  if (expected) expect(summary).toMatchObject(expected);
  else expect(summary).toBeNull();
});

test('empty wallets are hidden if money is converted automatically', () => {
  expect(Parser.parseWalletBalance({ wallet: 'EUR', ...EMPTY }, 0)).toMatchObject({ total: 0 });
  ClientPermissions.instance.parse({ orvaneFeatures: ['CASH_AUTOCONVERSION'] });
  expect(Parser.parseWalletBalance({ wallet: 'EUR', ...EMPTY }, 0)).toBeNull();
  expect(Parser.parseWalletBalance({ wallet: 'USD', ...EMPTY }, 0)).toMatchObject({ total: 0 });
});

test('the settings define which money is available', () => {
  // The setting replaces the default kinds, so the bonus of 20 drops out: available is 50 + 7 + 2
  // = 59 and total is 65 + 7 + 2 = 74.
  AppSettings.setRecord('CUREERNCY_MODES_IN_AVAILABLE_BALANCE', 'TM|Tickets');
  expect(Parser.parseWalletBalance({ ...USD, tournamentMoney: 7 }, 2)).toMatchObject({
    available: 59,
    total: 74,
  });
});

test('comp points can only be exchanged into visible wallets', () => {
  // The amounts are out of order on purpose, as the result must be sorted.
  const rates = [10, 5, 20].map(amount => ({ amount, cpAmount: amount * 100 }));
  const offer = { type: 'BONUS', cpExchangeRate: rates };
  const list = Parser.cpExchangeInfo({
    cpExchangeRates: [
      { ...offer, wallet: 'USD' },
      { ...offer, wallet: 'EUR' },
    ],
  });
  expect(list).toMatchObject([{ wallet: 'USD', labelFormat: 'USD {locale|STR_BM}' }]);
  expect(list[0]!.rates.map(({ amount }) => amount)).toEqual([5, 10, 20]);
  expect(Parser.cpExchangeInfo({})).toEqual([]);
});
