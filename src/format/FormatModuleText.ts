import { QVLog } from '../core/log/QVLog';
import { StringUtils } from '../core/utils/StringUtils';
import { CoreFormatIds } from './CoreFormatIds';
import type { FormatModule } from './Formatter';
import { toNumber, toText } from './templateValue';

const HIDE_IF = 'hideIf';

/**
 * Maximum length that the separators of one join may add. Without a limit, nested joins could multiply the
 * length.
 */
const MAX_SEPARATORS = 10_000;

function join(items: readonly unknown[], separator: string): string {
  const room = Math.max(1, Math.floor(MAX_SEPARATORS / items.length));
  if (items.length > 1 && separator.length > room)
    QVLog.error('[format] A joined text grows too long', 'join');
  return items.map(item => (item == null ? '' : toText(item))).join(separator.slice(0, room));
}

/** Formats conditional, joined and shortened texts. */
export class FormatModuleText implements FormatModule {
  readonly ids = [
    CoreFormatIds.JOIN,
    CoreFormatIds.SHOW_IF,
    HIDE_IF,
    CoreFormatIds.ZERO_HIDE,
    CoreFormatIds.CHARS_LIMIT,
    CoreFormatIds.UPPER_FIRST,
  ];

  format(id: string, ...params: unknown[]): unknown {
    const [value, ...rest] = params;
    switch (id) {
      case CoreFormatIds.JOIN:
        return join(rest, value === undefined ? ',' : toText(value));
      // Both show the value while the conditions are true. Configurations depend on that.
      case CoreFormatIds.SHOW_IF:
      case HIDE_IF:
        return allHold(rest) ? value : '';
      case CoreFormatIds.ZERO_HIDE:
        return countsAsZero(rest[0]) ? (rest[1] ?? '') : value;
      case CoreFormatIds.CHARS_LIMIT:
        return limitChars(value, toNumber(rest[0]));
      case CoreFormatIds.UPPER_FIRST:
        return value == null || value === '' ? '' : StringUtils.upperFirst(toText(value));
    }
    return '';
  }
}

function allHold(conditions: readonly unknown[]): boolean {
  if (!conditions.length) return false;
  for (let i = 0; i < conditions.length; i += 3) {
    const [first, operator, second] = conditions.slice(i, i + 3);
    // A missing part is equal only to another missing part, not to an empty text.
    const missing = first === undefined || second === undefined;
    const holds = missing
      ? operator === (first === second ? '==' : '!=')
      : StringUtils.compare(first, toText(operator), second);
    if (!holds) return false;
  }
  return true;
}

/** True if a value counts as zero. A value with a leading "!" never does. */
function countsAsZero(value: unknown): boolean {
  const text = toText(value);
  if (text.startsWith('!')) return false;
  return !value || ['NaN', 'null', 'undefined'].includes(text) || toNumber(value) === 0;
}

function limitChars(value: unknown, limit: number): unknown {
  const text = toText(value ?? '');
  if (text.length <= limit) return value;
  return `${limit > 0 ? cutWhole(text, Math.trunc(limit)) : ''}...`;
}

/** Shortens a text without cutting a character that takes two code units. */
function cutWhole(text: string, length: number): string {
  const code = text.charCodeAt(length - 1);
  return text.slice(0, code >= 0xd800 && code <= 0xdbff ? length - 1 : length);
}
