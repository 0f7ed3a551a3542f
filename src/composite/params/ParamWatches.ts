/*
 * Keeps properties of elements in step with the params they refer to. A call of watch examines the
 * data of an element, turns references and templates into watches and files them under the names
 * of the params involved. When a param changes, applyAll looks up its watches, and apply computes,
 * converts and assigns each value. The values are read from the record given to the constructor,
 * which is not modified here. An element that is no longer used must be passed to unwatch, or it
 * stays referenced and goes on being updated.
 */
import { Interfaces } from '../../core/events/Interfaces';
import { QVLog } from '../../core/log/QVLog';
import { convertText } from '../../core/utils/convertText';
import { ObjectUtils } from '../../core/utils/ObjectUtils';
import { StringUtils } from '../../core/utils/StringUtils';
import { XPath } from '../../core/xml/XPath';
import { toText } from '../../format/templateValue';
import type { NestedParams } from './markers';
import { expand, isSingleVariable, variableNames } from './templates';
import { convertTyped } from './values';
import {
  CompositeLocalVar,
  CompositeSimpleTypes,
  CompositeSpecificVar,
  PLAIN,
  PRIORITY_TYPES,
  readBinding,
  typeIn,
  type ConstructionData,
} from './vocabulary';

/** Property of an element that follows params. */
interface Watch {
  readonly target: object;
  readonly param: string;
  /**
   * Determined once, in watch. If it is false, apply logs an error instead of assigning.
   */
  readonly hasProto: boolean;
  readonly type: string | undefined;
  /** A path in the params, or a template text. */
  readonly template: string;
  /**
   * True if the template is a path. The value is then passed on as it is and not built as text.
   */
  readonly direct: boolean;
  readonly escaped: boolean;
}

/**
 * "record.value" gives "record". A change of the param has to update the properties that use its
 * fields too.
 */
const firstSegment = (path: string) => path.split('.', 1)[0]!;

/**
 * Types declared by the target win over the general table. Undefined means that neither of them
 * knows the property.
 */
function typeOf(target: object, key: string): string | undefined {
  const own =
    Interfaces.cast(target, 'IComponent')?.params?.types ??
    Interfaces.cast(target, 'ICompositePrimitive')?.types;
  return typeIn(own, key) ?? typeIn(PRIORITY_TYPES, key);
}

/**
 * A property with only a getter has neither a setter nor a writable flag, so it doesn't count.
 */
function hasProperty(target: object, key: string): boolean {
  const descriptor = ObjectUtils.getPropertyDescriptor(target, key);
  return !!(descriptor?.set ?? descriptor?.writable);
}

/** Stores which element properties follow which params, and updates them. */
export class ParamWatches {
  /**
   * Keyed by param name. A template with two params is listed under both.
   */
  private readonly _watches = new Map<string, Watch[]>();
  private readonly _nested = new Set<{ readonly params: NestedParams | undefined }>();

  constructor(
    private readonly _values: Readonly<Record<string, unknown>>,
    private readonly _sender: unknown,
  ) {}

  /** The components among the targets. */
  get nested(): Iterable<{ readonly params: NestedParams | undefined }> {
    return this._nested;
  }

  watch(
    target: object,
    data: ConstructionData,
    assign: boolean,
    exclude: readonly string[],
    itemKey?: string,
  ): void {
    const nested = Interfaces.check(target, 'IComponent');
    for (const [param, value] of Object.entries(data)) {
      if (exclude.includes(param)) continue;
      const xml = Interfaces.check(value, '$INode');
      const type = typeOf(target, param) ?? (xml ? 'xml' : undefined);
      // XML is searched as text, so that variables inside it are found. The type then tells
      // convertTyped what the expanded text has to become.
      const text = xml ? XPath.toXMLString(value) : value;
      // Params marked as plain are taken literally, even if their text looks like a reference.
      const followed = typeof text === 'string' && !data[PLAIN]?.has(param) && this.read(text, itemKey);
      if (followed) {
        const { keys, ...source } = followed;
        // Texts for nested components aren't escaped. They weren't escaped when the component was created
        // either.
        const watch = {
          target,
          param,
          hasProto: hasProperty(target, param),
          type,
          escaped: xml || !nested,
          ...source,
        };
        // Stores a new array instead of extending the old one, so that a loop running in applyAll
        // isn't affected.
        for (const key of keys) this._watches.set(key, [...(this._watches.get(key) ?? []), watch]);
        if (nested) this._nested.add(target);
        // Without assign, the watch is only registered and the target keeps its value until the
        // next change.
        if (assign) this.apply(watch);
      } else if (assign && type) Reflect.set(target, param, convertTyped(type, value));
      else if (assign) ObjectUtils.applyPropertyToObject(target, param, value);
    }
  }

  unwatch(target: object): void {
    if (Interfaces.check(target, 'IComponent')) this._nested.delete(target);
    for (const [key, watches] of this._watches) {
      const rest = watches.filter(watch => watch.target !== target);
      if (rest.length) this._watches.set(key, rest);
      else this._watches.delete(key);
    }
  }

  clear(): void {
    this._watches.clear();
    this._nested.clear();
  }

  /** Updates all properties that follow a param. */
  applyAll(key: string): void {
    const watches = this._watches.get(key);
    if (watches) for (const watch of watches) this.apply(watch);
  }

  /** Returns the path that a text refers to: "$param.field", or "#field" for the item of a collection. */
  extractLocalKey(value: string, itemKey?: string): string | undefined {
    // With the item key "row", "#value" becomes "row.value". A binding such as "#s->$test.word"
    // starts with the same sign and must not be taken for a field.
    if (itemKey && value.startsWith(CompositeSpecificVar) && !readBinding(value))
      return `${itemKey}.${value.slice(1)}`;
    if (!value.startsWith(CompositeLocalVar)) return undefined;
    const path = value.slice(1);
    // If the first name is no param, the whole text counts as a plain value.
    return firstSegment(path) in this._values ? path : undefined;
  }

  extractLocalData(path: string): unknown {
    if (!path.includes('.')) return this._values[path];
    let value: unknown = this._values;
    // Stops at the first falsy value and returns it: "record.size.width" gives 0 if size is 0, and
    // undefined if record is missing.
    for (const segment of path.split('.')) if (value) value = (value as Record<string, unknown>)[segment];
    return value;
  }

  /** Returns the params that a text refers to, or undefined for a plain value. */
  private read(
    text: string,
    itemKey?: string,
  ): { template: string; direct: boolean; keys: Set<string> } | undefined {
    const names = variableNames(text);
    // "/{{nick}}" has to be expanded as a template. "{{nick}}" alone continues below as a path, so
    // its value keeps its type.
    if (names.length && !isSingleVariable(text)) {
      return { template: text, direct: false, keys: new Set(names.map(firstSegment)) };
    }
    const path = names[0] ?? this.extractLocalKey(text, itemKey);
    return path ? { template: path, direct: true, keys: new Set([firstSegment(path)]) } : undefined;
  }

  private apply({ target, param, hasProto, type, template, direct, escaped }: Watch): void {
    if (!hasProto) {
      const watch = { target: QVLog.convertTarget(target), param, type, template };
      QVLog.error(
        `[composite][data] Missed assign prototype${StringUtils.blockComments('watch', watch)}`,
        this._sender,
      );
      return;
    }
    let value = direct ? this.extractLocalData(template) : expand(template, this._values, escaped);
    try {
      // Without a declared type, the type of the property's current value decides whether a text
      // goes through convertText.
      if (type) value = convertTyped(type, value);
      else if (
        typeof value === 'string' &&
        CompositeSimpleTypes.includes(typeof Reflect.get(target, param))
      ) {
        value = convertText(value);
      }
    } catch (error) {
      const watch = `watch: p='${param}', k='${template}', t='${type}'`;
      const lines = [
        "[composite][data] Fail to convert data'",
        watch,
        toText(value),
        StringUtils.extractError(error),
      ];
      QVLog.error(lines.join('\n'), this._sender);
    }
    // Also reached after a failed conversion, then with the unconverted value. Errors thrown by a
    // setter aren't caught here and reach the caller.
    Reflect.set(target, param, value);
  }
}
