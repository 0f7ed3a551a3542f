import { QVLog } from '../log/QVLog';
import { UrlUtils, type AddressParams } from './UrlUtils';
import { withoutOtp } from './withoutOtp';

export interface OpenOptions {
  /** The browser window, a new one when absent. */
  target?: string;
  params?: AddressParams;
  /** The part of the client that led to the page: a kind, or a kind, ":" and an id. */
  sourceReferrer?: string;
  /** Replaces the pop-up window description that belongs to the page. */
  customPopupWindowData?: unknown;
}

/** Decides how links are opened, and knows the address of the game server. */
export interface NavigateController {
  open(
    address: string,
    params?: AddressParams,
    target?: string,
    sourceReferrer?: string,
    popupWindowData?: unknown,
  ): Promise<unknown>;
  addInternalLinkHandler(handler: unknown): void;
  removeInternalLinkHandler(handler: unknown): void;
  host(): string | undefined;
}

/** Two points in a row, written out or escaped; addresses lose the line breaks and tabs between them. */
const LEADS_OUT = /((\.|%2e)[\t\n\r]*){2}/i;

let controller: NavigateController | undefined;

/** Opens web pages and builds addresses on the game server's web host. */
export class UrlNavigator {
  static setNavigateController(value: NavigateController): void {
    controller = value;
  }

  /**
   * Answers what the controller answers when it is done, such as "pending" or the page that it opened. Links come from
   * texts that anybody may have written: what would run code is not opened.
   */
  static open(address: string, options: OpenOptions = {}): Promise<unknown> {
    const { target, params, sourceReferrer, customPopupWindowData } = options;
    const details = params ? `\n${JSON.stringify(params)}` : '';
    QVLog.info(withoutOtp(`Open page: ${address} [t=${target}]${details}`), UrlNavigator);
    if (!UrlUtils.isSafeUrl(address)) {
      QVLog.warn(`The address is refused: ${withoutOtp(address)}`, UrlNavigator);
      return Promise.resolve();
    }
    return controller!.open(address, params, target, sourceReferrer, customPopupWindowData);
  }

  static addInternalLinkHandler(handler: unknown): void {
    controller?.addInternalLinkHandler(handler);
  }

  static removeInternalLinkHandler(handler: unknown): void {
    controller?.removeInternalLinkHandler(handler);
  }

  static getServiceUrl(path: string, params?: AddressParams | null): string {
    return UrlUtils.getServiceUrl(host(), path, params);
  }

  static getRedirectUrl(page: string, params?: AddressParams | null): string {
    return UrlUtils.getRedirectorUrl(host(), page, params);
  }

  static getNavigateUrl(address: string): string {
    return UrlUtils.getNavigateUrl(host(), address);
  }

  /** The address of a stored image; empty without a host or an id, and for one that leads out of the storage. */
  static getServerStorageUrl(id: string | number | null | undefined, server?: string | null): string {
    const base = server || controller?.host();
    return base && id && !LEADS_OUT.test(String(id)) ? `${base}/storage/${id}` : '';
  }

  static toString(): string {
    return '[- UrlNavigator -]';
  }
}

function host(): string {
  return controller?.host() ?? '';
}
