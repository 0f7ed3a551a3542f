import { QVLog } from '../log/QVLog';
import { UrlUtils, type AddressParams } from './UrlUtils';
import { withoutOtp } from './withoutOtp';

export interface OpenOptions {
  /** Name of the browser window. If missing, a new window opens. */
  target?: string;
  params?: AddressParams;
  /** Part of the client that opens the page: a kind, or a kind, ":" and an id. */
  sourceReferrer?: string;
  /** Replaces the page's own description of its pop-up window. */
  customPopupWindowData?: unknown;
}

/** Decides how to open links, and knows the address of the game server. */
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

/** Two dots in a row, plain or escaped. Browsers ignore line breaks and tabs between them. */
const LEADS_OUT = /((\.|%2e)[\t\n\r]*){2}/i;

let controller: NavigateController | undefined;

/** Opens web pages and builds addresses on the game server's web host. */
export class UrlNavigator {
  static setNavigateController(value: NavigateController): void {
    controller = value;
  }

  /**
   * Opens an address and returns the controller's result, such as "pending" or the opened page. Links may
   * come from texts that anyone can write, so addresses that run code are refused.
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

  /**
   * Returns the address of a stored image. Empty if the host or the id is missing, or if the id points
   * outside the storage.
   */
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
