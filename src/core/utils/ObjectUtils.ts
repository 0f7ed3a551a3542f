import { colord, extend } from 'colord';
import namesPlugin from 'colord/plugins/names';
import { QVLog } from '../log/QVLog';
import { asNode, entryText, type INode } from '../xml/INode';
import { orderedChildren } from '../xml/nodeOrder';
import { readText } from '../xml/readText';
import { convertText } from './convertText';
import { isEqual } from './isEqual';
import { StringUtils } from './StringUtils';
import { toJson } from './toJson';

extend([namesPlugin]);

type Fields = Record<string, unknown>;

const BOXES = new Set<unknown>([Number, String, Boolean]);

/**
 * Compares, copies and merges dynamic values, sets declared properties from texts, and compares values for
 * sorting.
 */
export class ObjectUtils {
  /** True if a value has no keys. Numbers and booleans have none. */
  static isEmpty(value: unknown): boolean {
    return value == null || Object.keys(value as object).length === 0;
  }

  static readonly isEqual = isEqual;

  /** Returns the descriptor of a property from the target or from its nearest base that declares it. */
  static getPropertyDescriptor(target: object, name: string): PropertyDescriptor | undefined {
    for (let owner: object | null = target; owner; owner = Object.getPrototypeOf(owner) as object | null) {
      const descriptor = Object.getOwnPropertyDescriptor(owner, name);
      if (descriptor) return descriptor;
    }
    return undefined;
  }

  /** Returns the debug text of an object: `[Name: a="1" b: [ c="2"]]`. */
  static toStringer(
    className: string,
    properties?: object | null,
    hideEmpty = false,
    excluded: readonly string[] = [],
  ): string {
    const entries = (record: object): string => {
      let text = '';
      for (const [name, value] of Object.entries(record)) {
        if (excluded.includes(name) || (hideEmpty && StringUtils.isEmpty(value))) continue;
        const complex = typeof value === 'object' && value !== null;
        text += complex ? ` ${name}: [${entries(value as object)}]` : ` ${name}="${String(value)}"`;
      }
      return text;
    };
    return properties ? `[${className}:${entries(properties)}]` : `[${className}]`;
  }

  /** Sets a property if the target declares it. Texts that look like booleans or numbers are converted. */
  static applyPropertyToObject(target: object, name: string, value: unknown): void {
    if (name === '__proto__') return;
    const settable = ObjectUtils.getPropertyDescriptor(target, name)?.set || Object.hasOwn(target, name);
    if (settable) (target as Fields)[name] = typeof value === 'string' ? convertText(value) : value;
  }

  /** Sets the target's declared properties from the attributes of a node. */
  static applyAttributesToTarget(
    node: INode | null | undefined,
    target: object,
    excluded: readonly string[] = [],
  ): void {
    for (const [name, text] of Object.entries(node?.$ ?? {})) {
      if (!excluded.includes(name)) ObjectUtils.applyPropertyToObject(target, name, text);
    }
  }

  /**
   * Sets the target's declared properties from the child nodes: from their text, or from the node itself if
   * it has no text.
   */
  static applyChildrenToTarget(
    node: INode | null | undefined,
    target: object,
    excluded: readonly string[] = [],
  ): void {
    for (const { name, entry } of node ? orderedChildren(node) : []) {
      if (excluded.includes(name)) continue;
      ObjectUtils.applyPropertyToObject(target, name, readText(entryText(entry)) || asNode(entry, name));
    }
  }

  /** Copies the attributes as texts. With `check`, only to fields that the target already has. */
  static applyAttributesToObject(node: INode | null | undefined, target: object, check = true): void {
    for (const [name, text] of Object.entries(node?.$ ?? {})) {
      if (!check || Object.hasOwn(target, name)) (target as Fields)[name] = text;
    }
  }

  /**
   * Returns the source with the members of the override added or replaced. Makes a copy unless `newInstance`
   * is false.
   */
  static mergeObjects(
    source: object | null | undefined,
    override: object | null | undefined,
    newInstance = true,
    excluded: readonly string[] = [],
  ): any {
    if (!source && !override) return undefined;
    const result = ((newInstance ? ObjectUtils.deepCloneObject(source) : source) ?? {}) as Fields;
    for (const [name, value] of Object.entries(override ?? {})) {
      if (!excluded.includes(name)) result[name] = value;
    }
    return result;
  }

  static cloneObject<T extends object>(record: T): T {
    return { ...record };
  }

  /** Returns a deep copy with plain records and lists. Handles cycles. Dates lose their milliseconds. */
  static deepCloneObject<T>(value: T, inherited = true): T {
    const path: object[] = [];
    const copies: unknown[] = [];
    const copy = (source: unknown): unknown => {
      if (typeof source !== 'object' || source === null) return source;
      if (source instanceof Date) return new Date(source.toString());
      const known = path.indexOf(source);
      if (known >= 0) return copies[known];
      const result: any = Array.isArray(source) ? [] : {};
      path.push(source);
      copies.push(result);
      for (const key in source) {
        if (inherited || Object.hasOwn(source, key)) result[key] = copy((source as Fields)[key]);
      }
      path.pop();
      copies.pop();
      return result;
    };
    try {
      return copy(value) as T;
    } catch (error) {
      QVLog.warn(`Error with cloneObject ${toJson(value)} ||| ${String(error)}`, ObjectUtils);
      return undefined as T;
    }
  }

  /** Returns a deep copy of a tree without cycles. Keeps exact dates and copies page nodes. */
  static trueDeepCloneObject<T>(value: T): T {
    const source: any = value;
    if (!source || typeof source !== 'object') return value;
    if (BOXES.has(source.constructor)) return source.valueOf();
    if (Array.isArray(source)) return source.map(item => ObjectUtils.trueDeepCloneObject(item)) as T;
    if (typeof source.cloneNode === 'function') return source.cloneNode(true);
    if (source instanceof Date) return new Date(source.getTime()) as T;
    const result: Fields = {};
    for (const key in source) result[key] = ObjectUtils.trueDeepCloneObject(source[key]);
    return result as T;
  }

  /** Replaces all members of the target with deep copies of the source's members. */
  static deepCopyObject(source: object, target: object): void {
    for (const key of Object.keys(target)) delete (target as Fields)[key];
    for (const [key, value] of Object.entries(source)) {
      (target as Fields)[key] = ObjectUtils.deepCloneObject(value);
    }
  }

  /** Returns the greatest common divisor. */
  static NOD(a: number, b: number): number {
    a = Math.abs(a);
    b = Math.abs(b);
    while (b) [a, b] = [b, a % b];
    return a;
  }

  /** Returns a colour as a 24-bit number. 0 if the text is not a colour, `NaN` if it is transparent. */
  static color(value: unknown): number {
    const number = Number(value);
    if (!Number.isNaN(number)) return number;
    const color = colord(String(value));
    if (!color.isValid()) return 0;
    const { r, g, b, a } = color.toRgb();
    return a < 1 ? NaN : (r << 16) | (g << 8) | b;
  }

  static stringCompare(
    a: string | null | undefined,
    b: string | null | undefined,
    caseInsensitive = false,
  ): number {
    if (a == null || b == null) return Number(a == null) - Number(b == null);
    return Math.sign(
      caseInsensitive ? a.toLocaleLowerCase().localeCompare(b.toLocaleLowerCase()) : a.localeCompare(b),
    );
  }

  static numericCompare(a: number, b: number): number {
    if (Number.isNaN(a) || Number.isNaN(b)) return Number(Number.isNaN(a)) - Number(Number.isNaN(b));
    return Number(a > b) - Number(a < b);
  }

  static dateCompare(a: Date | null | undefined, b: Date | null | undefined): number {
    if (a == null || b == null) return Number(a == null) - Number(b == null);
    return ObjectUtils.numericCompare(a.getTime(), b.getTime());
  }
}
