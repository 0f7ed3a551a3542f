/*
 * Supplies fixed wallets, rules and rates, and a setup function that puts the language, currency
 * and formatter singletons into a known state. `openSession` loads the texts first, then fills
 * `ClientCurrency` and finally registers the formatters. The data is exported so that tests can
 * restore it after a change.
 */
import { readFileSync } from 'node:fs';
import { Lang, type LocaleTable } from './locale/Lang';
import { ClientCurrency, type NumberFormatRule } from './money/ClientCurrency';
import { ComplexFormatLocale } from './ComplexFormatLocale';
import { FormatsCore } from './FormatsCore';
import { FormatService } from './FormatService';

// Session for the tests of formatters: English texts, all core formatters and four wallets.

const TEXTS = `${import.meta.dirname}/../../resources/locale_com/en.format.json`;

export const numberRule: NumberFormatRule = {
  patterns: { M: 6, K: 3, B: 9 },
  groupingRules: [3],
  decimalSeparator: '.',
  groupingSeparator: ',',
};

const dollar = { symbol: '$', name: 'US dollar', shortName: 'USD', symbolPrecedesAmount: true };
const euro = { symbol: '€', name: 'Euro', shortName: 'EUR', suffix: null, spaceRequired: true };

export const walletInfo = {
  current: 'USD',
  wallets: [
    { protocolName: 'PLAYMONEY', trial: true },
    { protocolName: 'EUR', currencyCode: 'EUR' },
    { protocolName: 'USD', currencyCode: 'USD' },
    { protocolName: 'COMPPOINTS', points: true },
  ],
};

/**
 * `COMPPOINTS` has no entry and play money has no symbol, so both cases of missing display rules
 * can be tested.
 */
export const walletRules = {
  USD: { CASH: dollar, TM: { ...dollar, suffix: ' T' }, BONUS: { ...dollar, suffix: ' B' } },
  EUR: { CASH: euro },
  PLAYMONEY: { CASH: { name: 'Play Money', shortName: 'PM' } },
};

export const rates = { rates: [{ code: 'EUR', sell: 1.2, buy: 1.25 }] };

export function openSession(texts: LocaleTable = {}): void {
  // The given texts are spread last, so a test can replace single entries of the English table.
  const table = { ...(JSON.parse(readFileSync(TEXTS, 'utf8')) as LocaleTable), ...texts };
  Lang.tables.fill(id => (id === 'locale_en' ? table : undefined));
  Lang.init([{ $: { id: 'en' } }]);
  ComplexFormatLocale.construct();
  ClientCurrency.instance.parseSessionWallets(walletInfo, walletRules, numberRule, rates);
  for (const formatter of [...FormatsCore.links(), ...FormatsCore.external()])
    FormatService.register(formatter);
}
