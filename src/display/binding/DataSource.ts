/*
 * Binds named properties to data paths and keeps their latest values. Setting the source drops the
 * old bindings, parses the new ones and reads each value. After that, eventWatcherData collects
 * the properties touched by a data change, reads them again and raises one event with their names.
 * Three maps with the property name as key hold the path as written, the link to the watcher, and
 * the value. Properties with the same path share one watcher.
 */
import { EventsController } from '../../core/events/EventsController';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import { StringUtils } from '../../core/utils/StringUtils';
import type { DataWatcher } from '../../data/DataWatcher';
import type { IStoreComponent } from './ComponentsPool';
import { keepPooled } from './keepPooled';
import { SimpleDataRootMixin } from './SimpleDataRootMixin';

/**
 * The source is the path without a leading "!", as it is needed to stop the watcher. The flag deny
 * stands for that "!".
 */
interface Link {
  readonly source: string;
  readonly watcher: DataWatcher;
  readonly deny: boolean;
}

/**
 * Properties that follow data paths. The source is a JSON object, which may have single quotes. Raises
 * "change" with the names of the changed properties. Pooled.
 */
export class DataSource extends SimpleDataRootMixin(EventsController) implements IStoreComponent {
  private _source = '';
  private readonly _schemes = new Map<string, string>();
  private readonly _links = new Map<string, Link>();
  private readonly _value = new Map<string, unknown>();

  get source(): string {
    return this._source;
  }

  set source(value: string) {
    if (value === this._source) return;
    this._source = value;
    // Removes the bindings but not the values. A property that is bound again is therefore known
    // to have had a value, see bindScheme.
    for (const name of Array.from(this._schemes.keys())) this.removeScheme(name);
    const changed = new Set<string>();
    for (const [name, path] of Object.entries(this.parseScheme(value))) {
      if (this.bindScheme(name, String(path))) changed.add(name);
    }
    if (changed.size) this.callEvent(SimpleCall.CHANGE, this, changed);
  }

  /** Current values by property name. */
  get value(): ReadonlyMap<string, unknown> {
    return this._value;
  }

  /** Data paths by property name. */
  get schemes(): ReadonlyMap<string, string> {
    return this._schemes;
  }

  /** Connects a property with a path and reads its value. Doesn't raise "change". */
  addScheme(name: string, path: string): void {
    this.removeScheme(name);
    this.bindScheme(name, path);
  }

  removeScheme(name: string, dropValue = false): void {
    const link = this._links.get(name);
    this._schemes.delete(name);
    this._links.delete(name);
    if (dropValue) this._value.delete(name);
    if (!link) return;
    // A watcher may serve several properties, for example "$$name" and "!$$name". It is stopped
    // only when the last of them is gone. The removed link has left the map above, so it doesn't
    // count here.
    for (const { watcher } of this._links.values()) if (watcher === link.watcher) return;
    this.stopDataWatcher(link.source);
  }

  store(): void {
    // Listeners go first, so the former owner hears nothing of the cleanup. The source is reset
    // through its field, because the setter would parse and bind again.
    this.removeEvents();
    this.clearDataWatchers();
    this.clearDataRoots();
    this._source = '';
    this._schemes.clear();
    this._links.clear();
    this._value.clear();
  }

  restore(): void {}

  override destructor(): void {
    keepPooled(this);
  }

  /** Also handles other waiting watchers, so that "change" is raised only once. */
  override eventWatcherData(watcher: DataWatcher): void {
    const changed = new Set<string>();
    // All names are collected before the first release, so the waiting state of each link is read
    // while the watchers are still untouched.
    for (const [name, link] of this._links) {
      if (link.watcher === watcher || link.watcher.isWaitingToRelease()) changed.add(name);
    }
    for (const name of changed) this.extractData(name);
    this.callEvent(SimpleCall.CHANGE, this, changed);
  }

  private parseScheme(text: string): object {
    if (!text) return {};
    try {
      // Every single quote becomes a double quote, so an apostrophe inside a name or path ends the
      // text early and makes the JSON malformed.
      return (JSON.parse(text.replaceAll("'", '"')) as object | null) ?? {};
    } catch (error) {
      QVLog.error(`[data] Malformed JSON = ${text}\n${StringUtils.extractError(error)}`, this);
      // Malformed text counts as an empty object. The old bindings are already removed at this
      // point, so no property is bound.
      return {};
    }
  }

  /** Connects a property with a path. Returns true if there is a value to set. */
  private bindScheme(name: string, path: string): boolean {
    const deny = path.startsWith('!');
    const source = deny ? path.slice(1) : path;
    const watcher = this.startDataWatcher(source);
    if (!watcher) {
      QVLog.error(`[data] Data scheme must start with '$', "${path}"`, this);
      return false;
    }
    this._schemes.set(name, path);
    this._links.set(name, { source, watcher, deny });
    // A plain path without data sets nothing, so the owner keeps its default. If the property had
    // a value before, the empty value is taken over to replace it. A negated path always has a
    // value: "!$$closed" without data gives true.
    if (!deny && watcher.release(true) == null && !this._value.has(name)) return false;
    this.extractData(name);
    return true;
  }

  private extractData(name: string): void {
    // The name must be linked. Both callers take care of this.
    const { watcher, deny } = this._links.get(name)!;
    const value: unknown = watcher.release(true);
    this._value.set(name, deny ? !value : value);
  }
}

Interfaces.mark(DataSource, 'IStoreComponent');
