import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { DataService } from '../../data/DataService';
import { PokerProtocol } from '../vocabulary/protocol/PokerProtocol';
import type { CloseInfo } from './ConnectionCall';
import { Network, type INetworkDataParser } from './Network';
import { ServerTime } from './ServerTime';

/** Handles one kind of answer: gets the parsed record, or the element when nobody parsed it. */
export type Answer = (data: any) => void;

const CLEAR_DELAY = 5000;

/** What the default split doesn't pace. */
const IMMEDIATE = new Set(
  (
    'Ping ServerTime ConnectionReplaced Error Alert Avatars Avatar SelectedAvatar Medals Medal ' +
    'ClientAppearanceConfig ClientAppearanceIcon QuickSeatWizardData QuickSeatGamesList HudConfig'
  ).split(' '),
);

type DataRecord = Record<string, unknown>;

/** In milliseconds; texts when nobody parsed the element. */
export interface ServerTimeRecord {
  readonly time: number | string;
  readonly timeUTCOffset?: number | string;
}

/**
 * A network with a branch of the data tree, where it writes what its views show, with answers that run before the views
 * hear of an element, and with the server's clock.
 */
export class DataNetwork extends Network implements INetworkDataParser {
  static readonly AD_SERVER_TIME = PokerProtocol.AD_SERVER_TIME;

  protected _active = false;
  protected _entering = false;
  /** True if the server has told its time on this connection. */
  private _hasHeardTime = false;
  protected readonly _responses: Map<string, Answer>;
  private readonly _serverTime: ServerTime;
  private readonly _dataRoot: string;
  /** By path, the keys that a fresh record has not yet confirmed. */
  private readonly _invalidatedFields = new Map<string, string[]>();

  constructor(serverUrl: string, id: string, defaultOffset = -1) {
    super(serverUrl, id);
    this._responses = this.createResponsesMap();
    this._serverTime = new ServerTime(defaultOffset);
    this._dataRoot = this.createDataRoot(id);
    this.assignData('time', this._serverTime);
  }

  get dataRoot(): string {
    return this._dataRoot;
  }

  get serverTime(): ServerTime {
    return this._serverTime;
  }

  /** The server accepted the entry. */
  get active(): boolean {
    return this._active;
  }

  /** The enter request went out, and its answers are not complete yet. */
  get entering(): boolean {
    return this._entering;
  }

  override exit(): void {
    this._entering = false;
    super.exit();
  }

  /** What answers the enter request is never held. */
  override checkPausedState(): boolean {
    return !this._entering && super.checkPausedState();
  }

  parseSocketData(element: INode, paced: INode[], immediate: INode[]): void {
    (IMMEDIATE.has(XPath.nodeName(element)) ? immediate : paced).push(element);
  }

  override destructor(): void {
    if (this._destroyed) return;
    // Views that are closing still show their values.
    DataService.clearData(this._dataRoot, CLEAR_DELAY);
    this._invalidatedFields.clear();
    this._responses.clear();
    super.destructor();
  }

  // ---------------------------------------------------------------- the data tree

  assignData(key: string, data: unknown): void {
    DataService.setData(DataService.join(this._dataRoot, key), data);
  }

  removeData(key: string): void {
    DataService.clearData(DataService.join(this._dataRoot, key));
  }

  /** Writes the fields of a record one by one, so that only the watchers of changed fields are told. */
  mergeData(
    path: string,
    object: DataRecord | null | undefined,
    excludedFields: readonly string[] = [],
  ): void {
    if (!object) {
      this._log?.warn(`Trying to set empty object ${object} path:${path}`, this);
      return;
    }
    if (DataService.getData(path) == null) {
      for (const key of excludedFields) delete object[key];
      DataService.setData(path, object);
      return;
    }
    for (const [key, value] of Object.entries(object)) {
      if (!excludedFields.includes(key)) this.writeField(path, key, value);
    }
  }

  /** Writes one field of an object that the network keeps directly under its root. */
  setData(owner: object, id: string, data: unknown): void {
    const branch = (DataService.getData(this._dataRoot) ?? {}) as DataRecord;
    const key = Object.keys(branch).find(key => branch[key] === owner);
    if (key === undefined) {
      const place = `dataRoot: '${this._dataRoot}' does not contain the object`;
      this._log?.warn(`Attention! ${place} on which an attempt is being made to write data '${id}'`, this);
      return;
    }
    this.writeField(DataService.join(this._dataRoot, key), id, data);
  }

  /** Begins to replace the record at a path: fields that nobody writes until `clearInvalidFields` go away then. */
  invalidateFields(path: string): void {
    if (this._invalidatedFields.has(path)) {
      const state = 'has not yet been cleared, but the new invalidate has already been called.';
      this._log?.warn(`Warning! The old ${path} fields object ${state}`, this);
    }
    const current: unknown = DataService.getData(path);
    if (typeof current === 'object' && current) this._invalidatedFields.set(path, Object.keys(current));
  }

  removeInvalidField(path: string, key: string | number): void {
    const keys = this._invalidatedFields.get(path);
    const index = keys?.indexOf(String(key)) ?? -1;
    if (index < 0) return;
    keys!.splice(index, 1);
    if (!keys!.length) this._invalidatedFields.delete(path);
  }

  clearInvalidFields(path: string): void {
    const keys = this._invalidatedFields.get(path) ?? [];
    this._invalidatedFields.delete(path);
    for (const key of keys) clearField(DataService.join(path, key));
  }

  // ---------------------------------------------------------------- hooks

  /** The name of the network's branch: a new one for each network. Called before the fields of a subclass exist. */
  protected createDataRoot(_id: string): string {
    throw new Error('Override dataRoot id');
  }

  /** The answers by element name. Called before the fields of a subclass exist. */
  protected createResponsesMap(): Map<string, Answer> {
    return new Map([[DataNetwork.AD_SERVER_TIME, this.responseServerTime]]);
  }

  protected override newDataParser(): INetworkDataParser {
    return this;
  }

  protected enterRequest(): void {
    throw new Error('enterRequest must be overridden: it asks the server for the connection');
  }

  protected responseServerTime(data: ServerTimeRecord | INode): void {
    const { time, timeUTCOffset } = ('$INode' in data ? data.$ : data) as ServerTimeRecord;
    this.hearTime(Number(time), timeUTCOffset === undefined ? undefined : Number(timeUTCOffset));
  }

  /**
   * Takes each time that the server tells. The latest one counts: a slow answer would put the clock back, and a turn that is over
   * would seem open.
   */
  hearTime(time: number, utcOffset?: number): void {
    const { _serverTime: clock } = this;
    // The clock of the device may be fast, but hardly by more than a thousandth.
    const least = this._hasHeardTime ? clock.time - clock.lastSynchronize / 1000 : time;
    this._hasHeardTime = true;
    clock.synchronize(Math.max(time, least), utcOffset);
  }

  protected override makeReconnect(reason: string): void {
    this._entering = false;
    super.makeReconnect(reason);
  }

  protected override connectEventHandler(): void {
    if (this._entering) return;
    this._active = false;
    this._entering = true;
    this._hasHeardTime = false;
    this.enterRequest();
    super.connectEventHandler();
  }

  protected override closeEventHandler(type?: string, target?: unknown, info?: CloseInfo): void {
    this._active = this._entering = false;
    super.closeEventHandler(type, target, info);
  }

  protected override asynchDataEventHandler(item: INode): void {
    if (this._destroyed) return;
    this._responses.get(XPath.nodeName(item))?.call(this, item.$typed ? item.$ : item);
    super.asynchDataEventHandler(item);
  }

  protected override synchDataEventHandler(item: INode, inside = false): void {
    if (this._destroyed) return;
    this._responses.get(XPath.nodeName(item))?.call(this, item);
    super.synchDataEventHandler(item, inside);
  }

  private writeField(path: string, key: string, value: unknown): void {
    const place = DataService.join(path, key);
    if (value === undefined) clearField(place);
    else DataService.setData(place, value);
    this.removeInvalidField(path, key);
  }
}

/** The tree tells watchers of a cleared field only when it was written by itself, not with its whole record. */
function clearField(path: string): void {
  const value: unknown = DataService.getData(path);
  if (value !== undefined) DataService.setData(path, value);
  DataService.clearData(path);
}
