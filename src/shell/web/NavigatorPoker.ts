import { dropOtp } from '../../core/addresses/dropOtp';
import { parseUrlParams } from '../../core/addresses/parseUrlParams';
import { UrlUtils, type AddressParams } from '../../core/addresses/UrlUtils';
import { withoutOtp } from '../../core/addresses/withoutOtp';
import { AppInfo } from '../../core/environment/AppInfo';
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import { Lang } from '../../format/locale/Lang';
import { ClientCurrency } from '../../format/money/ClientCurrency';
import { UiReferrer } from '../../net/vocabulary/views/UiReferrer';
import { INTERNAL_LINKS_AUTHORIZED, PokerInternalLinks } from '../../net/vocabulary/web/PokerInternalLinks';
import { PokerWebLinks } from '../../net/vocabulary/web/PokerWebLinks';
import { NetworkServices } from '../../services/NetworkServices';
import type { PopupWindow } from '../../services/rest/answers';
import { PopupWindows } from '../../services/session/PopupWindows';
import type { SessionResult } from '../../services/session/SessionResult';
import { WebSessionAction } from '../../services/session/WebSessionAction';
import { NavigatorHtml, type InternalLinkHandler, type Link } from './NavigatorHtml';
import { referrerOf } from './referrerOf';

const MARKER = '/go/';
/** Key in the session storage. It keeps the waiting link while the page reloads. */
const KEPT_LINK = 'pendingLink';
const INTERNAL_LINKS: readonly string[] = Object.values(PokerInternalLinks);
/** Internal links that open the operator's page with the same name. */
const WEB_PAGES: readonly string[] = [
  PokerWebLinks.DEPOSIT,
  PokerWebLinks.REGISTER,
  PokerWebLinks.PROFILE,
  PokerWebLinks.MYLIMITS,
  PokerWebLinks.LAUNCH_CASINO_GAME,
];

/** The client sets these parameters itself: the target of the redirect, and the player's one-time code. */
const OWN_PARAMS = /^(to|otp)$/i;

/**
 * Handles links into the client, the link that waits for the login, and the operator's pages with their
 * pop-up windows.
 */
export abstract class NavigatorPoker extends NavigatorHtml implements InternalLinkHandler {
  static readonly INTERNAL_MARKER = MARKER;
  static readonly PARAM_CLIENT = 'client';
  static readonly PARAM_LANG = 'LANG';

  private _pending: Link | undefined;
  /** True once the application can open links. */
  private _ready = false;

  constructor() {
    super();
    this._pending = takeKeptLink();
    window.addEventListener('pagehide', () => keepLink(this._pending));
    this._handlers.add(this);
    NetworkServices.session.addEvent(SimpleCall.ACTION, this.handleLoggedIn, this);
    NetworkServices.connection.addEvent(SimpleCall.VALID, this.handleLoggedIn, this);
  }

  protected abstract openPopUp(address: string, popup: PopupWindow): Promise<unknown>;

  host(): string {
    return NetworkServices.connection.url;
  }

  /** Call this when the application is ready. Opens the link that the client was started with. */
  start(): void {
    this._ready = true;
    void this.tryExecutePendingLink();
  }

  override addInternalLinkHandler(handler: InternalLinkHandler): void {
    super.addInternalLinkHandler(handler);
    void this.tryExecutePendingLink(handler);
  }

  handleInternalLink(id: string, given: AddressParams, target?: string): boolean {
    if (!WEB_PAGES.includes(id)) return false;
    const params = { ...given };
    if (id === PokerWebLinks.LAUNCH_CASINO_GAME)
      params['walletCCode'] = ClientCurrency.instance.preferredWallet?.code ?? 'FREE';
    void this.redirectRelativeLink({ address: id, params, target });
    return true;
  }

  /** Opens only links into the client, because anyone can create an address with a start link. */
  protected processInitialLink(address: string): void {
    if (!address) return;
    const referrer = referrerOf(address) ?? UiReferrer.WEB;
    QVLog.info(`Open initial link: ${withoutOtp(address)}, sourceReferrer=${referrer}`, this);
    if (this.isInternalLink(address)) this._pending = { address, params: {}, referrer };
    // Remove the link from the address, so that a reload doesn't follow it again. The login may cause a
    // reload.
    const own = new URL(location.href);
    const rest = (part: string) =>
      part
        .slice(1)
        .split('&')
        .filter(entry => !entry.startsWith('open-link='))
        .join('&');
    own.search = rest(own.search);
    own.hash = rest(own.hash);
    history.replaceState(history.state, '', own);
  }

  protected isInternalLink(address: string): boolean {
    return address.startsWith(MARKER);
  }

  protected async redirectInternalLink(link: Link, only?: InternalLinkHandler): Promise<unknown> {
    const { address, target, referrer } = link;
    const [name = '', ...query] = address.slice(MARKER.length).split('?');
    const id = name.toLowerCase();
    if (!INTERNAL_LINKS.includes(id)) {
      if (link === this._pending) this._pending = undefined;
      return this.redirectRelativeLink(link);
    }
    if (INTERNAL_LINKS_AUTHORIZED.includes(id) && !NetworkServices.session.sessionId) {
      this._pending = link;
      return 'pending';
    }
    const params = { ...link.params, ...parseUrlParams(query.join('?')) };
    for (const handler of only ? [only] : this._handlers) {
      const wasPending = link === this._pending;
      const answer = handler.handleInternalLink(id, params, target, referrer, address);
      // Two retries may run at the same time. Don't wait for a result that is already there, so that only one
      // of them opens the link.
      const result: unknown = answer instanceof Promise ? await answer : answer;
      if (!result && (!wasPending || link === this._pending)) continue;
      if (this._pending?.address === address) {
        QVLog.info(`[navigator] Pending link executed: ${withoutOtp(address)}`, this);
        this._pending = undefined;
      }
      return result === true ? undefined : result;
    }
    const missing = `[navigator] Internal link handler wasn't found for url ${withoutOtp(address)}`;
    if (link === this._pending) QVLog.info(missing, this);
    else QVLog.warn(missing, this);
    // Keep the link until the lobby has opened.
    if (!NetworkServices.networks.lobby?.opened) this._pending = link;
    return undefined;
  }

  protected redirectRelativeLink({ address, params, target, popup }: Link): Promise<unknown> {
    const popups = PopupWindows.instance;
    const page = dropOtp(address);
    const given = Object.entries(params).filter(([name]) => !OWN_PARAMS.test(name));
    const all = {
      ...Object.fromEntries(given),
      [NavigatorPoker.PARAM_CLIENT]: AppInfo.clientType,
      [NavigatorPoker.PARAM_LANG]: Lang.locale,
    };
    const whole = UrlUtils.getRedirectorUrl(this.host(), encodeURIComponent(page), encoded(all));
    popup ??= page.startsWith('/') ? popups.getPopupByUrl(page) : popups.getPopupById(page);
    return popup ? this.openPopUp(whole, popup) : this.openPage(whole, target);
  }

  protected redirectAbsoluteLink({ address: given, target, popup }: Link): Promise<unknown> {
    const address = dropOtp(given);
    popup ??= PopupWindows.instance.getPopupByUrl(address);
    return popup ? this.openPopUp(address, popup) : this.openPage(address, target);
  }

  /**
   * Adds a one-time code to the operator's own addresses. Anyone with the code can log in as the player, so
   * no other site may get it.
   */
  protected async addOTPToUrl(address: string): Promise<string> {
    if (!staysWithOperator(address)) return address;
    const code = (await NetworkServices.session.createOtp())?.accessToken;
    return code ? UrlUtils.packParmsToUrl(address, encoded({ otp: code })) : address;
  }

  private handleLoggedIn(_type: string, _target: unknown, result: SessionResult | null): void {
    if (result?.action === WebSessionAction.LOGGED_IN) void this.tryExecutePendingLink();
    // After a logout by the player, forget the link: the next player has not asked for it.
    else if (result?.action === WebSessionAction.LOGGED_OUT && !result.serverCode) this._pending = undefined;
  }

  private async tryExecutePendingLink(only?: InternalLinkHandler): Promise<void> {
    if (!this._pending || !this._ready) return;
    QVLog.info(`[navigator] Try execute pending link: ${withoutOtp(this._pending.address)}`, this);
    await this.redirectInternalLink(this._pending, only);
  }
}

/** True if an address, and each address that it redirects to, belongs to the operator. */
function staysWithOperator(address: string): boolean {
  if (!PopupWindows.instance.isOperatorAddress(address)) return false;
  const query = new URLSearchParams(/\?([^#]*)/.exec(address)?.[1]);
  return Array.from(query).every(
    ([name, value]) => !value || !/^to$/i.test(name) || staysWithOperator(value),
  );
}

/** Encodes names and values, because both may come from a link. */
function encoded(params: AddressParams): AddressParams {
  const given = Object.entries(params).filter(([, value]) => value);
  return Object.fromEntries(given.map(pair => pair.map(text => encodeURIComponent(String(text)))));
}

/**
 * Stores the waiting link. Without one, removes the stored link, so that a reload doesn't follow it again.
 */
function keepLink(link: Link | undefined): void {
  try {
    if (link) sessionStorage.setItem(KEPT_LINK, JSON.stringify(link));
    else sessionStorage.removeItem(KEPT_LINK);
  } catch (error) {
    QVLog.warn(`[navigator] Pending link can't be kept: ${String(error)}`, NavigatorPoker);
  }
}

function takeKeptLink(): Link | undefined {
  try {
    const text = sessionStorage.getItem(KEPT_LINK);
    sessionStorage.removeItem(KEPT_LINK);
    return text ? (JSON.parse(text) as Link) : undefined;
  } catch {
    return undefined;
  }
}
