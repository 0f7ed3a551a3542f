import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import { RootIdentifiers } from '../../data/dataRoots';
import { DataService, type ParsedDataPath } from '../../data/DataService';
import { DataWatchType, type DataWatcher } from '../../data/DataWatcher';

export type Constructor<T = object> = new (...args: any[]) => T;

/** Object with data roots. They replace the root identifiers in data paths. */
export interface IDataRoot {
  getDataRoot(identifier?: string): string;
  setDataRoot(value: string, identifier?: string): void;
  getDataRoots(): ReadonlyMap<string, string>;
  clearDataRoots(): void;
  applyDataRoots(target: IDataRoot | null | undefined): void;
}

declare module '../../core/events/Interfaces' {
  interface Markers {
    IDataRoot: IDataRoot;
  }
}

export interface WatchOptions {
  readonly instantly?: boolean;
  readonly type?: DataWatchType;
}

/** Mixin for data roots, and for watchers of the data tree that follow them. */
export function SimpleDataRootMixin<T extends Constructor>(Base: T) {
  class SimpleDataRootMixin extends Base implements IDataRoot {
    protected readonly _dataRoots = new Map<string, string>();
    /** By path. There is one watcher for each path. */
    protected _dataWatchers: Map<string, DataWatcher> | undefined;

    /** Removes all data roots. The watchers keep their current paths. */
    clearDataRoots(): void {
      this._dataRoots.clear();
    }

    /** Replaces all data roots of the target with those of this object. */
    applyDataRoots(target: IDataRoot | null | undefined): void {
      if (!target) return;
      target.clearDataRoots();
      for (const [identifier, value] of this._dataRoots) target.setDataRoot(value, identifier);
    }

    getDataRoot(identifier: string = RootIdentifiers.NETWORK): string {
      return this._dataRoots.get(identifier) ?? '';
    }

    /** Sets a data root and updates the watchers that use it. Reports those whose value has changed. */
    setDataRoot(value: string, identifier: string = RootIdentifiers.NETWORK): void {
      if (this._dataRoots.get(identifier) === value) return;
      this._dataRoots.set(identifier, value);
      this.passDataRoot(value, identifier);
      if (this._dataWatchers) {
        const changed: DataWatcher[] = [];
        for (const watcher of this._dataWatchers.values()) {
          if (watcher.identifier !== identifier) continue;
          watcher.root = value;
          if (watcher.validate()) changed.push(watcher);
        }
        for (const watcher of changed) watcher.release();
      }
      this.drawDataRoot(value, identifier);
    }

    drawDataRoot(_value: string, _identifier: string): void {}

    getDataRoots(): ReadonlyMap<string, string> {
      return this._dataRoots;
    }

    /** Returns the current value of a path, resolved with the data roots of this object. */
    getServiceData(path: string, identifier: string = RootIdentifiers.NETWORK): any {
      return DataService.getData(this.resolveDataPath(path, identifier)?.path ?? path);
    }

    /** Returns the value of a watched path. If `watch` is set, starts watching it. */
    getWatcherData(path: string, identifier = '', watch?: boolean | WatchOptions): any {
      const source = this.resolveDataPath(path, identifier)?.source;
      if (source === undefined) {
        const hint = `Check your identifier='${identifier}' for path='${path}'`;
        QVLog.error(`[data] Incorrect data path for your watcher. ${hint}`, this);
        return undefined;
      }
      let watcher = this._dataWatchers?.get(source);
      if (!watcher && watch) {
        const { instantly, type }: WatchOptions = watch === true ? {} : watch;
        watcher = this.startDataWatcher(path, identifier, instantly, type);
      } else if (!watcher) {
        const place = `path='${path}', identifier=${identifier}`;
        QVLog.error(`[data] Try to access empty data watcher ${place}`, this);
      }
      return watcher?.release(true);
    }

    /** Returns undefined if the path isn't a data path. */
    startDataWatcher(
      path: string,
      identifier = '',
      instantly = true,
      type: DataWatchType = DataWatchType.FULL,
    ): DataWatcher | undefined {
      const parsed = this.resolveDataPath(path, identifier);
      if (!parsed) return undefined;
      this._dataWatchers ??= new Map();
      let watcher = this._dataWatchers.get(parsed.source);
      if (!watcher) {
        watcher = DataService.watchData(parsed, instantly, type);
        watcher.addEvent(SimpleCall.CHANGE, this.evenListenerWatcher, this);
        this._dataWatchers.set(parsed.source, watcher);
      }
      return watcher;
    }

    stopDataWatcher(path: string, identifier = ''): void {
      const source = this.resolveDataPath(path, identifier)?.source;
      const watcher = source === undefined ? undefined : this._dataWatchers?.get(source);
      if (!watcher) return;
      this._dataWatchers!.delete(source!);
      DataService.clearWatcher(watcher);
    }

    clearDataWatchers(): void {
      const watchers = this._dataWatchers;
      this._dataWatchers = undefined;
      watchers?.forEach(DataService.clearWatcher);
    }

    evenListenerWatcher(_type: string, watcher: DataWatcher): void {
      this.eventWatcherData(watcher);
    }

    eventWatcherData(_watcher: DataWatcher): void {}

    /** Called before the watchers of this object get the new data root. */
    protected passDataRoot(_value: string, _identifier: string): void {}

    private resolveDataPath(path: string, identifier: string): ParsedDataPath | undefined {
      return DataService.extractDataPath(path, identifier, this._dataRoots);
    }
  }

  Interfaces.mark(SimpleDataRootMixin, 'IDataRoot');
  return SimpleDataRootMixin;
}
