import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { DataService } from '../../data/DataService';
import { PokerProtocol } from '../vocabulary/protocol/PokerProtocol';
import type { CloseInfo } from './ConnectionCall';
import { Network, type INetworkDataParser } from './Network';
import { ServerTime } from './ServerTime';

/** Handles one kind of answer. It gets the parsed record, or the element if no parser has read it. */
export type Answer = (data: any) => void;

const CLEAR_DELAY = 5000;

/** The elements that don't go through the paced queue by default. */
const IMMEDIATE = new Set(
  (
    'Ping ServerTime ConnectionReplaced Error Alert Avatars Avatar SelectedAvatar Medals Medal ' +
    'ClientAppearanceConfig ClientAppearanceIcon QuickSeatWizardData QuickSeatGamesList HudConfig'
  ).split(' '),
);

type DataRecord = Record<string, unknown>;

/** In milliseconds. The values are texts if no parser has read the element. */
export interface ServerTimeRecord {
  readonly time: number | string;
  readonly timeUTCOffset?: number | string;
}

/**
 * A network with the server's clock and a branch of the data tree for its views. Its own handlers run before the
 * views get an element.
 */
export class DataNetwork extends Network implements INetworkDataParser {
  static readonly AD_SERVER_TIME = PokerProtocol.AD_SERVER_TIME;

  protected _active = false;
  protected _entering = false;
  /** True if the server has sent its time on this connection. */
  private _hasHeardTime = false;
  protected readonly _responses: Map<string, Answer>;
  private readonly _serverTime: ServerTime;
  private readonly _dataRoot: string;
  /** By path: the keys that a new record hasn't confirmed yet. */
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

  /** True if the server has accepted the entry. */
  get active(): boolean {
    return this._active;
  }

  /** True if the request to enter was sent, but its answers are not complete. */
  get entering(): boolean {
    return this._entering;
  }

  override exit(): void {
    this._entering = false;
    super.exit();
  }

  /** True if messages are held. The answers to the request to enter are never held. */
  override checkPausedState(): boolean {
    return !this._entering && super.checkPausedState();
  }

  parseSocketData(element: INode, paced: INode[], immediate: INode[]): void {
    (IMMEDIATE.has(XPath.nodeName(element)) ? immediate : paced).push(element);
  }

  override destructor(): void {
    if (this._destroyed) return;
    // Delay the clearing: views that are closing still show the data.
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

  /** Writes the fields of a record one by one, so that only watchers of changed fields are called. */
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

  /** Writes one field of an object that the network stores directly under its root. */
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

  /**
   * Starts to replace the record at a path. `clearInvalidFields` later removes the fields that weren't written again.
   */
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

  /**
   * Returns the name of the network's branch, which must be unique. Called before the fields of a subclass are
   * initialised.
   */
  protected createDataRoot(_id: string): string {
    throw new Error('Override dataRoot id');
  }

  /** Returns the handlers by element name. Called before the fields of a subclass are initialised. */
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
   * Updates the clock with a time from the server. The latest time counts: a slow answer would set the clock back, so
   * that a turn that is over would seem open.
   */
  hearTime(time: number, utcOffset?: number): void {
    const { _serverTime: clock } = this;
    // The device's clock may be fast, but by at most a thousandth.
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

/** The tree announces a cleared field only if the field itself was written before, not its whole record. */
function clearField(path: string): void {
  const value: unknown = DataService.getData(path);
  if (value !== undefined) DataService.setData(path, value);
  DataService.clearData(path);
}
