/*
 * Finds a server whose start-up call succeeds and points the REST configurations at it. `validate`
 * chooses a kind of attempt, `examine` tries one address or walks through those of the URL
 * service, and `accept` stores the one that worked. An attempt first rewrites the shared `BASE`
 * values, because `callService` builds its addresses from them, and a failed attempt puts back the
 * address in use. The debug setting can change that address at any time, also during a validation.
 */
import { UrlUtils } from '../../core/addresses/UrlUtils';
import { AppInfo } from '../../core/environment/AppInfo';
import { page } from '../../core/environment/page';
import { EventCaller } from '../../core/events/EventCaller';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import { AppSettings } from '../../core/settings/AppSettings';
import { DebugSettings } from '../../core/settings/DebugSettings';
import { Delay } from '../../core/time/Delay';
import { DataService } from '../../data/DataService';
import { AuthRestConfig, CoreRestConfig } from '../../net/vocabulary/web/RestConfig';
import type { UrlService } from '../containers';
import { networkFailure } from '../session/failures';
import type { SessionResult } from '../session/SessionResult';
import type { SessionService } from '../session/SessionService';
import { WebSessionAction } from '../session/WebSessionAction';
import { WebSessionError } from '../session/WebSessionError';
import { ProfileRestConfig } from './ProfileRestConfig';

declare module '../NetworkServices' {
  interface Services {
    connection: ClientConnection;
  }
}

/** The REST configurations. `apiUrl` keeps the path of each service, which is the initial value of `BASE`. */
const OPEN_API_CONFIGS = [ProfileRestConfig, AuthRestConfig, CoreRestConfig].map(config =>
  Object.assign(config, { apiUrl: config.BASE }),
);

const ONLINE_CHECK_MS = 100;

/**
 * The word "debug" in a name has an effect: `accept` searches for it to decide whether an address
 * is stored as the debug one or the ordinary one.
 */
type Kind = 'manual-debug' | 'manual-asked' | 'auto-debug' | 'service' | 'auto-domain';

/** Decides which server the client uses: the first address at which the session's start-up call succeeds. */
export class ClientConnection extends EventCaller {
  static readonly SERVICE_KEY = 'connection';
  static readonly OPEN_API_CONFIGS = OPEN_API_CONFIGS;

  /**
   * Exactly one of `_service` and `_ownUrl` is set, depending on the constructor's argument.
   */
  private readonly _service: UrlService | undefined;
  /** Address of the server that the page came from. */
  private readonly _ownUrl: string | undefined;
  /**
   * The ordinary address. It is kept while a debug address is active, so that switching debugging
   * off can restore it.
   */
  private _validUrl: string;
  private _debugUrl = AppSettings.string(DebugSettings.VALID_DEBUG_URL);
  private _useDebugUrl = AppSettings.boolean(DebugSettings.USE_DEBUG_URL);
  /**
   * Prevents overlapping validations, which would overwrite each other's `BASE` values.
   */
  private _validating = false;
  private _data: (SessionResult & { readonly url: string }) | undefined;

  constructor(
    private readonly _session: Pick<SessionService, 'startup' | 'changeServer' | 'geoLocation'>,
    url: string | UrlService,
  ) {
    super();
    // `_ownUrl` holds the cleaned form because `applyApiUrl` compares it with a cleaned address.
    if (typeof url === 'string') this._ownUrl = UrlUtils.cleanupUrl((this._validUrl = url));
    else this._validUrl = (this._service = url).validUrl;
    AppInfo.validateDebugDomain(this._validUrl);
    if (this._useDebugUrl) {
      QVLog.info(
        `[web][network][debug] Demo url is active ${this.url}[${this._debugUrl ? 'debug' : 'source'}]`,
        this,
      );
    }
    this.applyApiUrl(this.url);
    DataService.setData(ClientConnection.SERVICE_KEY, this);
    AppSettings.status.addEvent(SimpleCall.REFRESH, this.eventListenerSettings, this);
  }

  /**
   * The debug address counts only if the setting is on and the address isn't empty.
   */
  get url(): string {
    return (this._useDebugUrl && this._debugUrl) || this._validUrl;
  }

  /**
   * Turns false without a reset as soon as the address in use differs from the one that was
   * validated.
   */
  get valid(): boolean {
    return this._data?.url === this.url;
  }

  /** Result of the last successful validation. */
  get data(): (SessionResult & { readonly url: string }) | undefined {
    return this._data;
  }

  get validating(): boolean {
    return this._validating;
  }

  get isDemoUrl(): boolean {
    return AppInfo.debugDomain;
  }

  /**
   * Reflects the setting alone: it can be true while `url` still falls back to the ordinary
   * address.
   */
  get isDebugUrl(): boolean {
    return this._useDebugUrl;
  }

  /** True if the platform doesn't know. */
  get isOnline(): boolean {
    return page.navigator?.onLine ?? true;
  }

  /** Waits a moment, because the platform's flag changes later than a socket breaks. */
  async checkOnline(): Promise<boolean> {
    await Delay.stop(ONLINE_CHECK_MS);
    return this.isOnline;
  }

  /**
   * Looks for a working server: the given address, or the known ones. Raises "valid" with the result, also if
   * it fails.
   */
  async validate(url = '', debug = false): Promise<SessionResult> {
    // A second call isn't queued. It fails at once, raises no event and leaves the running
    // validation alone.
    if (this._validating) {
      this.log('Validate call while validating... ?', 'error');
      return networkFailure();
    }
    this._validating = true;
    this.callEvent(SimpleCall.CHANGE, 'validating');
    // Remembers the setting from before the wait, to notice below that it was switched off.
    const { isDebugUrl } = this;
    // Remove trailing slashes, because paths are added to the address.
    let result = await this.attempt(UrlUtils.cleanupUrl(url), debug);
    // The player switched the debug address off in the meantime, so check the ordinary server.
    if (isDebugUrl && !this.isDebugUrl) result = await this.attempt('', false);
    // Cleared before the events, so that a listener can start a new validation straight away.
    // `attempt` turns a rejection into a result, so a broken start-up call gets here too.
    this._validating = false;
    this.callEvent(SimpleCall.CHANGE);
    this.callEvent(SimpleCall.VALID, result);
    return result;
  }

  applyApiUrl(url: string): void {
    const before = CoreRestConfig.BASE;
    const address = UrlUtils.cleanupUrl(url);
    // True for an address that is neither the page's own nor known to the URL service.
    const TYPED = address !== this._ownUrl && !this._service?.knows(url);
    // Adds the saved path, not the current `BASE`, so repeated calls don't pile up addresses. With
    // address A, the profile service gets A/rest/public/profile each time.
    for (const config of OPEN_API_CONFIGS) Object.assign(config, { BASE: address + config.apiUrl, TYPED });
    // Comes after the loop, so the session is told when all bases are already new. Applying the
    // same address again doesn't disturb it.
    if (before && CoreRestConfig.BASE !== before) this._session.changeServer();
  }

  private attempt(url: string, debug: boolean): Promise<SessionResult> {
    return this.examine(this.kindOf(url, debug), url).catch((error: unknown) => {
      this.log(`Validation broke off: ${String(error)}`, 'error');
      this.applyApiUrl(this.url);
      return networkFailure();
    });
  }

  /**
   * The order sets the priority: a given address beats the stored debug address, which beats the
   * ordinary ones. Without an address, `debug` has no effect.
   */
  private kindOf(url: string, debug: boolean): Kind {
    if (url) return debug ? 'manual-debug' : 'manual-asked';
    if (this._useDebugUrl && this._debugUrl) return 'auto-debug';
    return this._service ? 'service' : 'auto-domain';
  }

  private async examine(kind: Kind, typed: string): Promise<SessionResult> {
    const walk = kind === 'service' ? this._service : undefined;
    let url = typed || (walk ? await walk.nextUrl() : this.url);
    let result = await this.startUpAt(url, `-${kind}-`);
    let askPlayer = false;
    if (walk) {
      // Only a connection failure leads to the next address. If A can't be reached and B answers
      // with another error, C isn't tried and B's error is the result. When the addresses run out,
      // `url` is empty and the last failure remains.
      while (result.code === WebSessionError.CONNECTION && url) {
        this.logFailure(kind, url, result);
        url = await walk.nextUrl();
        if (url) result = await this.startUpAt(url, 'next -service-');
        else {
          askPlayer = await walk.askLoginUrl();
          this.log(`Fail to validate urls${askPlayer ? ' [askLogin]' : ''}`);
        }
      }
    }
    if (result.action !== WebSessionAction.ERROR) {
      this.accept(kind, url, result);
      return result;
    }

    this.logFailure(kind, url, result);
    // The bases still point at the address that failed, so go back to the one in use.
    this.applyApiUrl(this.url);
    // A wrong address that was typed in leads to another question and isn't reported to the URL
    // service as a failure.
    if (this._service && kind === 'manual-asked') askPlayer = true;
    else this._service?.failed();
    if (!askPlayer) return result;
    this.log('Request login url from user!', 'error');
    // Replaces the real error, which by now is only in the log, with a request for an address.
    return {
      action: WebSessionAction.ERROR,
      message: '{locale|STR_CUSTOM_LOGIN_URL_MESSAGE}',
      code: WebSessionError.INPUT_SERVER_URL,
    };
  }

  /**
   * The base must change before `startup` runs, because a request's address is fixed when the call
   * is made.
   */
  private startUpAt(url: string, note: string): Promise<SessionResult> {
    this.log(`Validate ${note} url '${url}'`);
    this.applyApiUrl(url);
    return this._session.startup();
  }

  private accept(kind: Kind, url: string, result: SessionResult): void {
    if (kind.includes('debug')) {
      this._debugUrl = url;
      AppSettings.setRecord(DebugSettings.VALID_DEBUG_URL, url);
    } else {
      this._service?.success(url, this._session.geoLocation);
      this._validUrl = url;
    }
    // The address is stored with the result because `valid` compares it.
    this._data = { ...result, url };
    AppInfo.validateDebugDomain(url);
    this.log(`Success validation -${kind}- url '${url}'`);
  }

  private eventListenerSettings(_type: string, _target: unknown, keys: readonly string[]): void {
    if (!keys.includes(DebugSettings.USE_DEBUG_URL)) return;
    this._useDebugUrl = AppSettings.boolean(DebugSettings.USE_DEBUG_URL);
    // Switching off forgets the debug address and returns to the ordinary server. If a validation
    // is running, none is started here: `validate` notices the change itself and makes a second
    // attempt. Switching on only raises the event.
    if (!this._useDebugUrl) {
      QVLog.info(`[web][network][debug] Clear debug url, restore previous '${this._validUrl}'`, this);
      this._debugUrl = '';
      AppSettings.setRecord(DebugSettings.VALID_DEBUG_URL, '');
      this.applyApiUrl(this._validUrl);
      // The ordinary server may not have been asked yet how players log in.
      if (!this._validating && !this.valid) void this.validate();
    }
    this.callEvent(SimpleCall.CHANGE);
  }

  private logFailure(kind: Kind, url: string, { code, status }: SessionResult): void {
    this.log(`Fail validation -${kind}- url '${url}', code:${code}, status:${status}`, 'error');
  }

  private log(text: string, level: 'info' | 'error' = 'info'): void {
    QVLog[level](`[web][network] ${text}`, this);
  }
}

Interfaces.mark(ClientConnection, 'IComplexData');
