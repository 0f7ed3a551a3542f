/*
 * Checks formatting through the ids that templates use, and tests `ClientCurrency` and `BigMath`
 * directly. `openSession` runs once and fills singletons, so the tests share wallets, rates and
 * settings. Tests that change the rates or the grouping rule therefore set them back, because
 * later expectations are computed from the values in `testSession`.
 */
import { afterEach, beforeAll, beforeEach, describe, expect, test, vi } from 'vitest';
import { QVLog } from '../../core/log/QVLog';
import { BigMath } from '../../core/math/BigMath';
import { AppSettings } from '../../core/settings/AppSettings';
import { ClientPermissions } from '../../data/ClientPermissions';
import { ClientCurrency } from './ClientCurrency';
import { FormatService } from '../FormatService';
import { numberRule, openSession, rates, walletInfo, walletRules } from '../testSession';

const currency = ClientCurrency.instance;
const format = (id: string, ...params: unknown[]) => FormatService.format(id, ...params);

beforeAll(() => {
  vi.spyOn(QVLog, 'info').mockImplementation(() => {});
  openSession();
});

/**
 * An empty code turns the single display wallet off. The formatter caches that wallet and reads it
 * again on a refresh event, so the records are also saved here.
 */
function showAllIn(wallet: string): void {
  AppSettings.setRecord('displayMoneyOneWallet', String(wallet !== ''));
  AppSettings.setRecord('displayMoneyInWallet', wallet);
  AppSettings.status.save();
}

// Rounding comes before cutting, so 999.999 gives 1,000. In floating point 1.005 * 100 is just
// below 100.5, so it rounds to 1. With "large", 1,250,000 is no multiple of 100,000 and falls back
// from M to K, while 100,550 is no multiple of 100 and stays full. With losses, a quotient of 10
// or more loses its decimal (12M+), and 5.05 is cut to 5.0, which still earns the "+". A low
// threshold can give a short value below one, such as 0.5K.
test.each([
  [1000, '', '1,000'],
  [1000.5, '', '1,000.50'],
  [0.05, '', '0.05'],
  [1000, 'cutZeroInteger=false', '1,000.00'],
  [1000.5, 'trimTrailingZeros', '1,000.5'],
  [999.999, 'cutFraction', '1,000'],
  [1.005, '', '1'],
  [2.5, 'fractionPrecision=0', '3'],
  [10.1, 'fractionPrecision=3', '10.100'],
  [1.23456, 'fractionPrecisionFull', '1.23456'],
  [-1500, '', '-1,500'],
  [100_500, 'large', '100.5K'],
  [100_550, 'large', '100,550'],
  [1_250_000, 'large', '1,250K'],
  [5_000_000, 'large', '5M'],
  [999, 'large', '999'],
  [-100_500, 'large', '-100.5K'],
  [1_234_567, 'largeWithLosses', '1.2M+'],
  [12_345_678, 'largeWithLosses', '12M+'],
  [5_000_000, 'largeWithLosses', '5M'],
  [5_050_000, 'largeWithLosses', '5M+'],
  [999_999, 'largeWithLosses', '999K+'],
  [-1_234_567, 'largeWithLosses', '-1.2M+'],
  [999.94, 'threshold=1000', '999.9'],
  [12_345, 'threshold=1000', '12.3K'],
  [1_000_000, 'threshold=1000', '1M'],
  [500, 'threshold=100', '0.5K'],
  ['x', '', ''],
  [Infinity, '', ''],
])('the number %s with "%s" is %s', (value, modifier, text) => {
  expect(format('number', value, modifier)).toBe(text);
});

// With sizes 3 and 2, the groups from the right are 678, 45 and 23, and the 1 is left over.
test('the last group size repeats', () => {
  currency.setFormatRulesData({ ...numberRule, groupingRules: [3, 2] });
  expect(format('number', 12345678)).toBe('1,23,45,678');
  currency.setFormatRulesData(numberRule);
});

describe('wallets', () => {
  // The order of the session data must not matter: USD is third there. `COMPPOINTS` has no display
  // rules, so it has no short name and comes before BB. GBP is not a wallet of this session, so
  // its code is returned as its name.
  test('the face wallet comes first, then the others by short name', () => {
    expect(currency.wallets.map(({ code }) => code)).toEqual([
      'USD',
      'COMPPOINTS',
      '_B_B_',
      'EUR',
      'PLAYMONEY',
    ]);
    const codes = ['PLAYMONEY', 'COMPPOINTS', '_B_B_', 'EUR', 'GBP'];
    expect(codes.map(code => currency.isWalletValid(code))).toEqual([true, false, false, true, false]);
    expect(codes.map(code => currency.currencyByCode(code))).toEqual(['Play Money', '', 'BB', 'EUR', 'GBP']);
  });

  // BM has no rules of its own and uses those of BONUS, hence the "B". GB has no rules at all, so
  // only the number is left. A big blind of 0.5 turns 100 into 200, and a big blind of 0 gives no
  // text.
  test.each([
    ['USD', '', '$100'],
    ['EUR', '', '100\u00a0€'],
    ['USD', 'pocket=TM', '$100 T'],
    ['USD', 'pocket=BM', '$100 B'],
    ['USD', 'pocket=GB', '100'],
    ['USD', 'pocket=CASH', '$100'],
    ['USD', 'hideCurrency', '100'],
    ['USD', 'display=blinds:0.5', '200\u00a0BB'],
    ['USD', 'display=blinds:0', ''],
    ['chips', '', '100'],
  ])('100 in %s with "%s"', (code, modifier, text) => {
    expect(format('currency', 100, code, modifier)).toBe(text);
  });

  test('stacks show a symbol with a space only once', () => {
    expect(format('currencyStacks', '1/2', '/', 'EUR')).toBe('1/2\u00a0€');
    // The dollar needs no space, so each amount keeps its own symbol. The empty second entry
    // leaves 2500 in full.
    expect(format('currencyStacks', '1500/2500', '/', 'USD', 'valueLarges=large/')).toBe('$1.5K/$2,500');
    expect(format('currencyStacks', '5', '/', 'USD')).toBe('$5');
    // Chips belong to no wallet. This must be handled without an error in the log, so the spy has
    // to be in place before the call.
    const log = vi.spyOn(QVLog, 'error');
    expect(format('currencyStacks', '100/200', '/', 'chips')).toBe('100/200');
    expect(log).not.toHaveBeenCalled();
    log.mockRestore();
  });

  test('old templates give the pocket by position', () => {
    const log = vi.spyOn(QVLog, 'error').mockImplementation(() => {});
    expect(format('currency', 100, 'USD', 'TM')).toBe('$100 T');
    expect(log).toHaveBeenCalledOnce();
    log.mockRestore();
  });
});

describe('all money in one wallet', () => {
  // The rates are also restored after each test, because the last one replaces them with a table
  // that lacks EUR.
  beforeEach(() => showAllIn('EUR'));
  afterEach(() => {
    showAllIn('');
    currency.setRatesData(rates);
  });

  // USD to EUR divides by the buy rate: 1000.5 / 1.25 = 800.4. Reading back multiplies by the same
  // 1.25 and not by the sell rate, so the original amount returns. One dollar is 0.80 euro, which
  // "ceil" with no decimals lifts to 1. Play money is not converted.
  test('converts amounts, shows them and reads them back', () => {
    expect(format('currency', 1000.5, 'USD')).toBe('800.40\u00a0€');
    expect(format('currency', 1000.5, 'USD', 'display=none')).toBe('$1,000.50');
    expect(format('currency', 1000.5, 'USD', 'ignoreSettingsMode')).toBe('$1,000.50');
    expect(format('currency', 1000, 'PLAYMONEY')).toBe('1,000');
    expect(format('currency', 1, 'USD', 'round=0', 'roundType=ceil')).toBe('1\u00a0€');
    expect(format('currencyLabelToNumber', '800.40 €', 'USD')).toBe('1000.5');
  });

  // EUR is still the chosen wallet, but it has no rate here. Amount, symbol and reading back must
  // all stay in USD together.
  test('without the rates, money is shown and read in its own wallet', () => {
    currency.setRatesData({ rates: [{ code: 'GBP', sell: 1, buy: 1 }] });
    expect(format('currency', 100, 'USD')).toBe('$100');
    expect(format('displayMode', 'USD')).toBe('USD');
    expect(format('currencyLabelToNumber', '$1,234.50', 'USD')).toBe('1234.5');
  });
});

// From the face wallet an amount is divided by the buy rate, and towards it multiplied by the sell
// rate. EUR to `COMPPOINTS` does both: 12 * 0.5 = 6, then 6 / 3 = 2. A buy rate of 0 leaves the
// amount unchanged, and `NaN` gives 0.
test('converts through the face wallet', () => {
  const prices = [
    { code: 'EUR', sell: 0.5, buy: 2 },
    { code: 'COMPPOINTS', sell: 1, buy: 3 },
    { code: 'PLAYMONEY', buy: 0 },
  ];
  currency.setRatesData({ rates: prices });
  expect(currency.convertWallet(100, 'USD', 'EUR')).toBe(50);
  expect(currency.convertWallet(100, 'EUR', 'USD')).toBe(50);
  expect(currency.convertWallet(1, 'USD', 'COMPPOINTS')).toBe(0.33);
  expect(currency.convertWallet(1, 'USD', 'COMPPOINTS', 0, 3)).toBe(1);
  expect(currency.convertWallet(12, 'EUR', 'COMPPOINTS')).toBe(2);
  expect(currency.convertWallet(100, 'USD', 'PLAYMONEY')).toBe(100);
  expect(currency.convertWallet(NaN, 'USD', 'EUR')).toBe(0);
  currency.setRatesData(rates);
});

test('player information sets preferred and hidden wallets and the display settings', () => {
  const special = { settingi: { specialWalletSetting: [{ $: { code: 'EUR' } }] } };
  AppSettings.initConfig(special, '1.0');
  showAllIn('GBP');
  // Starts with the single wallet off and GBP chosen, so the values expected below can only come
  // from the player information.
  AppSettings.setRecord('displayMoneyOneWallet', 'false');
  const info = { preferredWallet: 'EUR', balance: [{ wallet: 'EUR' }, { wallet: 'USD', hidden: true }] };
  currency.parsePlayerInfo(info);
  expect(currency.preferredWallet?.code).toBe('EUR');
  expect(['USD', 'EUR'].map(code => currency.isWalletHidden(code))).toEqual([true, false]);
  const settings = () =>
    ['displayMoneyOneWallet', 'displayMoneyInWallet'].map(key => AppSettings.string(key));
  expect(settings()).toEqual(['true', 'EUR']);

  // A renewed session creates new wallets. The player's choice must stay.
  currency.setWalletData(walletInfo, walletRules);
  // `toContain` compares objects by identity, so a preferred wallet kept from the old list would
  // fail here.
  expect(currency.wallets).toContain(currency.preferredWallet);
  expect(currency.wallets.filter(({ hidden }) => hidden).map(({ code }) => code)).toEqual(['USD']);
  expect([currency.preferredWallet?.preferred, currency.isWalletHidden('USD')]).toEqual([true, true]);

  // After the player turns it off, it stays off. New rates refresh the converted amounts.
  AppSettings.setRecord('displayMoneyOneWallet', 'false');
  currency.parsePlayerInfo(info);
  expect(settings()).toEqual(['false', 'EUR']);
  AppSettings.setRecord('displayMoneyOneWallet', 'true');
  AppSettings.status.save();
  // The same information twice must not cause a refresh. After new rates, the next player
  // information sends one refresh, and its key is one that the currency formatter listens for.
  const refresh = vi.fn();
  AppSettings.status.addEvent('refresh', refresh);
  currency.parsePlayerInfo(info);
  expect(refresh).not.toHaveBeenCalled();
  currency.setRatesData({ rates: [{ code: 'EUR', sell: 2, buy: 2 }] });
  currency.parsePlayerInfo(info);
  expect(refresh.mock.calls.map(call => call[2])).toEqual([['displayMoneyInWallet']]);
  AppSettings.status.removeEvent('refresh', refresh);
  currency.setRatesData(rates);
  showAllIn('');
});

// GBP is in the list from the start and must stay behind the added wallets. The second pass proves
// that filling again adds no duplicates.
test('fills the selector of the display wallet', () => {
  const items: { value: string }[] = [{ value: 'GBP' }];
  const provider = {
    get length() {
      return items.length;
    },
    getItemAt: (index: number) => items[index],
    addItemAt: (item: object, index: number) => items.splice(index, 0, item as { value: string }),
    removeItemAt: (index: number) => items.splice(index, 1)[0],
    lock() {},
    unlock() {},
  };
  for (let i = 0; i < 2; i++) {
    currency.fillDisplayWallets(provider);
    expect(items.map(({ value }) => value)).toEqual(['USD', 'EUR', 'GBP']);
  }
});

test('a play-money site has only the play-money wallet', () => {
  ClientPermissions.instance.parse({ webFeatures: ['PLAYMONEY_SITE'] });
  currency.setWalletData(walletInfo, walletRules);
  expect(currency.wallets.map(({ code }) => code)).toEqual(['PLAYMONEY']);
  expect([currency.faceWallet?.code, currency.preferredWallet?.code]).toEqual(['PLAYMONEY', 'PLAYMONEY']);
  // The permission has to be cleared before the wallets are set again, because the wallet list
  // depends on it.
  ClientPermissions.instance.parse(null);
  currency.setWalletData(walletInfo, walletRules);
});

// Plain floating point gives 0.30000000000000004 for the first sum. Null adds nothing and numeric
// text is accepted, but other text throws. Halves round away from zero, so -2.5 gives -3 where
// `Math.round` gives -2. Division by 0 returns the dividend and logs one error.
test('calculates with decimals', () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  expect(BigMath.sum(0.1, 0.2)).toBe(0.3);
  expect(BigMath.sum(null, '1.1', 2.2, 3)).toBe(6.3);
  expect(BigMath.multiply(1.1, 1.1)).toBe(1.21);
  expect([BigMath.floor(-1.5), BigMath.ceil(-1.2), BigMath.round(2.5), BigMath.round(-2.5)]).toEqual([
    -1, -2, 3, -3,
  ]);
  expect([BigMath.divide(5, 0), BigMath.divide(1, 4)]).toEqual([5, 0.25]);
  expect(log.mock.calls).toEqual([["[big] try divide tod '0', ignored..."]]);
  expect(() => BigMath.sum('x', 1)).toThrow();
  log.mockRestore();
});
