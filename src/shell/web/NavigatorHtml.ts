/*
 * Sorts every address that the client is asked to open into internal, mail, absolute or relative,
 * in that order, and passes it to the matching step. Subclasses decide what counts as internal and
 * carry out the internal, absolute and relative steps, while mail links go straight to the
 * browser. `openPage` is the step that subclasses can override to show a page elsewhere, and by
 * default it also ends in `openInBrowser`. The set of handlers is only filled and emptied here;
 * using it is left to subclasses.
 */
import type { NavigateController } from '../../core/addresses/UrlNavigator';
import { UrlUtils, type AddressParams } from '../../core/addresses/UrlUtils';
import { withoutOtp } from '../../core/addresses/withoutOtp';
import { AppInfo } from '../../core/environment/AppInfo';
import { QVLog } from '../../core/log/QVLog';
import type { PopupWindow } from '../../services/rest/answers';

/** A link that the client was asked to open. */
export interface Link {
  readonly address: string;
  readonly params: Record<string, unknown>;
  readonly target?: string | undefined;
  readonly referrer?: string | undefined;
  readonly popup?: PopupWindow | undefined;
}

/** A part of the client that opens "/go/" links. It returns nothing or false if it can't open a link. */
export interface InternalLinkHandler {
  handleInternalLink(
    id: string,
    params: AddressParams,
    target?: string,
    referrer?: string,
    address?: string,
  ): unknown;
}

/**
 * Matches only at the start, in either case, so a web address that contains "mailto:" further on
 * is no mail link.
 */
const MAIL = /^mailto:/i;

/** Finds out the type of each link, and opens pages in the browser. */
export abstract class NavigatorHtml implements NavigateController {
  /**
   * A set, so adding the same handler twice has no further effect.
   */
  protected readonly _handlers = new Set<InternalLinkHandler>();
  private _anchor: HTMLAnchorElement | undefined;

  abstract host(): string;
  protected abstract isInternalLink(address: string): boolean;
  protected abstract redirectInternalLink(link: Link): Promise<unknown>;

  async open(
    address: string,
    params?: AddressParams,
    target?: string,
    referrer?: string,
    popup?: unknown,
  ): Promise<unknown> {
    // The parameters are copied, because subclasses may add their own and the caller's object must
    // not change.
    const link = {
      address,
      params: { ...params },
      target,
      referrer,
      popup: popup as PopupWindow | undefined,
    };
    // Tested first, so an address that is both internal and absolute stays inside the client.
    if (this.isInternalLink(address)) return this.redirectInternalLink(link);
    if (MAIL.test(address)) return this.openInBrowser(address, target);
    return UrlUtils.isAbsoluteUrl(address)
      ? this.redirectAbsoluteLink(link)
      : this.redirectRelativeLink(link);
  }

  addInternalLinkHandler(handler: InternalLinkHandler): void {
    this._handlers.add(handler);
  }

  removeInternalLinkHandler(handler: InternalLinkHandler): void {
    this._handlers.delete(handler);
  }

  toString(): string {
    return `[- ${this.constructor.name} -]`;
  }

  /** Opens one of the operator's pages. The address is the page's id. */
  protected abstract redirectRelativeLink(link: Link): Promise<unknown>;
  protected abstract redirectAbsoluteLink(link: Link): Promise<unknown>;

  protected async openPage(address: string, target?: string): Promise<unknown> {
    return this.openInBrowser(address, target);
  }

  private openInBrowser(address: string, target = '_blank'): unknown {
    QVLog.info(`[navigator] Open web browser: ${withoutOtp(address)}`, this);
    // In a container the requested target is ignored, and "_system" asks for the phone's own
    // browser.
    if (AppInfo.isContainer) return window.open(address, '_system');
    // One link element serves all calls. It is never added to the document, as a click event opens
    // its address anyway. `noopener` keeps the new page from reaching the client through
    // `window.opener`.
    this._anchor ??= document.createElement('a');
    Object.assign(this._anchor, { href: address, target: target || '_blank', rel: 'noopener noreferrer' });
    this._anchor.dispatchEvent(new MouseEvent('click', { bubbles: true, cancelable: true }));
    return undefined;
  }
}
