import { AppInfo } from '../../core/environment/AppInfo';
import { ClientVersion } from '../../core/environment/ClientVersion';
import { QVLog } from '../../core/log/QVLog';
import { QVTicker } from '../../core/time/QVTicker';
import { UpdateTimer } from '../../core/time/UpdateTimer';
import { StringUtils } from '../../core/utils/StringUtils';
import { toJson } from '../../core/utils/toJson';
import { ApiError } from '../../net/vocabulary/errors/ApiError';
import { CancelError } from '../../net/vocabulary/errors/CancelError';
import { AuthServiceErrors } from '../../net/vocabulary/errors/AuthServiceErrors';
import { ServerError } from '../../net/vocabulary/errors/ServerError';
import { RefreshTokenReason } from '../../net/vocabulary/web/RefreshTokenReason';
import { AuthService, type OneTimeToken } from '../rest/AuthService';
import { refreshFailureMessage } from './failures';

const CHECK_MS = 3000;
const DEFAULT_INTERVAL_MS = 300_000;
const OTP_LIMIT_MS = 3000;
/** Without a limit, a call on a dead connection would block all callers that share it. */
const REFRESH_LIMIT_MS = 15_000;

export interface RefreshOutcome {
  readonly result: 0 | 1;
  /** Missing if the server didn't answer in time. */
  readonly error?: unknown;
}

/** The session that the tokens belong to. */
export interface TokenOwner {
  readonly loggedIn: boolean;
  readonly logouting: boolean;
  logout(dropSession: boolean, message: string, reason: string, serverCode: string): Promise<unknown>;
}

const statusOf = (error: unknown) => (error instanceof ApiError ? error.status : undefined);

/** Renews the tokens of the web session, regularly and on demand. Ends the session if they have expired. */
export class SessionTokens {
  private _interval = 0;
  /** Time of the last renewal, or of the timer's last attempt. */
  private _last = 0;
  private _shared: Promise<RefreshOutcome> | undefined;
  /** Number of sessions that have ended. */
  private _ended = 0;
  private readonly _refresher = new UpdateTimer(CHECK_MS, 0, this.check, this);

  constructor(private readonly _session: TokenOwner) {}

  get interval(): number {
    return this._interval;
  }

  start(interval: number | undefined): void {
    this._interval = interval || DEFAULT_INTERVAL_MS;
    this._last = QVTicker.now;
    this._refresher.reset();
  }

  stop(): void {
    this._refresher.stop();
    this._interval = 0;
    this._ended++;
    // A refresh that never ends must not block the next session.
    this._shared = undefined;
  }

  pause(): void {
    this.log('Pause session timer!');
    this._refresher.stop();
  }

  resume(): void {
    this.log(`Resume session timer! (${this._session.loggedIn})`);
    if (this._session.loggedIn) this._refresher.reset();
  }

  /** Refreshes the tokens. Callers that ask during a refresh share its result. */
  refreshSimple(reason: RefreshTokenReason): Promise<RefreshOutcome> {
    if (this._shared) {
      QVLog.warn(`[session] Token re-request ${reason}`, this);
      return this._shared;
    }
    const shared = this.request(reason).finally(() => {
      if (this._shared === shared) this._shared = undefined;
    });
    return (this._shared = shared);
  }

  async refresh(reason: RefreshTokenReason, closeOnFail = false): Promise<0 | 1> {
    this.log(`Refresh tokens: ${reason}, close on fail:${closeOnFail}`);
    if (!this.alive) return 0;
    const ended = this._ended;
    const outcome = await this.refreshSimple(reason);
    // Ignore the result if the session has changed in the meantime.
    if (!this.alive || ended !== this._ended) return 0;
    if (!('error' in outcome)) return outcome.result;

    const { error } = outcome;
    const status = statusOf(error);
    this.log(`Refresh tokens, failed '${status ?? String(error)}'`);
    const expired = status === AuthServiceErrors.STATUS_401;
    const refused = status !== undefined && status >= 400 && status < 500;
    if (closeOnFail || (reason === RefreshTokenReason.TIMER ? expired : refused)) {
      const why = `${reason} + ${status ? `status:${status}` : 'connection'}${closeOnFail ? ' + closeOnFail' : ''}`;
      const message = refreshFailureMessage(error, reason);
      void this._session.logout(!!status && !expired, message, why, ServerError.ERROR_8003);
    }
    return 0;
  }

  async createOtp(): Promise<OneTimeToken | undefined> {
    try {
      const token = await this.requestOtp(1).catch(async (error: unknown) => {
        const expired = statusOf(error) === AuthServiceErrors.STATUS_401;
        if (expired && (await this.refresh(RefreshTokenReason.HTTP))) return this.requestOtp(2);
        throw error;
      });
      this.log('Create OTP, success');
      return token;
    } catch (error) {
      QVLog.error(`[web][session] Create OTP, failed ${toJson(error)}`, this);
      return undefined;
    }
  }

  private get alive(): boolean {
    return this._session.loggedIn && !this._session.logouting;
  }

  private check(): void {
    const { now } = QVTicker;
    // If the last time is in the future, the computer's clock was set back. Then refresh now.
    if (this._last <= now && now - this._last <= this._interval) return;
    this._last = now;
    this.refresh(RefreshTokenReason.TIMER).catch((error: unknown) =>
      QVLog.error(`[session][token] error: ${String(error)}`, this),
    );
  }

  private async request(reason: RefreshTokenReason): Promise<RefreshOutcome> {
    const ended = this._ended;
    const requestId = StringUtils.generateUniqId();
    this.log(`Refresh tokens, reason='${reason}', requestId='${requestId}'`);
    try {
      const answer = await AuthService.refreshTokens(
        requestId,
        AppInfo.clientTarget,
        ClientVersion.version,
        {},
      ).setTimeout(REFRESH_LIMIT_MS);
      if (ended !== this._ended) return { result: 0 };
      this.log(`Refresh tokens, success '${this._interval}'`);
      this._interval = answer?.tokenRefreshInterval || this._interval;
      this._last = QVTicker.now;
    } catch (error) {
      if (error instanceof CancelError) return { result: 0 };
      if (statusOf(error) !== AuthServiceErrors.STATUS_429) return { result: 0, error };
      // The tokens were refreshed a moment ago, so they are valid.
      this.log("Refresh tokens, success '429'");
    }
    return { result: 1 };
  }

  private requestOtp(attempt: number) {
    const requestId = StringUtils.generateUniqId();
    this.log(`Create OTP#${attempt}, requestId='${requestId}'`);
    return AuthService.createOtp(requestId, AppInfo.clientTarget, ClientVersion.version).setTimeout(
      OTP_LIMIT_MS,
    );
  }

  private log(text: string): void {
    QVLog.info(`[web][session] ${text}`, this);
  }
}
