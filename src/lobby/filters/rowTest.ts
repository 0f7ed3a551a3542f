// Checks if a row of a lobby list matches the filters.
import { AppInfo } from '../../core/environment/AppInfo';
import { Screening } from '../../core/xml/Screening';
import { ClientPermissions } from '../../data/ClientPermissions';
import { CAPinType } from '../../net/vocabulary/appearance/CAPinType';
import { FILTER_FIELDS as F, FILTER_WORDS as W } from '../../sessions/games/Filtration.names';

/** Accepted values for each field of a row, separated by "|". */
export type RequestMap = Record<string, string>;
/**
 * A field can be a number, a text with parts separated by "|", or an array. Each is compared in
 * its own way.
 */
export type FilteredRow = Readonly<Record<string, unknown>>;
export type RowTest = (row: FilteredRow) => boolean;

export const OTHER_FORMAT_POSTFIX = '_otherTableFormatPostfix';
export const OTHER_FORMAT_ITEM = 'isOtherFormatTable';

/**
 * A request name with this ending searches for a part of the text: "nameRegex" tests the field
 * "name".
 */
const SUBSTRING = 'Regex';
const NEVER_HIDE = [F.LOCAL_TAGS_NEVER_HIDE, F.LOCAL_ATTRS_NEVER_HIDE];
const EXCLUSIONS = [F.LOCAL_TAGS_FOR_EXCLUSION, F.LOCAL_ATTRS_FOR_EXCLUSION, F.LOCAL_GAMES_FOR_EXCLUSION];
/**
 * These names have their own rules in `compileRequest`, so they don't become ordinary conditions
 * that a row must meet.
 */
const SPECIAL: readonly string[] = [...NEVER_HIDE, ...EXCLUSIONS];
const FORMATS: readonly string[] = [F.LOCAL_FORMAT, F.LOCAL_FORMAT_TOURN_SNG];

/**
 * An odd count leaves a last group with one value: [0, 10, 20] gives [0, 10] and [20].
 */
const pairsOf = <T>(values: readonly T[]): T[][] =>
  Array.from({ length: Math.ceil(values.length / 2) }, (_, index) => values.slice(index * 2, index * 2 + 2));

/**
 * Returns each value once, in order. The bounds of "intervals" stay in pairs, because neighbouring ranges
 * share a bound.
 */
export function uniteValues(lists: readonly (readonly string[])[]): string[] {
  const marker = W.DATA_FILTER_INTERVALS;
  if (!lists.some(values => values.includes(marker))) return [...new Set(lists.flat())];
  // Markers and empty values are removed from each list before pairing, or the bounds would shift.
  // The ranges 0 to 10, 10 to 20 and again 0 to 10 then give 0, 10, 10, 20.
  const ranges = lists.flatMap(values => pairsOf(values.filter(value => value && value !== marker)));
  return [marker, ...new Map(ranges.map(range => [range.join('|'), range])).values()].flat();
}

/**
 * True if a value matches one of the alternatives, which are separated by "|". Each may begin with modifiers:
 * "ignoreCase:abc".
 */
export const isComplexParamMatches = (value: string, pattern: string): boolean =>
  pattern.split('|').some(alternative => {
    const modifiers = alternative.split(':');
    // The text after the last colon is compared, and everything before it counts as modifiers.
    // "ignoreCase:ABC" therefore matches "abc".
    const text = modifiers.pop()!;
    return modifiers.includes('ignoreCase') ? text.toLowerCase() === value.toLowerCase() : text === value;
  });

/**
 * An empty pattern or a field that isn't an array never matches, so a row without tags is neither
 * excluded nor protected by them.
 */
export const listMatches = (list: unknown, pattern: string | undefined): boolean =>
  !!pattern && Array.isArray(list) && list.some(entry => isComplexParamMatches(String(entry), pattern));

const readable = (text: unknown) =>
  Screening.decodeXMLSymbols(Screening.convertToRawString(String(text ?? ''))).toLowerCase();

/**
 * Removes the first marker from the given array itself and tells if it was there. This must happen
 * before the bounds are parsed, or the marker would become a NaN among them.
 */
function without(values: string[], marker: string): boolean {
  const index = values.indexOf(marker);
  return index >= 0 && !!values.splice(index, 1);
}

function entryTest(name: string, text: string, strict: boolean): RowTest {
  const field = name.replace(SUBSTRING, '');
  const hasOthers = text.indexOf(OTHER_FORMAT_POSTFIX) > 0;
  const values = (hasOthers ? text.replaceAll(OTHER_FORMAT_POSTFIX, '') : text).split('|');
  const interval = without(values, W.DATA_FILTER_INTERVAL);
  const intervals = without(values, W.DATA_FILTER_INTERVALS);
  const bounds = values.map(parseFloat);
  // One interval uses the first and last bound, so "interval|2|6" accepts 2 to 6. Several
  // intervals use consecutive pairs.
  const ranges = interval ? [[bounds[0]!, bounds.at(-1)!]] : pairsOf(bounds);
  // In the desktop client, a row must not have any other format than the selected ones.
  const exclusive =
    FORMATS.includes(name) &&
    !AppInfo.mobile &&
    !ClientPermissions.checkPermission('CLIENT_FILTER_SHOW_SELECTED');

  function passesNumber(actual: number): boolean {
    // Numbers are compared as text here: 6 matches "6" but not "6.0".
    if (!interval && !intervals) return values.includes(String(actual));
    // Thrown when a row with a number is tested, not when the request is compiled.
    if (!interval && bounds.length % 2) throw new Error('Incorrect array of intervals...');
    return ranges.some(([from, to]) => actual >= from! && actual <= to!);
  }

  function matches(row: FilteredRow, actual: unknown, parts: readonly string[], value: string): boolean {
    // The names differ only for a search. The row's text is decoded and in lower case, so "DIP"
    // finds "Big Dipper".
    if (field !== name) return parts.some(part => readable(part).includes(value.toLowerCase()));
    if (value.includes(':'))
      return Array.isArray(actual)
        ? listMatches(actual, value)
        : isComplexParamMatches(String(actual), value);
    if (!parts.includes(value)) return false;
    // This must come before the check of other formats, which would reject the row if it lists the
    // value there.
    if (hasOthers && row[OTHER_FORMAT_ITEM]) return true;
    const others = String(row['otherFormats'] ?? '').split('|');
    if (row['otherFormats'] && others.includes(value)) return false;
    // If the test is exclusive, a row with "CAP|BOOST" fails a request for "BOOST", unless the row
    // lists CAP among its other formats.
    return !exclusive || parts.every(part => values.includes(part) || others.includes(part));
  }

  return row => {
    const actual = row[field];
    // Only undefined counts as missing. A null is compared as the text "null".
    if (actual === undefined) return !strict;
    if (typeof actual === 'number') return passesNumber(actual);
    const parts = String(actual).split('|');
    return values.some(value => matches(row, actual, parts, value));
  };
}

/** Parses the request once for all rows. Only a `strict` test rejects rows that don't have a field. */
export function compileRequest(request: Readonly<RequestMap> | undefined, strict: boolean): RowTest {
  if (!request) return () => true;
  // Without a search this is empty, and every name contains an empty text, so pinned rows then
  // pass.
  const search = request[F.LOCAL_NAME_REGEX]?.toLowerCase() ?? '';
  const entries = Object.entries(request).flatMap(([name, text]) =>
    SPECIAL.includes(name) ? [] : entryTest(name, text, strict),
  );
  return row => {
    const named = (name: string) => listMatches(row[name], request[name]);
    // Hard pins and protected rows skip the exclusions and all other conditions, but must still
    // match the search. This check therefore comes first.
    if (row['pinType'] === CAPinType.HARD || NEVER_HIDE.some(named))
      return readable(row['name']).includes(search);
    return !EXCLUSIONS.some(named) && entries.every(passes => passes(row));
  };
}
