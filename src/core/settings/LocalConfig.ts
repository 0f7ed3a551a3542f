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
 * The store of the player's settings records. They lie in the page's storage, which all windows of the client share,
 * under one prefix. Changes are written in one batch, shortly after the last one, and announced to all windows.
 */
export class LocalConfig extends EventCaller {
  /** What survives a new version of the records. */
  static readonly KEEP_ON_VERSION_CHANGE: readonly string[] = [
    'session/@nick',
    'session/@rememberMe',
    'session/logoutOwed',
    'client/@locale',
    'client/@autoLogin',
    'client/@versions',
  ];

  /** The prefix of the records: site and build. */
  storageId = '';

  private readonly _storage = new PageStorage();
  private readonly _sets = new Map<string, string>();
  private _deletions: string[] = [];
  /** Names that other windows have changed. */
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

  /** Lives as long as the client. */
  override destructor(): void {}

  get version(): string | null {
    return this.stored(VERSION);
  }

  /** A new version wipes the records but for the few to keep. */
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

  /** The records whose names begin with a text. */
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
   * Deletes stored records at once and without an event; answers whether there were any.
   * Pending changes stay, as a new version needs them to: `save` first to remove those too.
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

  /** Every record of the page's storage, one a line; secrets are for nobody else's eyes. */
  toRecordsString(): string {
    return this._storage
      .keys()
      .filter(key => !/^(?:rates|wallet)|deviceToken$/.test(key))
      .map(key => `${key}=${this._storage.getItem(key)}`)
      .toSorted()
      .join('\n');
  }

  /** What is pending stands before what is stored. */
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
      // Without its opener this window keeps to itself.
    }
  }

  private announce(names: readonly string[]): void {
    this._announcing = true;
    try {
      AppInfo.main.dispatchEvent?.(new LocalConfigEvent(names));
    } catch {
      // The opener is gone.
    } finally {
      this._announcing = false;
    }
  }

  /** The main window hears of changes by other windows and announces them with its own. */
  private eventListenerStorage({ key, newValue }: StorageEvent): void {
    if (!this.storageId || !key?.startsWith(this.storageId)) return;
    const name = key.slice(this.storageId.length);
    if (this.getRecord(name, null) !== newValue) this.setRecord(name, newValue);
    else if (!this._announced.includes(name)) {
      this._announced.push(name);
      this._timer.reset();
    }
  }

  /** In a secondary window: what was announced replaces what is still pending for these names. */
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
