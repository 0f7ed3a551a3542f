import { ClientCurrency } from '../../format/money/ClientCurrency';
import { CoreFormatIds } from '../../format/CoreFormatIds';
import { FormatModifierCurrency } from '../../format/money/FormatModifierCurrency';
import { FormatService } from '../../format/FormatService';

let segmenter: Intl.Segmenter | undefined;

/** At most `limit` code units, and no half of a symbol; 0 is no limit. */
export function cutToLimit(text: string, limit: number): string {
  if (!(limit > 0) || text.length <= limit) return text;
  segmenter ??= new Intl.Segmenter(undefined, { granularity: 'grapheme' });
  return text.slice(0, segmenter.segment(text).containing(limit)!.index);
}

/** Of inputs for numbers that want a point. */
const DECIMAL = '0-9.';

/** `restrict` is the inside of a character class; empty allows everything. */
export function filterText(text: string, multiline: boolean, restrict: string): string {
  let lines = text.replace(multiline ? /\r/g : /[\r\n]/g, '');
  // Many write a comma, whatever the language of their device: without it 12,5 would become 125.
  if (restrict === DECIMAL) lines = lines.replaceAll(',', '.');
  // The point of "S/." or "Rs." is the currency's, not the amount's.
  if (restrict.startsWith('0-9')) lines = lines.replace(/(\p{L}\/?)\./gu, '$1');
  return restrict ? lines.replace(new RegExp(`[^${restrict}]`, 'g'), '') : lines;
}

/** The word at a place, or the white space between two words, in code units. */
export function wordAt(text: string, index: number): [start: number, end: number] {
  if (text[index] === ' ') {
    return [text.slice(0, index).trimEnd().length, text.length - text.slice(index).trimStart().length];
  }
  const end = text.indexOf(' ', index);
  return [text.lastIndexOf(' ', index) + 1, end < 0 ? text.length : end];
}

/** The whole part of a typed number and, from its decimal separator on, the fraction. */
function splitNumber(text: string): { whole: string; separator: string; fraction: string | undefined } {
  const separator = ClientCurrency.instance.numberFormatRules?.decimalSeparator ?? '.';
  const [whole = '', fraction] = text.split(separator).map(part => part.replace(/\D/g, ''));
  return { whole: (text.startsWith('-') ? '-' : '') + (whole || '0'), separator, fraction };
}

/** A number that is being typed: the whole part in groups, the fraction as it was typed. */
export function typedNumber(text: string): string {
  const { whole, separator, fraction } = splitNumber(text);
  const digits = FormatService.format(
    CoreFormatIds.NUMBER,
    whole.replace('-', ''),
    FormatModifierCurrency.CUT_FRACTION,
  );
  return (whole.startsWith('-') ? '-' : '') + digits + (fraction === undefined ? '' : separator + fraction);
}

/** A typed number as it is displayed. */
export function finishedNumber(text: string): string {
  const { whole, fraction } = splitNumber(text);
  return FormatService.format(CoreFormatIds.NUMBER, Number(`${whole}.${fraction || 0}`));
}
