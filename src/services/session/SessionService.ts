/*
 * Holds the state of one player's session and moves it between logged out, waiting for a further
 * login step, and logged in. Requests run through a shared set of works, so that a newer login,
 * session or logout can cancel them all. An answer with a session passes through
 * `renewSessionData`, which also renews the base data: modes, permissions, pages and currencies.
 * Errors go through a table of tasks that may ask the player for another step, and that step
 * repeats the stored login with one change.
 */
import { AppInfo } from '../../core/environment/AppInfo';
import { page } from '../../core/environment/page';
import { EventCaller } from '../../core/events/EventCaller';
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import { AppSettings } from '../../core/settings/AppSettings';
import { Delay } from '../../core/time/Delay';
import { pick } from '../../core/utils/pick';
import { StringUtils } from '../../core/utils/StringUtils';
import { toJson } from '../../core/utils/toJson';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { ClientPermissions } from '../../data/ClientPermissions';
import { Permissions } from '../../data/Permissions';
import { ClientCurrency } from '../../format/money/ClientCurrency';
import { ServerModes } from '../../net/vocabulary/protocol/ServerModes';
import { RefreshTokenReason } from '../../net/vocabulary/web/RefreshTokenReason';
import { CoreRestConfig } from '../../net/vocabulary/web/RestConfig';
import type { GeoLocation } from '../containers';
import type { Channel, Languages, LoginRequest, SessionAnswer, SiteInfo } from '../rest/answers';
import type { OneTimeToken } from '../rest/AuthService';
import { CancelableRequest } from '../rest/CancelableRequest';
import {
  ChangePasswordService,
  clientCaller,
  LoginService,
  LogoutService,
  StartupService,
} from '../rest/clientServices';
import { applySite } from './applySite';
import { errorOf, failedRequest, networkFailure } from './failures';
import { PopupWindows } from './PopupWindows';
import { PreAuthService } from './PreAuthService';
import {
  countLogin,
  forgetOthersChoices,
  loadDeviceToken,
  owesLogout,
  rememberPlayer,
  settleLogout,
  storeDeviceToken,
} from './remembered';
import type { SessionError, SessionResult } from './SessionResult';
import { captchaTask, SESSION_TASKS } from './sessionTasks';
import { SessionTokens, type RefreshOutcome } from './SessionTokens';
import { NAME_SSL, NAME_TCP, socketAddresses } from './socketAddresses';
import { WebSessionAction } from './WebSessionAction';
import { WebSessionError } from './WebSessionError';
import { Works } from './Works';

declare module '../NetworkServices' {
  interface Services {
    session: SessionService;
  }
}

const STARTUP_LIMIT_MS = 10_000;
const LOGOUT_LIMIT_MS = 5000;
/** Delay for results that need no server, so that the event comes after the call has returned. */
const FRAME_MS = 16;
const EXCLUDE_TRACE = ['features', 'currencyRates', 'wallets', 'popUpWindows'];
const DEBUG_MODES = [ServerModes.TEST, ServerModes.DEVELOPING];

/**
 * Kept while a login is under way or has stopped at a further step. Each step sends the whole
 * request again with one field changed.
 */
interface PendingLogin {
  /**
   * Address of the server that asked for the next step. The password in the request must go to no other
   * server.
   */
  readonly server: string;
  readonly request: LoginRequest;
  readonly hash: string | undefined;
}

/**
 * The player's session with the operator's web services: start-up, login with all its steps, and logout. No
 * operation throws. Each returns a `SessionResult`, and all but `startup` also raise it with "action". A new
 * login or session, and a logout, cancel all pending calls: these change nothing and raise nothing.
 */
export class SessionService extends EventCaller {
  static readonly NAME_SSL = NAME_SSL;
  static readonly NAME_TCP = NAME_TCP;
  static readonly EXCLUDE_TRACE = EXCLUDE_TRACE;

  /** Addresses of the game sockets. */
  readonly serverUrls: string[] = [];

  private readonly _works = new Works();
  private readonly _tokens = new SessionTokens(this);
  /**
   * While a logout waits for the server, this and `_logouting` are both true.
   */
  private _loggedIn = false;
  private _logouting = false;
  private _sessionId = '';
  private _playerShortId = '';
  private _deviceToken = loadDeviceToken();
  /** The parts of the last answer that don't belong to the session itself. */
  private _base: Pick<SessionAnswer, 'preAuthUrl' | 'modes' | 'languages' | 'geoLocation' | 'siteInfo'> = {};
  /** The last answer of each server, by its address. */
  private readonly _answers = new Map<string, SessionAnswer>();
  /** The login that waits for a further step. */
  private _pending: PendingLogin | undefined;

  /**
   * On a secure page, addresses with "ws:" are left out. "wss:" doesn't contain that text, so
   * secure sockets pass.
   */
  static parseValidURLs(channels: readonly Channel[] = []): string[] {
    const secure = page.location?.protocol === 'https:';
    return socketAddresses(channels.filter(({ connectionURI }) => !secure || !connectionURI.includes('ws:')));
  }

  static parseValidURLsFromJSON(nodes: readonly INode[]): string[] {
    return socketAddresses(
      nodes.map(node => ({
        name: XPath.string(node, '@name'),
        connectionURI: XPath.string(node),
        pingInterval: XPath.number(node, '@PING_INTERVAL'),
      })),
    );
  }

  get working(): boolean {
    return this._works.working;
  }

  get loggedIn(): boolean {
    return this._loggedIn;
  }

  get logouting(): boolean {
    return this._logouting;
  }

  get sessionId(): string {
    return this._sessionId;
  }

  /**
   * Empty in typed mode, so neither startup nor login sends a device token there.
   */
  get deviceToken(): string {
    return CoreRestConfig.TYPED ? '' : this._deviceToken;
  }

  get playerShortId(): string {
    return this._playerShortId;
  }

  get modes(): readonly string[] {
    return this._base.modes ?? [];
  }

  get siteInfo(): SiteInfo | undefined {
    return this._base.siteInfo;
  }

  get geoLocation(): GeoLocation | undefined {
    return this._base.geoLocation;
  }

  get language(): Languages | undefined {
    return this._base.languages;
  }

  get tokenRefreshInterval(): number {
    return this._tokens.interval;
  }

  override destructor(): void {
    throw new Error('The session service cannot be destroyed');
  }

  // ---------------------------------------------------------------- login

  /**
   * Call this after the server address has changed. Ends the session, and replaces what the old server said
   * about pages, permissions and logins.
   */
  changeServer(): void {
    // Without `dropSession` the logout awaits nothing, so the session is already cleared when the
    // next line runs.
    if (this._loggedIn) void this.logout(false, undefined, 'another server');
    this._tokens.stop();
    // A server that hasn't answered yet gets an empty record, which removes the modes, languages
    // and site of the old one. The device token stays, because an empty record has none to replace
    // it.
    this.renewBaseData(this._answers.get(CoreRestConfig.BASE) ?? {});
  }

  /** Asks the server for its settings, and continues a session that still exists there. */
  async startup(): Promise<SessionResult> {
    this.log(`Startup to '${CoreRestConfig.BASE}'`);
    this._deviceToken ||= loadDeviceToken();
    try {
      const call = StartupService.getStartup(...clientCaller(), this.deviceToken || undefined);
      const answer = asAnswer(await this._works.start(call, STARTUP_LIMIT_MS));
      this.renewBaseData(answer);
      // Without a session id there is nothing left on the server to end, so a logout still owed is
      // settled too.
      if (!answer.sid) settleLogout();
      else if (!this._loggedIn && !this._logouting) {
        // An earlier logout didn't reach the server. It is made up for here, and the session is
        // not continued. If it fails again, startup goes on.
        if (owesLogout())
          await this.endServerSession().catch(error => this.log(`Logout failed again: ${toJson(error)}`));
        else {
          // The session counts as continued only if its tokens can be renewed. As a work, the
          // refresh is cancelled when a login starts in the meantime.
          const refresh = () => this.refreshTokensSimple(RefreshTokenReason.STARTUP);
          const { result } = await this._works.start(new CancelableRequest(refresh));
          if (result) this.renewSessionData(answer);
        }
      }
      applySite(answer.siteInfo ?? undefined);
      this.trace('Startup success', answer);
      // Also true if the player was logged in before this call.
      return this._loggedIn
        ? loggedInResult(answer)
        : { action: WebSessionAction.STARTUP, ...updateOf(answer) };
    } catch (thrown) {
      const error = errorOf(thrown);
      this.log(`Startup failed ${toJson(error)}`, 'error');
      return this.fail(error, 'startup error');
    }
  }

  async login(request: LoginRequest, authHash?: string): Promise<SessionResult> {
    // Must come before the check of `_loggedIn`, which is still true during a logout and would
    // report a session that is about to end.
    if (this._logouting) {
      this.log('Try login when logouting=true!', 'error');
      const error = new Error('Trying to login when logout is in process. Please try again later.');
      return this.raise(await this.processLoginError(error));
    }
    if (this._loggedIn) {
      this.log('Try login when loggedIn=true!', 'error');
      return this.raiseSoon({ action: WebSessionAction.LOGGED_IN });
    }
    // Even a login refused below for empty fields ends the old further step. `resend` has read the
    // pending request before it gets here.
    this._pending = undefined;
    const { username, password, otp, nickname, captcha } = request;
    this.log(`Login to '${CoreRestConfig.BASE}' ${toJson({ username, nickname, captcha })}`);
    // A hash or a one-time password is enough alone, otherwise both name and password are needed.
    // A name without a password fails here, without a request.
    if (!authHash && !otp && !(username && password)) {
      this.log(`Empty login fields '${WebSessionError.C1001}'`);
      return this.raiseSoon(failedRequest({ code: WebSessionError.C1001 }));
    }
    const { deviceToken: dt } = this;
    const sent = { ...request, ...(dt && { dt }) };
    // Old calls are cancelled first, so that none of them can set session data after the clearing.
    this._works.end();
    this.clearSessionData('before login');
    // Set before the request goes out, because an error such as a captcha leads to a step that
    // needs it. A successful login clears it again.
    this._pending = { server: CoreRestConfig.BASE, request: sent, hash: authHash };
    return this.raise(
      await this.sendLogin(sent, authHash).catch(error => this.processLoginError(error, sent)),
    );
  }

  reLogin(): Promise<SessionResult> {
    return this.resend('Re login', request => request);
  }

  reCaptcha(answer: string, hash: string): Promise<SessionResult> {
    return this.resend(`Re captcha '${answer}' [${hash}]`, request => ({
      ...request,
      captcha: { answer, hash },
    }));
  }

  reNickname(nickname: string): Promise<SessionResult> {
    return this.resend(`Re change username '${nickname}'`, request => ({ ...request, nickname }));
  }

  /** Without a code, asks the server to send a new one. */
  re2fa(code?: string): Promise<SessionResult> {
    // The old code is taken out first. Otherwise a request for a new code would send the used one
    // again.
    return this.resend('Re 2fa', ({ twoFaCode: _old, ...request }) =>
      code ? { ...request, twoFaCode: code } : request,
    );
  }

  async rePassword(newPassword: string): Promise<SessionResult> {
    this.log('Re change password');
    const { pending } = this;
    if (!pending) return this.raiseNothingPending();
    // Doesn't touch the pending login, so after a rejected password the player can try another
    // one. Success clears it in `renewSessionData`.
    const change = this.changePassword(pending.request, newPassword);
    return this.raise(await change.catch(error => this.processLoginError(error)));
  }

  async generateCaptcha(): Promise<SessionResult> {
    this.log('Generate new captcha!');
    return this.raise(await captchaTask(this._works, false));
  }

  /**
   * Takes over a session that was opened elsewhere. Sets just the state, the id and one socket
   * address: the token timer is not started, and no event is raised.
   */
  restore({ sessionId, serverUrl }: { sessionId: string; serverUrl: string }): void {
    this._loggedIn = true;
    this._sessionId = sessionId;
    this.serverUrls.splice(0, Infinity, serverUrl);
  }

  // ---------------------------------------------------------------- tokens

  /**
   * Returns 1 if the tokens are valid again. Some failures log the player out. With `closeOnFail`, every
   * failure does.
   */
  refreshTokens(reason: RefreshTokenReason, closeOnFail = false): Promise<0 | 1> {
    return this._tokens.refresh(reason, closeOnFail);
  }

  refreshTokensSimple(reason: RefreshTokenReason): Promise<RefreshOutcome> {
    return this._tokens.refreshSimple(reason);
  }

  /** Returns a token that logs the player in to one web page or socket, or nothing if it fails. */
  createOtp(): Promise<OneTimeToken | undefined> {
    return this._tokens.createOtp();
  }

  pauseSessionTimer(): void {
    this._tokens.pause();
  }

  resumeSessionTimer(): void {
    this._tokens.resume();
  }

  // ---------------------------------------------------------------- logout

  /**
   * With `dropSession`, the session also ends on the server. The message is a label template for the player.
   */
  async logout(
    dropSession = true,
    message?: string,
    reason?: string,
    serverCode?: string,
  ): Promise<SessionResult | undefined> {
    // Returns undefined and raises nothing, so repeated logouts after the first has finished have
    // no effect.
    if (!this._loggedIn) {
      this.log(`Try logout when loggedIn=false logouting=${this._logouting}! reason: ${reason}`, 'error');
      return undefined;
    }
    this.log(
      `Logout, dropSession: ${dropSession}, reason: ${reason}${serverCode ? `, code:${serverCode}` : ''}`,
    );
    this.raise({ action: WebSessionAction.LOGOUT_STARTED, message, reason, serverCode });
    const result: SessionResult = { action: WebSessionAction.LOGGED_OUT, message, reason, serverCode };
    if (dropSession) {
      // A second logout that should reach the server stops here, and the first one reports the
      // result. A silent logout skips this block and clears the session at once.
      if (this._logouting) {
        this.log('Logout is already in process.', 'error');
        return undefined;
      }
      this._logouting = true;
      try {
        result.popUpNews = await this.endServerSession();
        this.log(`Logout success ${toJson(result.popUpNews ?? null)}`);
      } catch (error) {
        this.log(`Logout failed: ${toJson(error)}`);
        // A failure on the server doesn't keep the player logged in: the code is just added to the
        // result. If the code is OVERTAKEN, `raise` below stays silent.
        result.code = errorOf(error).code;
      }
      this._logouting = false;
    }
    this.clearSessionData(dropSession ? 'classic logout' : 'silent logout');
    this._works.end();
    this._pending = undefined;
    return this.raise(result);
  }

  private async endServerSession(): Promise<SessionResult['popUpNews']> {
    const answer = await this._works.start(LogoutService.logout(...clientCaller()), LOGOUT_LIMIT_MS);
    // Reached only if the server has answered. After a failure the logout stays unsettled, and the
    // next startup can repeat it.
    settleLogout();
    return answer?.popUpNews;
  }

  // ---------------------------------------------------------------- single steps

  private async sendLogin(request: LoginRequest, authHash: string | undefined): Promise<SessionResult> {
    const { username, password, otp } = request;
    const { preAuthUrl } = this._base;
    // Only a login with a password is checked by the operator first. One with a hash or a one-time
    // password alone goes straight to the server.
    if (preAuthUrl && password) {
      const check = new CancelableRequest(() => PreAuthService.process(preAuthUrl, username ?? '', password));
      // Changes a copy, so the pending login keeps the password the player typed. Each repeated
      // step therefore fetches a fresh one-time password, and `rememberPlayer` below gets the
      // typed one too.
      request = { ...request, password: await this._works.start(check) };
    }
    const answer = asAnswer(
      await this._works.start(LoginService.login(...clientCaller(), authHash, request)),
    );
    this.renewSessionData(answer);
    countLogin();
    this.trace(username && !otp ? `Login success, username='${username}'` : 'Login success', answer);
    // A login by one-time password passes no player on, even if the request has a name.
    if (otp) rememberPlayer(undefined);
    else if (username) rememberPlayer(username, password);
    return loggedInResult(answer);
  }

  private async changePassword(
    { username, password }: LoginRequest,
    newPassword: string,
  ): Promise<SessionResult> {
    const change = { username, password, newPassword, newPasswordConfirm: newPassword };
    const answer = asAnswer(
      await this._works.start(ChangePasswordService.changePassword(...clientCaller(), change)),
    );
    this.renewSessionData(answer);
    this.trace(`Password changed, username='${username}'`, answer);
    rememberPlayer(username, newPassword);
    return loggedInResult(answer);
  }

  private resend(note: string, change: (request: LoginRequest) => LoginRequest): Promise<SessionResult> {
    this.log(note);
    const { pending } = this;
    return pending ? this.login(change(pending.request), pending.hash) : this.raiseNothingPending();
  }

  /**
   * Compared at each read, so after a change of server the further steps find nothing to repeat.
   */
  private get pending(): PendingLogin | undefined {
    return this._pending?.server === CoreRestConfig.BASE ? this._pending : undefined;
  }

  private async processLoginError(thrown: unknown, request?: LoginRequest): Promise<SessionResult> {
    const error = errorOf(thrown);
    this.log(`Process error ${toJson(error)}`);
    // Codes in the table lead to a further step, such as a captcha, and leave the pending login in
    // place. All others end as a failure.
    const task = SESSION_TASKS.get(error.code);
    if (task) {
      this.log(`Run error task for '${error.code}'`);
      return task(error, request, this._works);
    }
    this.log(`Login failed '${error.code}'`);
    return this.fail(error, 'login error');
  }

  /** The failed login may have set parts of the session, so clear them. */
  private fail(error: SessionError, reason: string): SessionResult {
    // An overtaken call must not clear anything, because the session data may already belong to
    // the newer login that cancelled it.
    if (error.code !== WebSessionError.OVERTAKEN) this.clearSessionData(reason);
    return failedRequest(error);
  }

  private renewSessionData(answer: SessionAnswer): void {
    // The answer for this session is already here, so only other calls are cancelled.
    this._works.end();
    this._loggedIn = true;
    this._sessionId = answer.sid ?? '';
    // Replaces the contents, not the array, so code that holds `serverUrls` sees the new
    // addresses.
    this.serverUrls.splice(0, Infinity, ...SessionService.parseValidURLs(answer.channels ?? []));
    this._pending = undefined;
    // A logout owed by an earlier session must not end this new one at the next startup.
    settleLogout();
    this._playerShortId = String(answer.playerInfo?.shortId ?? '');
    // Needs the short id set just above.
    forgetOthersChoices(this._playerShortId);
    // Writes false if the answer has no such field, so the value of the previous player doesn't
    // remain.
    AppSettings.setRecord(Permissions.SETTING_P2P_TRANSFER_DISABLED, !!answer.p2pTransferDisabled);
    this._tokens.start(answer.tokenRefreshInterval);
    this.renewBaseData(answer);
  }

  private renewBaseData(answer: SessionAnswer): void {
    // Must be read before `_base` is replaced, since `modes` reads from it.
    const before = this.modes;
    this._answers.set(CoreRestConfig.BASE, answer);
    // Replaces the whole record. A field that is missing in the new answer is gone, not kept from
    // the old one.
    this._base = pick(answer, 'preAuthUrl', 'modes', 'languages', 'geoLocation', 'siteInfo');
    // Raised only if one of the two modes was switched on or off. Going from no modes to TEST
    // raises it, and a second answer with TEST doesn't.
    if (DEBUG_MODES.some(mode => before.includes(mode) !== this.modes.includes(mode)))
      this.callEvent(SimpleCall.DEBUG);
    // An answer without a token leaves the stored one as it is.
    if (answer.deviceToken && !CoreRestConfig.TYPED)
      storeDeviceToken((this._deviceToken = answer.deviceToken));
    ClientPermissions.instance.parse(answer.features);
    PopupWindows.instance.parse(answer.popUpWindows);
    const { walletFormatRules, numberFormatRule } = answer.formatRules ?? {};
    ClientCurrency.instance.parseSessionWallets(
      answer.walletInfo,
      walletFormatRules,
      numberFormatRule,
      answer.currencyRates,
    );
  }

  /**
   * Clears just the session. The base data, the short id and the pending login stay, so the pages
   * still work and a further step can be repeated.
   */
  private clearSessionData(reason: string): void {
    this.log(`Clear session data '${reason}'`);
    this._tokens.stop();
    this._loggedIn = false;
    this._sessionId = '';
    this.serverUrls.length = 0;
    try {
      AppInfo.main.sessionStorage?.clear();
    } catch {
      // If the page has no access to the storage, there is nothing to clear.
    }
  }

  private raise(result: SessionResult): SessionResult {
    // The caller still gets the result of an overtaken call, but listeners hear nothing of it.
    if (result.code !== WebSessionError.OVERTAKEN) this.callEvent(SimpleCall.ACTION, result);
    return result;
  }

  private async raiseSoon(result: SessionResult): Promise<SessionResult> {
    await Delay.stop(FRAME_MS);
    return this.raise(result);
  }

  /** No login waits for a further step: it was cancelled, or the player is logged in. */
  private raiseNothingPending(): Promise<SessionResult> {
    return this.raiseSoon(
      this._loggedIn ? { action: WebSessionAction.LOGGED_IN } : { ...networkFailure(), status: 0 },
    );
  }

  private trace(title: string, answer: SessionAnswer): void {
    // Works on a copy, so the session id and the device token stay out of the log while the answer
    // itself is unchanged. Missing values are not added.
    const masked = {
      ...answer,
      ...(answer.sid && { sid: '***' }),
      ...(answer.deviceToken && { deviceToken: '***' }),
    };
    QVLog.info(StringUtils.blockComments(`[web][session] ${title}`, masked, EXCLUDE_TRACE), this);
  }

  private log(text: string, level: 'info' | 'error' = 'info'): void {
    QVLog[level](`[web][session] ${text}`, this);
  }
}

/** Checks that an answer is a record. Public networks may answer every address with their own web page. */
function asAnswer(body: SessionAnswer): SessionAnswer {
  // A web page arrives as text and fails the first check. Null counts as "object" in `typeof`, so
  // it needs the second. Both end as a connection error.
  if (typeof body !== 'object' || !body) throw { code: WebSessionError.CONNECTION };
  return body;
}

/**
 * Without update information this is undefined, and spreading it into a result adds no field.
 */
const updateOf = ({ clientUpdateInfo: info }: SessionAnswer) =>
  info && { update: { ...info, current: info.version } };

const loggedInResult = (answer: SessionAnswer): SessionResult => ({
  action: WebSessionAction.LOGGED_IN,
  ...updateOf(answer),
  popUpNews: answer.popUpNews,
});
