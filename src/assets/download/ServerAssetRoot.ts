import { EventCaller } from '../../core/events/EventCaller';
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import { Delay } from '../../core/time/Delay';
import { StringUtils } from '../../core/utils/StringUtils';
import type { ResourceType } from '../packs/ResourceType';
import { Waiters } from './Waiters';

/** Downloaded file. It is loaded once for all callers. */
export abstract class ServerAssetRoot extends EventCaller {
  protected _resourceType: ResourceType | undefined = undefined;
  /** True while the file is loading. Another call then only waits. */
  protected _working = false;

  private _processing = true;
  private _valid = false;
  private _corrupted = false;
  private _gone = false;
  private readonly waiters = new Waiters();
  private abort: AbortController | undefined = undefined;
  private timer: Delay | undefined = undefined;

  /** @param timeOut maximum time in milliseconds to connect and receive the whole body */
  constructor(
    readonly url: string,
    private readonly timeOut: number,
  ) {
    super();
  }

  get resourceType(): ResourceType | undefined {
    return this._resourceType;
  }

  /** True until the first result. */
  get processing(): boolean {
    return this._processing;
  }

  /** True if the download succeeded. */
  get valid(): boolean {
    return this._valid;
  }

  /** True if the download succeeded, but its content is not usable. */
  get corrupted(): boolean {
    return this._corrupted;
  }

  override get destroyed(): boolean {
    return this._gone;
  }

  override destructor(): void {
    if (this._gone) return;
    this.callEvent(SimpleCall.DESTROYING);
    this._gone = true;
    this.abort?.abort();
    this.stopTimer();
    this.answer(false, SimpleCall.ERROR);
    super.destructor();
  }

  load(): Promise<boolean> {
    if (this._gone || !this._processing) {
      QVLog.error(`[assets][resource] Try to reload?.. ${this.url}`, this);
      return Promise.resolve(false);
    }
    const answer = this.waiters.wait();
    if (!this._working) {
      this._working = true;
      void this.download();
    }
    return answer;
  }

  /** Reads the body. Returns true if it is usable. */
  protected abstract processResponse(response: Response): Promise<boolean>;

  /** Prepares the content for use. Returns true if that worked. */
  protected abstract processResult(): Promise<boolean>;

  protected detectResourceType(_contentType: string | null): ResourceType | undefined {
    return undefined;
  }

  protected complete(): void {
    if (this._gone) return;
    QVLog.info(`[asset][resource] Loaded '${this.url}'`, this);
    this._valid = true;
    this._corrupted = false;
    this.answer(true, SimpleCall.COMPLETE);
  }

  protected fail(reason: string, error?: unknown, corrupted = false): void {
    this.stopTimer();
    this._valid = this._corrupted = corrupted;
    const message = `[assets][resource] ${reason}?.. ${this.url}`;
    if (error === undefined) QVLog.warn(message, this);
    else QVLog.error(`${message}\n${StringUtils.extractError(error)}`, this);
    this.answer(false, SimpleCall.ERROR);
  }

  private async download(): Promise<void> {
    const abort = (this.abort = new AbortController());
    this.timer = Delay.wait(this.timeOut, () => abort.abort(new Error('Time is out')));
    QVLog.info(`[asset] Start loading: ${this.url}`, this);
    try {
      // Other players can choose some of these addresses, so never send this player's cookies.
      const response = await fetch(this.url, { signal: abort.signal, credentials: 'omit' });
      if (!response.ok) return this.fail('Fail to connect');
      this._valid = await this.processResponse(response);
      this._resourceType = this.detectResourceType(response.headers.get('content-type'));
    } catch (error) {
      return this.fail('Fatal while loading', error);
    }
    if (!this._valid) return this.fail('Fail to prepare source data');
    this.stopTimer();
    if (await this.processResult()) this.complete();
    else this.fail('Fail to prepare result data', undefined, true);
  }

  private stopTimer(): void {
    this.timer?.destructor();
    this.timer = undefined;
    this.abort = undefined;
  }

  private answer(result: boolean, event: string): void {
    const first = this._processing;
    this._processing = false;
    this._working = false;
    this.waiters.answer(result);
    if (first) this.callEvent(event);
  }
}
