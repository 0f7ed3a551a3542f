import { QVLog } from '../core/log/QVLog';
import { StringUtils } from '../core/utils/StringUtils';
import { CoreFormatIds } from './CoreFormatIds';
import type { FormatModule } from './Formatter';
import { toNumber, toText } from './templateValue';

const HIDE_IF = 'hideIf';

/** How much the separators of one join may add: joins that stand as each other's separator multiply. */
const MAX_SEPARATORS = 10_000;

function join(items: readonly unknown[], separator: string): string {
  const room = Math.max(1, Math.floor(MAX_SEPARATORS / items.length));
  if (items.length > 1 && separator.length > room)
    QVLog.error('[format] A joined text grows too long', 'join');
  return items.map(item => (item == null ? '' : toText(item))).join(separator.slice(0, room));
}

/** Conditional, joined and shortened texts. */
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
      // Configurations rely on both showing the value while the conditions hold.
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
    // A missing part equals only another missing one, not the empty text.
    const missing = first === undefined || second === undefined;
    const holds = missing
      ? operator === (first === second ? '==' : '!=')
      : StringUtils.compare(first, toText(operator), second);
    if (!holds) return false;
  }
  return true;
}

/** A value marked with a leading "!" never counts as zero. */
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

/** Cuts a text without leaving half of a character that takes two code units. */
function cutWhole(text: string, length: number): string {
  const code = text.charCodeAt(length - 1);
  return text.slice(0, code >= 0xd800 && code <= 0xdbff ? length - 1 : length);
}
