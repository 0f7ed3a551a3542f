import { Lang } from '../locale/Lang';
import { AppSettings } from '../../core/settings/AppSettings';
import { FormattingAbbreviations } from '../../data/FormattingAbbreviations';
import { CoreFormatIds } from '../CoreFormatIds';
import type { FormatUnit } from '../Formatter';
import { toText } from '../templateValue';

const DEFAULT_FORMAT = 'MMM DD YYYY HH:mm';
const ABBREVIATIONS = ['#', 'DF_'];

const cache = new Map<string, string>();

/** "DF": the date or duration pattern that the settings hold under a name, for the locale if there is one. */
export class FormatUnitDateFormat implements FormatUnit {
  static readonly DEFAULT_FORMAT = DEFAULT_FORMAT;

  readonly id = CoreFormatIds.DATE_FORMAT;

  /** A pattern as units take it: "#name" and "DF_name" stand for the named one. */
  static resolve(pattern: unknown): string {
    const text = toText(pattern ?? '');
    if (!FormattingAbbreviations.hasAbbreviation(text, ...ABBREVIATIONS)) return text;
    return getPattern(FormattingAbbreviations.cutAbbreviation(text, ...ABBREVIATIONS));
  }

  format(name?: unknown): string {
    return getPattern(toText(name ?? ''));
  }
}

function getPattern(name: string): string {
  const key = `${name}_${Lang.locale}`;
  const pattern = cache.get(key) || AppSettings.string(key) || AppSettings.string(name);
  if (!pattern) return DEFAULT_FORMAT;
  cache.set(key, pattern);
  return pattern;
}
