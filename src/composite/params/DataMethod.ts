/*
 * Evaluates calls written as text, either once or again whenever their data changes. Both ways use
 * splitCall and resolve to turn the text into a function and its argument texts. The static
 * calculate reads the arguments from the data tree and returns the result directly. An instance
 * keeps watchers for its arguments, so drawValue can repeat the call and report a different
 * result. Instances come from ComponentsPool and are emptied by store for their next use.
 */
import { EventCaller } from '../../core/events/EventCaller';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import { DataService, type DataRoots } from '../../data/DataService';
import type { DataWatcher } from '../../data/DataWatcher';
import type { IStoreComponent } from '../../display/binding/ComponentsPool';
import { SimpleDataRootMixin } from '../../display/binding/SimpleDataRootMixin';
import { ConvertService } from './ConvertService';

const GLOBAL = '@';

type Callable = (...values: unknown[]) => unknown;

/**
 * Cuts at the first parenthesis and drops all others, so calls can't be nested. "double($$a)"
 * gives the name "double" and the argument "$$a". Empty parentheses give an empty list, not one
 * empty argument.
 */
function splitCall(source: string, separator: string): { name: string; params: string[] } {
  const open = Math.max(source.indexOf('('), 0);
  const text = source.slice(open).replace(/[()]/g, '');
  return { name: source.slice(0, open), params: text ? text.split(separator) : [] };
}

/** Returns the converter with this name, or the method of the context. */
function resolve(name: string, context: object | undefined): Callable | undefined {
  // A converter needs no context. An unknown one still gives a function here, because
  // ConvertService.convert logs the missing name itself and returns an empty text.
  if (name.startsWith(GLOBAL)) return (...values) => ConvertService.convert(name.slice(1), ...values);
  const method: unknown = context && Reflect.get(context, name);
  return typeof method === 'function' ? (...values) => method.apply(context, values) : undefined;
}

const missing = (name: string, context: unknown) =>
  `[data][method] ${String(context)} has no function '${name}'`;

/**
 * Function call in a text: "name(argument, …)". It calls a method of the context or, with the prefix "@", a
 * converter. The call is repeated when the data of an argument changes. Raises "change" if the result has
 * changed. Pooled.
 */
export class DataMethod extends SimpleDataRootMixin(EventCaller) implements IStoreComponent {
  static readonly GLOBAL = GLOBAL;

  private _source = '';
  private _property = '';
  private _context: object | undefined;
  private _value: unknown;
  /**
   * One entry per argument, in the order of the call. Without a watcher, the text is a constant.
   */
  private _data: { param: string; watcher: DataWatcher | undefined }[] = [];

  /** Calls a function once. `params` replaces an argument in double braces, or an empty list of arguments. */
  static calculate(source: string, context: object | undefined, roots: DataRoots, params?: unknown): unknown {
    const { name, params: texts } = splitCall(source, ',');
    const call = resolve(name, context);
    if (!call) throw new Error(missing(name, context));
    if (params && !texts.length) return call(params);
    const read = (text: string): unknown => {
      const parsed = DataService.extractDataPath(text, '', roots);
      if (parsed) return DataService.getData(parsed.path);
      return text.startsWith('{{') ? params : DataMethod.parseParam(text);
    };
    return call(...texts.map(text => read(text.trim())));
  }

  /**
   * Text in single quotes loses the quotes, and whatever is neither quoted nor a boolean becomes a
   * number: "2" gives 2, "a1" gives NaN.
   */
  static parseParam(param: string): boolean | string | number {
    if (param === 'true' || param === 'false') return param === 'true';
    return /^'.*'$/s.test(param) ? param.slice(1, -1) : Number(param);
  }

  override destructor(): void {
    QVLog.error('This component should not be destroyed, use ComponentsPool', this);
    this.store();
  }

  restore(): void {}

  /**
   * Also drops the context and the last result, so that a pooled object doesn't keep a component
   * in memory.
   */
  store(): void {
    this.clearDataRoots();
    this.removeEvents();
    this._source = this._property = '';
    this._context = this._value = undefined;
    this.clearData();
  }

  get source(): string {
    return this._source;
  }

  set source(value: string) {
    if (value === this._source) return;
    this._source = value;
    this.clearData();
    this.updateData();
    this.drawValue();
  }

  get context(): object | undefined {
    return this._context;
  }

  set context(value: object | undefined) {
    if (value === this._context) return;
    this._context = value;
    this.drawValue();
  }

  get value(): unknown {
    return this._value;
  }

  invalidate(): void {
    this.drawValue();
  }

  override eventWatcherData(): void {
    this.drawValue();
  }

  private updateData(): void {
    // Arguments must be separated by a comma and a space here. The texts aren't trimmed as they
    // are in calculate.
    const { name, params } = splitCall(this._source, ', ');
    this._property = name;
    this._data = params.map(param => ({ param, watcher: this.startDataWatcher(param) }));
  }

  private clearData(): void {
    this.clearDataWatchers();
    this._data = [];
  }

  private drawValue(): void {
    if (!this._source) return;
    const call = resolve(this._property, this._context);
    // Stays quiet without a context, since that may be set after the source. The last value is
    // kept.
    if (!call) {
      if (this._context) QVLog.error(missing(this._property, this._context), this);
      return;
    }
    const value = call(
      ...this._data.map(({ param, watcher }) =>
        watcher ? watcher.release(true) : DataMethod.parseParam(param),
      ),
    );
    // Object.is covers NaN, which is not equal to itself with ===. A call that gives NaN again
    // raises no event.
    if (value === this._value || Object.is(value, this._value)) return;
    // Stored before the event, so that listeners already read the new result from value.
    this._value = value;
    this.callEvent(SimpleCall.CHANGE, value);
  }
}

Interfaces.mark(DataMethod, 'IStoreComponent');
