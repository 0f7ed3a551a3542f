import { AppInfo } from '../environment/AppInfo';
import { EventCaller } from '../events/EventCaller';
import { SimpleCall } from '../events/SimpleCall';
import { UpdateTimer } from '../time/UpdateTimer';
import { EVENT_LOCAL_CONFIG, LocalConfigEvent } from './LocalConfigEvent';
import { PageStorage } from './PageStorage';

const SAVE_DELAY_MS = 50;
const VERSION = 'version';

let instance: LocalConfig | undefined;

/**
 * Store of the player's settings records. They are in the page's storage, under one prefix, and all windows
 * of the client share them. Changes are written in one batch, shortly after the last one. Then all windows
 * are notified.
 */
export class LocalConfig extends EventCaller {
  /** Records that are kept when a new version clears the others. */
  static readonly KEEP_ON_VERSION_CHANGE: readonly string[] = [
    'session/@nick',
    'session/@rememberMe',
    'session/logoutOwed',
    'client/@locale',
    'client/@autoLogin',
    'client/@versions',
  ];

  /** Prefix of the records: site and build. */
  storageId = '';

  private readonly _storage = new PageStorage();
  private readonly _sets = new Map<string, string>();
  private _deletions: string[] = [];
  /** Names of records that other windows have changed. */
  private _announced: string[] = [];
  private _announcing = false;
  private readonly _timer = new UpdateTimer(SAVE_DELAY_MS, 1, this.save, this);

  static get instance(): LocalConfig {
    return (instance ??= new LocalConfig());
  }

  constructor() {
    super();
    this.listenToWindows();
  }

  /** Does nothing: this object lives as long as the client. */
  override destructor(): void {}

  get version(): string | null {
    return this.stored(VERSION);
  }

  /** Setting a new version deletes all records except `KEEP_ON_VERSION_CHANGE`. */
  set version(value: string) {
    if (value === this.version) return;
    const kept = LocalConfig.KEEP_ON_VERSION_CHANGE.filter(name => this.hasRecord(name)).map(
      name => [name, this.getRecord(name)] as const,
    );
    this.removeRecords('');
    this.setRecord(VERSION, value);
    for (const [name, text] of kept) this.setRecord(name, text);
    this.save();
  }

  hasRecord(name: string): boolean {
    return this.find(name) !== null;
  }

  getRecord(name: string): string | undefined;
  getRecord<D>(name: string, defaultValue: D): string | D;
  getRecord(name: string, defaultValue?: unknown): unknown {
    return this.find(name) ?? defaultValue;
  }

  setRecord(name: string, value: string | number | boolean | null | undefined): void {
    if (typeof value === 'object' && value !== null) throw new Error("You can't store object");
    if (value == null) {
      this.removeRecord(name);
      return;
    }
    this._sets.set(name, String(value));
    this._deletions = this._deletions.filter(other => other !== name);
    this._timer.reset();
  }

  removeRecord(name: string): void {
    this._deletions.push(name);
    this._sets.delete(name);
    this._timer.reset();
  }

  /** Returns the records whose names start with a text. */
  getRecords(start: string): Record<string, string> {
    const records: Record<string, string> = {};
    for (const key of this._storage.keys()) {
      if (!key.startsWith(this.storageId + start)) continue;
      const name = key.slice(this.storageId.length);
      if (!this._deletions.includes(name)) records[name] = this.stored(name)!;
    }
    for (const [name, text] of this._sets) if (name.startsWith(start)) records[name] = text;
    return records;
  }

  /**
   * Deletes stored records immediately and without an event. Returns true if there were any.
   * Pending changes stay, because a version change needs them. To remove those too, call `save` first.
   */
  removeRecords(start: string, exceptions: readonly string[] = [], anywhere = false): boolean {
    const text = this.storageId + start;
    const keys = this._storage
      .keys()
      .filter(key => (anywhere ? key.includes(text) : key.startsWith(text)))
      .filter(key => !exceptions.includes(key.slice(this.storageId.length)));
    for (const key of keys) this._storage.removeItem(key);
    return keys.length > 0;
  }

  /** Writes the pending changes now. */
  save(): void {
    this._timer.stop();
    const changes = new Set(this._announced);
    this._announced = [];
    for (const name of this._deletions.splice(0)) {
      this._storage.removeItem(this.storageId + name);
      changes.add(name);
    }
    for (const [name, text] of this._sets) {
      this._sets.delete(name);
      if (text === this.stored(name)) continue;
      this._storage.setItem(this.storageId + name, text);
      changes.add(name);
    }
    if (!changes.size) return;
    const names = [...changes];
    this.callEvent(SimpleCall.REFRESH, names);
    this.announce(names);
  }

  /** Returns every record of the page's storage, one on each line, without secrets. */
  toRecordsString(): string {
    return this._storage
      .keys()
      .filter(key => !/^(?:rates|wallet)|deviceToken$/.test(key))
      .map(key => `${key}=${this._storage.getItem(key)}`)
      .toSorted()
      .join('\n');
  }

  /** Returns the pending value, otherwise the stored one. */
  private find(name: string): string | null {
    return this._sets.get(name) ?? (this._deletions.includes(name) ? null : this.stored(name));
  }

  private stored(name: string): string | null {
    return this._storage.getItem(this.storageId + name);
  }

  private listenToWindows(): void {
    const { main } = AppInfo;
    const self = globalThis as unknown as Window;
    if (main === self) {
      self.addEventListener?.('storage', event => this.eventListenerStorage(event));
      return;
    }
    const listener = (event: Event) => this.eventListenerConfig(event as LocalConfigEvent);
    try {
      main.addEventListener(EVENT_LOCAL_CONFIG, listener);
      self.addEventListener('pagehide', () => main.removeEventListener(EVENT_LOCAL_CONFIG, listener));
    } catch {
      // Without its opener, this window can't notify the others.
    }
  }

  private announce(names: readonly string[]): void {
    this._announcing = true;
    try {
      AppInfo.main.dispatchEvent?.(new LocalConfigEvent(names));
    } catch {
      // The opener is closed.
    } finally {
      this._announcing = false;
    }
  }

  /** The main window receives the changes of other windows and announces them together with its own. */
  private eventListenerStorage({ key, newValue }: StorageEvent): void {
    if (!this.storageId || !key?.startsWith(this.storageId)) return;
    const name = key.slice(this.storageId.length);
    if (this.getRecord(name, null) !== newValue) this.setRecord(name, newValue);
    else if (!this._announced.includes(name)) {
      this._announced.push(name);
      this._timer.reset();
    }
  }

  /** In a secondary window, announced changes replace pending changes to the same names. */
  private eventListenerConfig({ changes }: LocalConfigEvent): void {
    if (!this._announcing) {
      for (const name of changes) this._sets.delete(name);
      this._deletions = this._deletions.filter(name => !changes.includes(name));
      this._announced = this._announced.filter(name => !changes.includes(name));
      if (!this._sets.size && !this._deletions.length && !this._announced.length) this._timer.stop();
    }
    this.callEvent(SimpleCall.REFRESH, changes);
  }
}
