import { Lang } from '../locale/Lang';
import { AppSettings } from '../../core/settings/AppSettings';
import { FormattingAbbreviations } from '../../data/FormattingAbbreviations';
import { CoreFormatIds } from '../CoreFormatIds';
import type { FormatUnit } from '../Formatter';
import { toText } from '../templateValue';

const DEFAULT_FORMAT = 'MMM DD YYYY HH:mm';
const ABBREVIATIONS = ['#', 'DF_'];

const cache = new Map<string, string>();

/**
 * "DF": the date or duration pattern with this name from the settings. A pattern for the locale is used
 * first.
 */
export class FormatUnitDateFormat implements FormatUnit {
  static readonly DEFAULT_FORMAT = DEFAULT_FORMAT;

  readonly id = CoreFormatIds.DATE_FORMAT;

  /** Resolves a pattern parameter: "#name" and "DF_name" are replaced with the named pattern. */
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
