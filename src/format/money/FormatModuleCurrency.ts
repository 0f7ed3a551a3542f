/*
 * Turns amounts, numbers and wallet codes into the text that templates ask for by format id.
 * `format` parses the modifiers into a map and hands it down; `currency` converts the amount with
 * `displayValue`, writes its digits with `customNumber` and lets `ClientCurrency` add the symbol.
 * The value and the symbol both depend on `chosenWallet`, so a converted amount gets the symbol of
 * the wallet it was converted to. The one changing field is the cached display wallet; the wallets
 * and number rules come from the `ClientCurrency` singleton.
 */
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import { ROUND_MODE_MAP, RoundType } from '../../core/math/RoundType';
import { AppSettings } from '../../core/settings/AppSettings';
import { MathQV } from '../../core/utils/MathQV';
import { ClientCurrency } from './ClientCurrency';
import { CoreFormatIds } from '../CoreFormatIds';
import { CurrencyModeTypes } from './CurrencyModeTypes';
import { DisplayType, FormatModifierCurrency as Modifier } from './FormatModifierCurrency';
import type { FormatModule } from '../Formatter';
import { FormatService, type ModifierParser } from '../FormatService';
import { formatNumber, formatToSimpleShortValue, getFractionLength } from './numberText';
import { toNumber, toText } from '../templateValue';
import type { Wallet } from './Wallet';

type Modifiers = ReadonlyMap<string, unknown>;

const MODULE_MODIFIERS = Object.values(Modifier);
/**
 * These must become numbers here, because the code below takes them from the map with a bare `as
 * number`.
 */
const MODULE_MODIFIERS_PARSERS: Readonly<Record<string, ModifierParser>> = {
  [Modifier.ROUND]: toNumber,
  [Modifier.THRESHOLD]: toNumber,
  [Modifier.FRACTION_PRECISION]: toNumber,
  // The text "false" is itself truthy, so it has to be compared. Any other value turns the
  // modifier on.
  [Modifier.CUT_ZERO_INTEGER]: value => value !== 'false',
};
const DEFAULT_FRACTION_PRECISION = 2;

/**
 * Limits what a template can read from a wallet, so methods and `formats` stay out of reach.
 * `satisfies` makes the compiler reject a name that `Wallet` lacks.
 */
const WALLET_ATTRIBUTES: readonly string[] = [
  'code',
  'currency',
  'name',
  'shortName',
  'symbol',
  'space',
  'face',
  'trial',
  'points',
  'external',
  'internal',
  'preferred',
  'hidden',
] satisfies (keyof Wallet)[];

const parse = (modifiers: readonly unknown[]): Map<string, unknown> =>
  FormatService.parseModifiers(modifiers, MODULE_MODIFIERS, MODULE_MODIFIERS_PARSERS);

/**
 * Gives '' for a modifier that is absent or whose value is not text, so callers can split or
 * compare the result without checks.
 */
const textOf = (modifiers: Modifiers, name: string): string => {
  const value = modifiers.get(name);
  return typeof value === 'string' ? value : '';
};

/** Formats all amounts and numbers that the client shows. Also converts money texts back to numbers. */
export class FormatModuleCurrency implements FormatModule {
  static readonly DEFAULT_FRACTION_PRECISION = DEFAULT_FRACTION_PRECISION;

  /**
   * A new id needs an entry here and a case in `format`. Without the case, `format` returns ''.
   */
  readonly ids = [
    CoreFormatIds.MODE,
    CoreFormatIds.WALLET,
    CoreFormatIds.NUMBER,
    CoreFormatIds.CURRENCY,
    CoreFormatIds.CURRENCY_STACKS,
    CoreFormatIds.LARGE_CURRENCY,
    CoreFormatIds.LARGE_CURRENCY_WITH_LOSSES,
    CoreFormatIds.DISPLAY_VALUE,
    CoreFormatIds.DISPLAY_MODE,
    CoreFormatIds.CURRENCY_LABEL_TO_NUMBER,
    CoreFormatIds.CUSTOM_NUMBER,
  ];

  /** Cached, because every amount needs it. Updated when the settings change. */
  private _displayWallet = ClientCurrency.displayWallet;

  constructor() {
    AppSettings.status.addEvent(SimpleCall.REFRESH, this.eventListenerSettings, this);
  }

  /**
   * The meaning of `params` depends on the id. Most money ids take the wallet code first and
   * modifiers after it, stacks take the separator before the code, and plain numbers and
   * `DISPLAY_MODE` take modifiers from the start.
   */
  format(id: string, value?: unknown, ...params: unknown[]): unknown {
    const mode = params[0] == null ? '' : toText(params[0]);
    const modifiers = params.slice(1);
    switch (id) {
      case CoreFormatIds.MODE:
        return ClientCurrency.instance.currencyByCode(toText(value ?? ''));
      case CoreFormatIds.WALLET:
        return wallet(toText(value ?? ''), mode);
      case CoreFormatIds.NUMBER:
        return number(toNumber(value), parse(params));
      case CoreFormatIds.CUSTOM_NUMBER:
        return customNumber(toNumber(value), parse(params));
      case CoreFormatIds.CURRENCY:
        // Positions count from the first value after the wallet code, so the mode must be cut off
        // before old templates are converted.
        return this.currency(value, mode, parse(applyPocketAndDisplay(modifiers)));
      case CoreFormatIds.LARGE_CURRENCY:
        return this.currency(value, mode, parse([...modifiers, Modifier.LARGE]));
      case CoreFormatIds.LARGE_CURRENCY_WITH_LOSSES:
        return this.currency(value, mode, parse([...modifiers, Modifier.LARGE_WITH_LOSSES]));
      case CoreFormatIds.CURRENCY_STACKS: {
        const [separator, code, ...rest] = params;
        return this.currencyStacks(
          toText(value ?? ''),
          toText(separator ?? ''),
          toText(code ?? ''),
          parse(rest),
        );
      }
      case CoreFormatIds.DISPLAY_VALUE:
        return this.displayValue(toNumber(value), mode, parse(modifiers));
      case CoreFormatIds.DISPLAY_MODE:
        return this.displayMode(toText(value ?? ''), parse(params));
      case CoreFormatIds.CURRENCY_LABEL_TO_NUMBER:
        return this.currencyLabelToNumber(value, mode, parse(modifiers));
    }
    return '';
  }

  /** Returns the wallet in which an amount is shown. */
  private displayMode(mode: string, modifiers: Modifiers): string {
    return displayOf(modifiers).startsWith(DisplayType.BLINDS)
      ? CurrencyModeTypes.BB
      : (this.chosenWallet(mode, modifiers) ?? mode);
  }

  /** Returns the amount as shown: in big blinds, in the chosen wallet, or unchanged. */
  private displayValue(value: number, mode: string, modifiers: Modifiers): number {
    const display = displayOf(modifiers);
    const reverse = !!modifiers.get(Modifier.REVERSE_CONVERT);
    if (display.startsWith(DisplayType.BLINDS)) {
      // "blinds:0.5" gives 0.5. Without a colon, `indexOf` gives -1, the whole text is read as a
      // number, and the result is `NaN`.
      const bigBlind = toNumber(display.slice(display.indexOf(':') + 1));
      // Written as a negation so that `NaN` is caught along with zero and negative blinds.
      // `currency` turns the `NaN` into an empty text.
      if (!(bigBlind > 0)) return NaN;
      // An amount of 100 with a big blind of 0.5 is 200 big blinds. The way back multiplies and
      // keeps 4 decimals instead of 2.
      return reverse ? MathQV.round(value * bigBlind, 4) : MathQV.round(value / bigBlind, 2);
    }
    const chosen = this.chosenWallet(mode, modifiers);
    if (chosen === undefined) return value;
    const decimals = (modifiers.get(Modifier.ROUND) ?? -1) as number;
    const kind = (textOf(modifiers, Modifier.ROUND_TYPE) || RoundType.ROUND_UP) as RoundType;
    return ClientCurrency.instance.convertWallet(
      value,
      mode,
      chosen,
      decimals,
      ROUND_MODE_MAP[kind],
      reverse,
    );
  }

  private currency(amount: unknown, mode: string, modifiers: Modifiers): string {
    // Null and an empty text become 0 and are shown as an amount, while undefined becomes `NaN`
    // and gives an empty text.
    const value = toNumber(amount);
    const shown = Number.isFinite(value) ? this.displayValue(value, mode, modifiers) : NaN;
    if (Number.isNaN(shown)) return '';
    const text = customNumber(shown, modifiers);
    if (modifiers.get(Modifier.HIDE_CURRENCY)) return text;
    return ClientCurrency.instance.formatWallet(text, this.displayMode(mode, modifiers), pocketOf(modifiers));
  }

  /** Formats several amounts, such as "1/2". If the symbol is separated by a space, it is shown only once. */
  private currencyStacks(values: string, separator: string, mode: string, modifiers: Modifiers): string {
    // Without a separator in the text there is only one amount, and the lists for single values
    // are not used.
    if (!separator || !values.includes(separator)) return this.currency(values, mode, modifiers);
    const displayMode = this.displayMode(mode, modifiers);
    // Tournament chips have no wallet.
    const apart = !!findWallet(displayMode)?.space;
    // Both lists are matched to the values by index. "large/" splits into "large" and "", so only
    // the first of two values gets the short form.
    const larges = textOf(modifiers, Modifier.VALUE_LARGES).split(separator);
    const formats = textOf(modifiers, Modifier.VALUE_FORMATS).split(separator);
    const texts = values.split(separator).map((value, index) => {
      // Later entries win, so a value's own modifiers override the shared ones. When the symbol
      // stands apart, each value hides it and it is added once to the joined text.
      const own = new Map([...modifiers, ...parse([larges[index], apart && Modifier.HIDE_CURRENCY])]);
      const text = this.currency(value, mode, own);
      return formats[index] ? FormatService.format(CoreFormatIds.FORMAT, text, formats[index]) : text;
    });
    // If no value can be shown, the result is empty and not a row of bare separators.
    const joined = texts.some(Boolean) ? texts.join(separator) : '';
    if (!joined || !apart || modifiers.get(Modifier.HIDE_CURRENCY)) return joined;
    return ClientCurrency.instance.formatWallet(joined, displayMode, pocketOf(modifiers));
  }

  /** Converts a money text back to an amount in its own wallet. */
  private currencyLabelToNumber(label: unknown, mode: string, modifiers: Map<string, unknown>): number {
    const { instance } = ClientCurrency;
    const rules = instance.numberFormatRules;
    if (!rules) return toNumber(label);
    let text = toText(label);
    // Remove the symbols first, because they may contain digits or separators.
    for (const code of new Set([mode, this.displayMode(mode, modifiers)])) {
      for (const { symbol, suffix } of findWallet(code)?.formats.values() ?? []) {
        text = text.replace(symbol, '').replace(suffix ?? '', '');
      }
    }
    const { decimalSeparator, groupingSeparator } = rules;
    text = [...text].filter(character => /\d/.test(character) || character === decimalSeparator).join('');
    // `Number` accepts only a point as the decimal separator, so grouping must be gone before the
    // session's separator is replaced.
    text = text.replaceAll(groupingSeparator, '').replace(decimalSeparator, '.');
    // Works on a copy, so the caller's map stays as it was. The reverse flag makes `displayValue`
    // undo the conversion that `currency` applied.
    return this.displayValue(toNumber(text), mode, new Map(modifiers).set(Modifier.REVERSE_CONVERT, true));
  }

  /** Returns the player's display wallet, if the amount must be shown in it and the rates are known. */
  private chosenWallet(mode: string, modifiers: Modifiers): string | undefined {
    const chosen = this._displayWallet;
    const { instance } = ClientCurrency;
    // If one condition fails, value and symbol both stay in the amount's own wallet. Blinds and
    // "display=none" fail the `CLIENT` test, and missing rates fail the last one.
    const applies =
      chosen &&
      !modifiers.get(Modifier.IGNORE_SETTINGS_MODE) &&
      displayOf(modifiers) === DisplayType.CLIENT &&
      instance.isWalletHard(mode) &&
      instance.isConvertible(mode, chosen);
    return applies ? chosen : undefined;
  }

  private eventListenerSettings(_type: string, _target: unknown, keys: readonly string[]): void {
    // Either setting can change the display wallet, so a change of one is enough to read it again.
    const isOurs = [
      ClientCurrency.SETTING_DISPLAY_MONEY_IN_WALLET,
      ClientCurrency.SETTING_DISPLAY_MONEY_ONE_WALLET,
    ].some(key => keys.includes(key));
    if (isOurs) this._displayWallet = ClientCurrency.displayWallet;
  }
}

const displayOf = (modifiers: Modifiers): string =>
  toText(modifiers.get(Modifier.DISPLAY) || DisplayType.CLIENT);

/**
 * The cash pocket counts as no pocket, so "pocket=CASH" and a missing modifier give the same text.
 */
function pocketOf(modifiers: Modifiers): string {
  const pocket = textOf(modifiers, Modifier.POCKET);
  return pocket === CurrencyModeTypes.POCKET_CASH ? '' : pocket;
}

const findWallet = (code: string): Wallet | undefined =>
  ClientCurrency.searchWallet(code, ClientCurrency.instance.wallets);

/**
 * A flag that is false gives '' like an unknown wallet or attribute, so a template sees either
 * "true" or nothing.
 */
function wallet(code: string, attribute: string): string {
  const value = WALLET_ATTRIBUTES.includes(attribute) && findWallet(code)?.[attribute as keyof Wallet];
  return value ? toText(value) : '';
}

function number(value: number, modifiers: Modifiers): string {
  const threshold = modifiers.get(Modifier.THRESHOLD) as number;
  // A missing threshold is undefined, which fails the comparison and leads to the full format.
  // Past this line the other modifiers have no effect: 12345 with "threshold=1000" becomes 12.3K.
  if (!(threshold > 0) || !Number.isFinite(value)) return customNumber(value, modifiers);
  return formatToSimpleShortValue(value, threshold, ClientCurrency.instance.numberFormatRules);
}

function customNumber(value: number, modifiers: Modifiers): string {
  if (!Number.isFinite(value)) return '';
  const rules = ClientCurrency.instance.numberFormatRules;
  if (!rules) return toText(value);
  const isSet = (name: string): boolean => !!modifiers.get(name);
  const largeWithLosses = isSet(Modifier.LARGE_WITH_LOSSES);
  // `??` keeps an explicit 0, with which 2.5 is shown as 3.
  let precision = (modifiers.get(Modifier.FRACTION_PRECISION) ?? DEFAULT_FRACTION_PRECISION) as number;
  if (isSet(Modifier.FRACTION_PRECISION_FULL)) {
    if (largeWithLosses) {
      const conflict = 'FRACTION_PRECISION_FULL cannot be used together with LARGE_WITH_LOSSES';
      QVLog.error(`[format] The modifier ${conflict}`, FormatModuleCurrency);
    }
    // Only ever raises the precision: 1.23456 gets five decimals, but 1.5 keeps the default two.
    precision = Math.max(precision, getFractionLength(value));
  }
  return formatNumber(value, rules, {
    precision,
    largeWithLosses,
    large: isSet(Modifier.LARGE),
    cutFraction: isSet(Modifier.CUT_FRACTION),
    trimTrailingZeros: isSet(Modifier.TRIM_TRAILING_ZEROS),
    cutZeroInteger: (modifiers.get(Modifier.CUT_ZERO_INTEGER) ?? rules.cutZeroInteger) as boolean,
    decimalSeparator: toText(modifiers.get(Modifier.DECIMAL_SEPARATOR) ?? rules.decimalSeparator),
    groupingSeparator: toText(modifiers.get(Modifier.THOUSAND_SEPARATOR) ?? rules.groupingSeparator),
  });
}

/** Converts old templates, which give the pocket and the display by position. */
function applyPocketAndDisplay(modifiers: readonly unknown[]): unknown[] {
  // Position 0 is the pocket and position 1 the display, so "TM" in first place becomes
  // "pocket=TM". Later positions, empty values and texts that start with a known modifier name
  // pass unchanged.
  return modifiers.map((modifier, index) => {
    const name = [Modifier.POCKET, Modifier.DISPLAY][index];
    const text = modifier ? toText(modifier) : '';
    if (!name || !text || (MODULE_MODIFIERS as string[]).includes(text.split('=', 1)[0]!)) return modifier;
    // Logged for each converted value, but formatting goes on with the result.
    QVLog.error(
      `[format] Currency formatting error: old formatting record for ${name}.`,
      FormatModuleCurrency,
    );
    return `${name}=${text}`;
  });
}
