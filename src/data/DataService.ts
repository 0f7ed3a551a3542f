/*
 * Keeps values in a tree of dotted paths and tells watchers about changes. A path with a marker is
 * first resolved to a static path, then a write is compared with the stored value, stored, and
 * announced through `changed`. Values that raise their own events are tracked separately: one
 * listener per value translates an event into changes of all paths where the value is stored. The
 * state lives in the module and is shared by all callers. Some global paths belong to a binding,
 * which then takes the write instead of this tree.
 */
import { AppInfo } from '../core/environment/AppInfo';
import { Interfaces } from '../core/events/Interfaces';
import { SimpleCall } from '../core/events/SimpleCall';
import type { IComplexData } from '../core/lists/IComplexData';
import { QVLog } from '../core/log/QVLog';
import { Delay } from '../core/time/Delay';
import { ObjectUtils } from '../core/utils/ObjectUtils';
import {
  DataRootGlobal,
  DataRootPermission,
  DataServiceRootIdentifiers,
  DataServiceSeparator,
  DataServiceVar,
  RootIdentifiers,
} from './dataRoots';
import { foreignBinding, globalData, isGlobal, putData, readData, removeData } from './dataTree';
import { DataWatcher, DataWatchType } from './DataWatcher';
import { FormattingAbbreviations } from './FormattingAbbreviations';
import type { GlobalDataBinding } from './GlobalDataBinding';
import { WatcherIndex } from './WatcherIndex';

/** Root paths by root identifier. */
export type DataRoots = Readonly<Record<string, string>> | ReadonlyMap<string, string>;

export interface ParsedDataPath {
  /** Static path: root and key. */
  readonly path: string;
  /** Path with its marker. Owners find their watchers by it. */
  readonly source: string;
  /**
   * The path without its root and marker.
   */
  readonly key: string;
  readonly root?: string;
  readonly identifier?: string;
}

const SUPPORTED_TYPES = ['object', 'string', 'number', 'boolean'];
const MARKERS = DataServiceRootIdentifiers.map(identifier => identifier + DataServiceVar);
/**
 * These win over the roots of the owner. An empty root means that the key is already the whole
 * path.
 */
const FIXED_ROOTS: Readonly<Record<string, string>> = {
  [RootIdentifiers.LOCAL]: '',
  [RootIdentifiers.GLOBAL]: DataRootGlobal,
  [RootIdentifiers.PERMISSION]: DataRootPermission,
};

/** Paths that were written, in order of their first write. */
const keys = new Set<string>();
/** Values that raise their own "change" events, by path, and the paths of each value. */
const complex = new Map<string, IComplexData>();
const complexPaths = new Map<unknown, Set<string>>();
const watchers = new WatcherIndex<DataWatcher>();
/**
 * Cleared watchers wait here for the next `watchData`.
 */
const spareWatchers: DataWatcher[] = [];
/**
 * More than one list can be in use, because a listener that writes starts another `changed` inside
 * the first.
 */
const spareLists: DataWatcher[][] = [];

/** Tree of values that networks write and views watch. A write notifies the watchers before it returns. */
export class DataService {
  /** Resolves a path with the roots of its owner. Returns undefined if it is not a data path. */
  static extractDataPath(path: string, identifier = '', roots?: DataRoots): ParsedDataPath | undefined {
    // A marker in the path beats the identifier that the caller passed.
    const marked = MARKERS.findIndex(marker => FormattingAbbreviations.hasAbbreviation(path, marker));
    if (marked >= 0) identifier = DataServiceRootIdentifiers[marked]!;
    else if (!identifier && roots) {
      // Owners can have roots with longer names: for "~input$text" the part before "$" is
      // "~input", which counts only if the roots contain it.
      const named = path.slice(0, Math.max(0, path.indexOf(DataServiceVar)));
      if (named && rootOf(roots, named) !== undefined) identifier = named;
    }
    let root: string | undefined;
    if (identifier) root = FIXED_ROOTS[identifier] ?? (roots && rootOf(roots, identifier));
    else {
      // A static path such as "global.cash" is split into its root and the key "cash", as if it
      // had been written with the marker.
      for (const [prefix, sign] of [
        [DataRootGlobal, RootIdentifiers.GLOBAL],
        [DataRootPermission, RootIdentifiers.PERMISSION],
      ] as const) {
        if (!path.startsWith(prefix + DataServiceSeparator)) continue;
        identifier = sign;
        root = prefix;
        path = path.slice(prefix.length + 1);
        break;
      }
    }
    let marker = identifier + DataServiceVar;
    let key = path;
    // "$cash" with the identifier "~" doesn't contain "~$", so only the "$" is cut. The marker
    // stays "~$", which gives the source "~$cash" and the root of "~".
    if (FormattingAbbreviations.hasAbbreviation(path, marker)) {
      key = FormattingAbbreviations.cutAbbreviation(path, marker);
    } else if (path.startsWith(DataServiceVar)) key = path.slice(1);
    else if (roots && !identifier) return undefined;
    else marker = DataServiceVar;
    // The caller must cut a negation before. It is only logged here and stays part of the key.
    if (key.startsWith('!')) QVLog.error(`[data] Deny was not removed from "${path}"`, DataService);
    return {
      path: root ? DataService.join(root, key) : key,
      source: marker + key,
      key,
      ...(root && { root }),
      ...(identifier && { identifier }),
    };
  }

  static extractStaticPath(path: string, identifier?: string, roots?: DataRoots): string {
    // Shortcut: the paths that networks write have no marker, so they are already static.
    if (!identifier && !roots && !path.includes(DataServiceVar)) return path;
    return DataService.extractDataPath(path, identifier, roots)?.path ?? path;
  }

  static getData(path: string): any {
    return readData(DataService.extractStaticPath(path));
  }

  static setData(path: string, value: unknown): void {
    // Null has the type "object", so it passes, while undefined and functions are refused.
    if (!SUPPORTED_TYPES.includes(typeof value)) {
      const reason = `to an unsupported type '${typeof value}'`;
      QVLog.error(`[data] Attempting to assign data to path='${path}' ${reason}`, DataService);
      return;
    }
    path = DataService.extractStaticPath(path);
    // A path of another binding leaves the local tree, the keys and the watchers untouched here.
    const binding = foreignBinding(path);
    if (binding) {
      binding.setData(path, value);
      return;
    }
    // `clearData` finds what to remove by these keys, so a path has to be recorded before its
    // value is stored.
    keys.add(path);
    if (Interfaces.check(value, 'IComplexData')) {
      if (complex.has(path) && AppInfo.debugLaunch) {
        QVLog.error(`[data] Complex data types do not need to be reassigned.. path='${path}'`, DataService);
      }
      // Must come before `keepComplex`, which overwrites the entry by which the old value and its
      // listener are found.
      dropComplex(path);
      keepComplex(path, value);
    } else if (complex.has(path)) dropComplex(path);
    else if (!isChanged(readData(path), value)) return;
    // Store first: the watchers read the tree when they are notified.
    putData(path, value);
    DataService.changed(path);
  }

  /** Removes a static path and everything below it, with an optional delay in milliseconds. */
  static clearData(path: string, delay = 0): void {
    if (!path) {
      QVLog.error('[data] Try to clear empty path...', DataService);
      return;
    }
    if (delay > 0) {
      // The paths are collected when the time is over, so values written during the delay are
      // removed too.
      Delay.wait(delay, () => DataService.clearData(path));
      return;
    }
    // The separator keeps "T7.cash" when "T" is cleared.
    const below = path + DataServiceSeparator;
    let cleared = false;
    // Works on a copy, because the loop deletes from the set. The last written paths go first.
    for (const key of [...keys].filter(key => key === path || key.startsWith(below)).toReversed()) {
      if (removeData(key) !== undefined) cleared = true;
      dropComplex(key);
      keys.delete(key);
    }
    // The path may be a mere container that was never written itself, such as "T" after a write to
    // "T.a".
    removeData(path);
    // Announced once, after everything is gone, so no watcher sees a half-cleared branch.
    if (cleared) DataService.changed(path);
  }

  /** Returns a watcher that already has the current value. */
  static watchData(
    path: string | ParsedDataPath,
    instantly = true,
    type: DataWatchType = DataWatchType.FULL,
  ): DataWatcher {
    // Without roots, `extractDataPath` always returns a result.
    const parsed = typeof path === 'string' ? DataService.extractDataPath(path)! : path;
    const watcher = spareWatchers.pop() ?? new DataWatcher();
    watcher.type = type;
    watcher.key = parsed.key;
    watcher.root = parsed.root ?? '';
    watcher.identifier = parsed.identifier ?? '';
    watcher.source = parsed.source;
    // The first value must be there at once, even for a watcher that may wait later. The wish of
    // the caller is set after that, and the watcher is registered last.
    watcher.instantly = true;
    watcher.validate();
    watcher.release(true);
    watcher.instantly = instantly;
    watcher.register(watchers);
    return watcher;
  }

  static clearWatcher(watcher: DataWatcher): void {
    // A second call must do nothing. Otherwise the same watcher would be kept twice as a spare and
    // later be given to two owners.
    if (!watchers.has(watcher)) return;
    watcher.register(undefined);
    watcher.clear();
    // From here on the watcher can be handed out again, so its former owner must not use it any
    // more.
    spareWatchers.push(watcher);
  }

  /** Notifies the watchers of a static path. */
  static changed(path: string): void {
    const list = spareLists.pop() ?? [];
    watchers.find(path, list);
    let count = 0;
    // Every watcher is validated before the first listener runs. The ones with a change move to
    // the front of the same list, which works because `count` never passes the position being
    // read.
    for (const watcher of list) if (watcher.validate(path)) list[count++] = watcher;
    list.length = count;
    try {
      // Listeners run here and may write again. The inner call takes another list, so this one
      // stays intact.
      for (const watcher of list) watcher.release();
    } finally {
      // Runs even if a listener throws, so the list goes back empty and holds no watchers.
      list.length = 0;
      spareLists.push(list);
    }
    if (globalData.binding?.main && isGlobal(path)) globalData.binding.changed(path);
  }

  static join(...keys: readonly string[]): string {
    return keys.join(DataServiceSeparator);
  }

  static setGlobalDataBinding(binding: GlobalDataBinding | undefined): void {
    // The old binding must stop calling `changed` before it is replaced.
    globalData.binding?.unsubscribe(DataService.changed, DataService);
    globalData.binding = binding;
    // Changes flow one way: a main binding is told by `changed`, while any other one calls
    // `changed` itself.
    if (binding && !binding.main) binding.subscribe(DataService.changed, DataService);
  }

  static toString(): string {
    return '[- DataService -]';
  }
}

const rootOf = (roots: DataRoots, identifier: string): string | undefined => {
  if (roots instanceof Map) return roots.get(identifier) as string | undefined;
  // Looks at own keys only, so a name such as "constructor" isn't taken for a root.
  return Object.hasOwn(roots, identifier)
    ? (roots as Readonly<Record<string, string>>)[identifier]
    : undefined;
};

const kindOf = (value: unknown): string => {
  if (value == null) return 'none';
  if (typeof value !== 'object') return 'simple';
  return Array.isArray(value) ? 'list' : value instanceof Date ? 'date' : 'map';
};

/** Compares simple values loosely: a numeric text is equal to its number. */
function isChanged(current: unknown, value: unknown): boolean {
  const kind = kindOf(value);
  // An empty list and an empty map are therefore different, but null and undefined are the same
  // kind. Writing null to a path without a value changes nothing.
  if (kind !== kindOf(current)) return true;
  // oxlint-disable-next-line eqeqeq
  if (kind === 'simple') return current != value;
  // Lists, dates and maps are compared by content, so an equal copy isn't a change.
  return kind !== 'none' && !ObjectUtils.isEqual(current, value);
}

/**
 * Remembers the path of a value. The listener is added with the first path only, so an event isn't
 * handled twice if the value is stored in two places.
 */
function keepComplex(path: string, value: IComplexData): void {
  complex.set(path, value);
  const paths = complexPaths.get(value);
  if (paths) paths.add(path);
  else {
    complexPaths.set(value, new Set([path]));
    value.addEvent(SimpleCall.CHANGE, eventListenerComplex);
  }
}

function dropComplex(path: string): void {
  const value = complex.get(path);
  if (!value) return;
  complex.delete(path);
  const paths = complexPaths.get(value)!;
  paths.delete(path);
  // The value is still stored elsewhere, so its events are still needed.
  if (paths.size) return;
  complexPaths.delete(value);
  value.removeEvent(SimpleCall.CHANGE, eventListenerComplex);
}

/**
 * The data of the event says what changed inside the value: one key, several keys or, if missing, everything.
 */
function eventListenerComplex(_type: string, target: unknown, data: unknown): void {
  const paths = complexPaths.get(target);
  if (!paths) {
    const question = "Why couldn't I find the source path for the modified IComplexData object?";
    QVLog.error(`[data] ${question}`, DataService);
    return;
  }
  // Works on a copy, because a listener can store or clear the value and so change the set during
  // the loop.
  for (const path of Array.from(paths)) {
    if (data == null) DataService.changed(path);
    else if (typeof data !== 'object') DataService.changed(DataService.join(path, String(data)));
    else for (const key of data as Iterable<string>) DataService.changed(DataService.join(path, key));
  }
}
