/*
 * Screens addresses before they leave the client: absolute URLs and mailto addresses go to a new
 * window, and others end in a logged warning.
 */
import type { NavigateController } from '../core/addresses/UrlNavigator';
import { UrlUtils, type AddressParams } from '../core/addresses/UrlUtils';
import { QVLog } from '../core/log/QVLog';

const MAIL = /^mailto:/i;

/** Opens web pages and mails, and nothing else, in windows of their own. */
export class PageOpener implements NavigateController {
  async open(address: string, params?: AddressParams): Promise<void> {
    if (UrlUtils.isAbsoluteUrl(address) || MAIL.test(address)) {
      // With "noopener" the new page gets no reference back to this window.
      window.open(UrlUtils.packParmsToUrl(address, params), '_blank', 'noopener');
    } else {
      QVLog.warn('Only web pages and mails can be opened', this);
    }
  }

  addInternalLinkHandler(): void {}

  removeInternalLinkHandler(): void {}

  host(): string {
    return location.origin;
  }

  toString(): string {
    return '[- PageOpener -]';
  }
}
