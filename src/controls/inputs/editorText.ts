import { ClientCurrency } from '../../format/money/ClientCurrency';
import { CoreFormatIds } from '../../format/CoreFormatIds';
import { FormatModifierCurrency } from '../../format/money/FormatModifierCurrency';
import { FormatService } from '../../format/FormatService';

let segmenter: Intl.Segmenter | undefined;

/** Cuts a text to at most `limit` code units, without splitting a symbol. 0 means no limit. */
export function cutToLimit(text: string, limit: number): string {
  if (!(limit > 0) || text.length <= limit) return text;
  segmenter ??= new Intl.Segmenter(undefined, { granularity: 'grapheme' });
  return text.slice(0, segmenter.segment(text).containing(limit)!.index);
}

/** The restriction of number inputs that need a decimal point. */
const DECIMAL = '0-9.';

/** `restrict` is the inside of a character class. If it is empty, all characters are allowed. */
export function filterText(text: string, multiline: boolean, restrict: string): string {
  let lines = text.replace(multiline ? /\r/g : /[\r\n]/g, '');
  // Many players type a comma as decimal separator. Without this, 12,5 would become 125.
  if (restrict === DECIMAL) lines = lines.replaceAll(',', '.');
  // In "S/." or "Rs.", the point belongs to the currency and not to the amount.
  if (restrict.startsWith('0-9') && !/\p{L}/u.test(restrict)) lines = lines.replace(/(\p{L}\/?)\./gu, '$1');
  return restrict ? lines.replace(new RegExp(`[^${restrict}]`, 'g'), '') : lines;
}

/** Returns the range of the word at a position, or of the spaces between two words. In code units. */
export function wordAt(text: string, index: number): [start: number, end: number] {
  if (text[index] === ' ') {
    return [text.slice(0, index).trimEnd().length, text.length - text.slice(index).trimStart().length];
  }
  const end = text.indexOf(' ', index);
  return [text.lastIndexOf(' ', index) + 1, end < 0 ? text.length : end];
}

/** Splits a typed number into its whole part and its fraction. */
function splitNumber(text: string): { whole: string; separator: string; fraction: string | undefined } {
  const separator = ClientCurrency.instance.numberFormatRules?.decimalSeparator ?? '.';
  const [whole = '', fraction] = text.split(separator).map(part => part.replace(/\D/g, ''));
  return { whole: (text.startsWith('-') ? '-' : '') + (whole || '0'), separator, fraction };
}

/** Formats a number during typing. Groups the digits of the whole part and keeps the fraction as typed. */
export function typedNumber(text: string): string {
  const { whole, separator, fraction } = splitNumber(text);
  const digits = FormatService.format(
    CoreFormatIds.NUMBER,
    whole.replace('-', ''),
    FormatModifierCurrency.CUT_FRACTION,
  );
  return (whole.startsWith('-') ? '-' : '') + digits + (fraction === undefined ? '' : separator + fraction);
}

/** Formats a number after typing. */
export function finishedNumber(text: string): string {
  const { whole, fraction } = splitNumber(text);
  return FormatService.format(CoreFormatIds.NUMBER, Number(`${whole}.${fraction || 0}`));
}
