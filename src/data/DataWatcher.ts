import { EventsController } from '../core/events/EventsController';
import { Interfaces } from '../core/events/Interfaces';
import { SimpleCall } from '../core/events/SimpleCall';
import { QVLog } from '../core/log/QVLog';
import { QVTicker } from '../core/time/QVTicker';
import { ObjectUtils } from '../core/utils/ObjectUtils';
import { ConditionCalculator } from './ConditionCalculator';
import { DataServiceSeparator } from './dataRoots';
import { readData } from './dataTree';
import type { WatcherIndex } from './WatcherIndex';

export const DataWatchType = {
  /** Compares the content of values, and returns copies. */
  FULL: 'full',
  /** Every write to the path counts as a change. */
  WATCH: 'watch',
  /** Returns the value in the form that conditions use. */
  CONDITION: 'condition',
} as const;
export type DataWatchType = (typeof DataWatchType)[keyof typeof DataWatchType];

/** Only objects of these classes are plain data that can be copied. */
const LEGAL_OBJECTS = ['Array', 'Object', 'Date'];
const MAX_DEPTH = 3;

/** Watches one path of the data tree for one owner. Raises "change" when its value changes. */
export class DataWatcher extends EventsController {
  static readonly LEGAL_OBJECTS: readonly string[] = LEGAL_OBJECTS;

  identifier = '';
  source = '';
  type: DataWatchType = DataWatchType.FULL;
  instantly = true;

  private _root = '';
  private _key = '';
  private _path = '';
  private _paths: readonly string[] = [];
  private _activeData: unknown;
  private _releaseData: unknown;
  private _invalidate = false;
  /** Set when the first object arrives, and then never changed. */
  private _isComplexData: boolean | undefined;
  private _isFatalData = false;
  private _index: WatcherIndex<DataWatcher> | undefined;

  /**
   * True if a value must be kept by reference, because it raises its own events or is more than plain data.
   */
  static checkComplexData(value: unknown, depth = 0): boolean {
    if (typeof value !== 'object' || value === null) return false;
    if (Interfaces.check(value, 'IEventCaller')) return true;
    const prototype = Object.getPrototypeOf(value) as object | null;
    if (prototype && !LEGAL_OBJECTS.includes(prototype.constructor?.name)) return true;
    if (depth >= MAX_DEPTH) return false;
    for (const key in value) {
      if (DataWatcher.checkComplexData((value as Record<string, unknown>)[key], depth + 1)) return true;
    }
    return false;
  }

  get root(): string {
    return this._root;
  }

  set root(value: string) {
    if (value === this._root) return;
    this._root = value;
    this.forgetPath();
  }

  get key(): string {
    return this._key;
  }

  set key(value: string) {
    if (value === this._key) return;
    this._key = value;
    this.forgetPath();
  }

  /** Full path, starting with the root. */
  get path(): string {
    if (!this._path) {
      this._path = this._root ? this._root + DataServiceSeparator + this._key : this._key;
      this._paths = this._path.split(DataServiceSeparator);
    }
    return this._path;
  }

  get paths(): readonly string[] {
    return this.path ? this._paths : [];
  }

  /**
   * Adds the watcher to an index, which finds it when its path changes. Without an index, removes it from the
   * old one.
   */
  register(index: WatcherIndex<DataWatcher> | undefined): void {
    this._index?.remove(this);
    this._index = index;
    index?.add(this);
  }

  /** Checks if the value changed. Returns true if the watcher must be released now. */
  validate(path?: string): boolean {
    if (this._invalidate) {
      // A listener of the same change has written again, so deliver the latest value.
      if (path !== undefined && this.concerns(path)) this._releaseData = this.readValue();
      return true;
    }
    if (path !== undefined && !this.concerns(path)) return false;
    const value = this.readValue();
    if (!this.isChanged(value, path !== undefined)) return false;
    this._releaseData = value;
    this._invalidate = true;
    this._index?.wait(this, true);
    if (!this.instantly) QVTicker.instance.addEvent(SimpleCall.FRAME, this.eventListenerFrame, this);
    return this.instantly;
  }

  /** Returns the current value. Delivers a waiting change first, with a "change" event unless `silent`. */
  release(silent = false): any {
    if (!this._invalidate) return this._activeData;
    this.stopWaiting();
    const value = this._releaseData;
    this._releaseData = undefined;
    this._activeData = this.type === DataWatchType.WATCH ? value : this.copy(value);
    if (!silent) this.callEvent(SimpleCall.CHANGE, this);
    return this._activeData;
  }

  isWaitingToRelease(): boolean {
    return this._invalidate;
  }

  clear(): void {
    this.stopWaiting();
    this.removeEvents();
    this.type = DataWatchType.FULL;
    this.instantly = true;
    this._root = this._key = this._path = '';
    this._paths = [];
    this._activeData = this._releaseData = undefined;
    this._isComplexData = undefined;
    this._isFatalData = false;
  }

  override destructor(): void {
    this.register(undefined);
    super.destructor();
    this.clear();
  }

  private forgetPath(): void {
    this._path = '';
    this._index?.move(this);
  }

  /**
   * True for the watcher's own path and for all paths above or below it, because they change its value, too.
   */
  private concerns(path: string): boolean {
    const own = this.path;
    if (own.length === path.length) return own === path;
    const [short, long] = own.length < path.length ? [own, path] : [path, own];
    return long[short.length] === DataServiceSeparator && long.startsWith(short);
  }

  private readValue(): unknown {
    const value = readData(this.path, this._paths);
    if (this.type === DataWatchType.CONDITION) return ConditionCalculator.castToSimpleData(value);
    if (this.type === DataWatchType.FULL && typeof value === 'object' && value !== null) {
      this._isComplexData ??= DataWatcher.checkComplexData(value);
    }
    return value;
  }

  private isChanged(value: unknown, touched: boolean): boolean {
    if (this.type === DataWatchType.WATCH && touched) return true;
    if (this.type !== DataWatchType.FULL) return !isSame(this._activeData, value);
    if (this._isComplexData || this._isFatalData) return touched || value !== this._activeData;
    return !ObjectUtils.isEqual(this._activeData, value, true);
  }

  private copy(value: unknown): unknown {
    if (typeof value !== 'object' || value === null) return value;
    if (this._isComplexData || this._isFatalData) return value;
    try {
      return typeof structuredClone === 'function'
        ? structuredClone(value)
        : ObjectUtils.deepCloneObject(value);
    } catch (error) {
      QVLog.error(`[data] Fatal data at path '${this.source}'\n${String(error)}`, this);
      this._isFatalData = true;
      return value;
    }
  }

  private stopWaiting(): void {
    if (!this._invalidate) return;
    this._invalidate = false;
    this._index?.wait(this, false);
    if (!this.instantly) QVTicker.instance.removeEvent(SimpleCall.FRAME, this.eventListenerFrame, this);
  }

  private eventListenerFrame(): void {
    this.release();
  }
}

/** Compares objects by identity and simple values loosely. */
function isSame(a: unknown, b: unknown): boolean {
  const objects = (typeof a === 'object' && a !== null) || (typeof b === 'object' && b !== null);
  // oxlint-disable-next-line eqeqeq
  return objects ? a === b : a == b;
}
