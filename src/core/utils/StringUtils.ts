import { toJson } from './toJson';

export interface StringIdParameters {
  /** Text at the start. */
  prefix?: string;
  /** Number of digits of the index part. 0 means no index part. */
  indexDigits?: number;
  /** Number in the index part. If missing, a global counter gives the next one. */
  index?: number;
  /** Adds a date part. */
  dateMark?: boolean;
  /** Number of characters of the random part. 0 means no random part. */
  randomDigits?: number;
  /** Radix of the date and random parts, 16 by default. */
  notation?: number;
  /** Leaves out the "I" of the index part and the "D" of the date part. */
  removePartPrefixes?: boolean;
  /** Joins the parts without "-". */
  removeDelimiter?: boolean;
}

type Comparison = (difference: number) => boolean;

const isLess: Comparison = difference => difference < 0;
const isMore: Comparison = difference => difference > 0;
const isAtLeast: Comparison = difference => difference >= 0;
const isAtMost: Comparison = difference => difference <= 0;

const COMPARISONS = new Map<string, Comparison>([
  ['==', difference => difference === 0],
  ['!=', difference => difference !== 0],
  ['<', isLess],
  ['l', isLess],
  ['less', isLess],
  ['>', isMore],
  ['m', isMore],
  ['more', isMore],
  ['>=', isAtLeast],
  ['m=', isAtLeast],
  ['more=', isAtLeast],
  ['<=', isAtMost],
  ['l=', isAtMost],
  ['less=', isAtMost],
]);

const BLOCK_WIDTH = 80;

let nextIndex = 1;

/** Text functions that many folders share. */
export class StringUtils {
  static lowerFirst(text: string): string {
    return text.charAt(0).toLowerCase() + text.slice(1);
  }

  static upperFirst(text: string): string {
    return text.charAt(0).toUpperCase() + text.slice(1);
  }

  static uppercaseFist(text: string | null | undefined): string {
    return text ? StringUtils.upperFirst(text) : '';
  }

  /**
   * Returns the name of an object for styles, layouts and the log: its class name up to the first underscore.
   */
  static extractClassName(object: unknown): string {
    if (object == null) return '';
    return cutClassName((object as object).constructor?.name ?? '');
  }

  static extractError(failure: unknown): string {
    if (typeof ErrorEvent !== 'undefined' && failure instanceof ErrorEvent) {
      return failure.message || String(failure);
    }
    if (typeof Event !== 'undefined' && failure instanceof Event) {
      const message = (failure as { message?: unknown }).message;
      return `type:${failure.type}, phase:${failure.eventPhase}, message:${String(message)}`;
    }
    if (failure instanceof Error) return failure.message + (failure.stack ? `\n${failure.stack}` : '');
    return String(failure);
  }

  /**
   * Compares two values for a condition of a configuration: as numbers if both are numbers, otherwise as
   * texts.
   */
  static compare(first: unknown, operator: string, second: unknown): boolean {
    if (readsAsNumber(first) && readsAsNumber(second)) {
      const [a, b] = [Number(first), Number(second)];
      return COMPARISONS.get(operator)?.(a === b ? 0 : a - b) ?? false;
    }
    const equal = writtenText(first) === writtenText(second);
    return operator === '==' ? equal : operator === '!=' && !equal;
  }

  static isEmpty(value: unknown): value is '' | null | undefined {
    return value == null || value === '';
  }

  /** Removes comments that start and end on the same line. */
  static cutHtmlComments(text: string | null | undefined): string {
    // Match each line only up to its last "-->". Otherwise every unclosed comment would search the whole
    // text.
    return text ? text.replace(/^.*-->/gm, closed => closed.replace(/<!--.*?-->/g, '')) : '';
  }

  static replaceHtmlBrTag(text: string | null | undefined): string {
    return text ? text.replaceAll('<br>', '\n') : '';
  }

  static generateStringId(parameters: Readonly<StringIdParameters>): string {
    const { prefix, indexDigits = 0, randomDigits = 0, notation = 16, removePartPrefixes } = parameters;
    const parts: string[] = [];
    if (prefix) parts.push(prefix);
    if (indexDigits > 0) {
      const { index } = parameters;
      const number = typeof index === 'number' && !Number.isNaN(index) ? index : nextIndex++;
      const digits = String(number).padStart(indexDigits, '0').slice(-indexDigits);
      parts.push((removePartPrefixes ? '' : 'I') + digits);
    }
    if (parameters.dateMark) parts.push((removePartPrefixes ? '' : 'D') + Date.now().toString(notation));
    if (randomDigits > 0) {
      let random = '';
      while (random.length < randomDigits) random += Math.floor(Math.random() * notation).toString(notation);
      parts.push(random);
    }
    return parts.join(parameters.removeDelimiter ? '' : '-');
  }

  static generateUniqId(): string {
    return StringUtils.generateStringId({ indexDigits: 4, dateMark: true });
  }

  static generateSpaces(text: string, length: number, atEnd = false): string {
    return atEnd ? text.padEnd(length) : text.padStart(length);
  }

  static duplicateSymbols(text: string, count: number): string {
    return count > 0 ? text.repeat(count) : '';
  }

  static colorToHex(color: number): string {
    return `#${color.toString(16).padStart(6, '0')}`;
  }

  /** Returns the position of the given occurrence, or -1. Occurrences may overlap. */
  static indexOfCount(text: string, part: string, count: number): number {
    let position = text.indexOf(part);
    for (let found = 1; found < count && position >= 0; found++) position = text.indexOf(part, position + 1);
    return position;
  }

  static objectToPrettyString(value: unknown, indent = ''): string {
    if (!isRecord(value)) return typeof value === 'string' ? `"${value}"` : String(value);
    const list = Array.isArray(value);
    const inner = `${indent}  `;
    const entries = Object.entries(value).map(([key, item]) => ({
      key,
      complex: isRecord(item),
      text: StringUtils.objectToPrettyString(item, inner),
    }));
    if (!list) {
      entries.sort((a, b) => {
        if (a.complex !== b.complex) return a.complex ? 1 : -1;
        if (a.complex) return a.text.length - b.text.length;
        return a.key < b.key ? -1 : 1;
      });
    }
    const texts = entries.map(({ key, text }) => (list ? text : `${key}: ${text}`));
    const [open, close] = list ? '[]' : '{}';
    if (!entries.some(entry => entry.complex)) return `${open} ${texts.join(', ')} ${close}`;
    return `${open}\n${texts.map(text => inner + text).join(',\n')}\n${indent}${close}`;
  }

  /**
   * Returns one line "key=value" for each field. Leaves out empty fields and keys that contain an excluded
   * text.
   */
  static objectToInfoBlock(
    record: object | null | undefined,
    indent = '',
    header = '',
    excluded: readonly string[] = [],
  ): string {
    let result = header ? `${header}: ` : '';
    if (!record) return `${result}Empty!`;
    for (const [key, value] of Object.entries(record)) {
      if (excluded.some(text => key.includes(text))) continue;
      if (!value || (Array.isArray(value) && !value.length)) continue;
      if (result) result += '\n';
      result += `${indent}${key}=${typeof value === 'object' ? toJson(value) : String(value)}`;
    }
    return result;
  }

  static blockComments(title: string, data: unknown, excluded: readonly string[] = []): string {
    const head = `=== [ ${title} ] `.padEnd(BLOCK_WIDTH, '=');
    const body = isRecord(data) ? StringUtils.objectToInfoBlock(data, '', '', excluded) : String(data);
    return `\n${head}\n${body}\n${'='.repeat(BLOCK_WIDTH)}\n`;
  }

  static highlightComments(text: string): string {
    return `#####   ${text}   #####`;
  }

  static evolvedComments(text: string): string {
    const line = '/'.repeat(text.length + 10);
    return `\n${line}\n//// ${text} ////\n${line}\n`;
  }

  /**
   * Shortens the XML text of a large element with one of these names: cuts it after its fifth closed child.
   */
  static simplifyLargeXML(text: string, names: readonly string[]): string {
    const name = names.find(name => text.startsWith(`<${name}`));
    const end = name ? StringUtils.indexOfCount(text, '/>', 5) : -1;
    return end < 0 ? text : `${text.slice(0, end + 2)}\n\t...\n</${name}>`;
  }
}

export function cutClassName(name: string): string {
  const end = name.indexOf('_');
  return end < 0 ? name : name.slice(0, end);
}

function readsAsNumber(value: unknown): boolean {
  if (typeof value === 'string') return value.trim() !== '' && !Number.isNaN(Number(value));
  return (typeof value === 'number' && !Number.isNaN(value)) || typeof value === 'boolean';
}

function writtenText(value: unknown): string {
  const text = String(value ?? '');
  return text === 'null' || text === 'undefined' ? '' : text;
}

function isRecord(value: unknown): value is object {
  return typeof value === 'object' && value !== null && !(value instanceof Date);
}
