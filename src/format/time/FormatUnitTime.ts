import { ComplexFormatLocale as Names, type TimeLetter } from '../ComplexFormatLocale';
import { CoreFormatIds } from '../CoreFormatIds';
import type { FormatUnit } from '../Formatter';
import { FormatUnitDateFormat } from './FormatUnitDateFormat';
import { toFlag, toNumber } from '../templateValue';
import { TimeMeasures } from './TimeMeasures';

/** Matches a rounding prefix, "@" for the whole duration in this unit, digits to ignore, and the item. */
const ENTRY = /([<>^])?(@)?\d*(%[a-zA-Zа-яА-ЯёЁ]|:|\/|[cC]+|[yY]+|M+|[wW]+|[dD]+|[hH]+|m+|[sS]+|[fF]+)/g;

/** Lengths by letter. Upper and lower case differ only for months and minutes. */
const MEASURES = new Map<string, number>([
  ['M', TimeMeasures.MONTH],
  ['m', TimeMeasures.MINUTE],
]);
for (const [letter, measure] of [
  ['c', TimeMeasures.CENTURY],
  ['y', TimeMeasures.YEAR],
  ['w', TimeMeasures.WEEK],
  ['d', TimeMeasures.DAY],
  ['h', TimeMeasures.HOUR],
  ['s', TimeMeasures.SECOND],
  ['f', TimeMeasures.MILLISECONDS],
] as const) {
  MEASURES.set(letter, measure).set(letter.toUpperCase(), measure);
}

const ROUNDING: Readonly<Record<string, (value: number) => number>> = { '^': Math.round, '>': Math.ceil };

/** "time": a duration in milliseconds, formatted with a pattern. */
export class FormatUnitTime implements FormatUnit {
  readonly id = CoreFormatIds.TIME;

  format(pattern?: unknown, value?: unknown, allShort?: unknown, _flag?: unknown, allLong?: unknown): string {
    const template = FormatUnitDateFormat.resolve(pattern);
    return formatClassicTime(toNumber(value), template, toFlag(allShort), toFlag(allLong));
  }
}

export function formatClassicTime(value: number, pattern: string, allShort = false, allLong = false): string {
  const duration = Math.abs(value) || 0;
  /** Letters of the units in the pattern. Each unit takes its part, and the rest is left for the next one. */
  const letters = pattern.replace(/%[a-zа-яё]/gi, '').replace(/[^a-zа-яё]/gi, '');
  let shown: number | string = 0;
  const text = pattern.replace(
    ENTRY,
    (_, rounding: string | undefined, whole: string | undefined, item: string) => {
      if (item[0] === '%') {
        const letter = item[1] as TimeLetter;
        // The long names are plurals.
        const long = allLong && shown !== 1 ? Names.longTimeNames : undefined;
        const names = allShort ? Names.shortTimeNames : long;
        const result = names ? (names[letter] ?? '') : Names.getTimeName(letter, shown);
        shown = '';
        return result;
      }
      if (item === ':' || item === '/') {
        shown = '';
        return item === ':' ? Names.timeSeparator : Names.dateSeparator;
      }
      const measure = MEASURES.get(item[0]!)!;
      let rest = duration;
      if (!whole && measure !== TimeMeasures.CENTURY) {
        for (const letter of letters.slice(0, letters.indexOf(item[0]!))) {
          rest = Math.trunc(rest % (MEASURES.get(letter) ?? Infinity));
        }
      }
      shown = (ROUNDING[rounding ?? ''] ?? Math.floor)(rest / measure);
      return String(shown).padStart(item.length, '0');
    },
  );
  return text.replaceAll(' ', '\u00a0');
}
