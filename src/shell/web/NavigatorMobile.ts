/*
 * Chooses where a page opens on a phone and prepares its address for that place. Relative and
 * absolute links are first reported to the container's attribution manager, if there is one, and
 * then go on to the parent class. `openPopUp` picks the view for a popup window, and `openPage`
 * handles plain pages, including popups that ask for no view. Both add a one-time code for a
 * logged-in player, and addresses are logged without such codes. `WindowMessageService` is told of
 * a browser window that may send messages to the client.
 */
import { withoutOtp } from '../../core/addresses/withoutOtp';
import { ContainerCall } from '../../core/container/ContainerCall';
import { AppInfo } from '../../core/environment/AppInfo';
import { Interfaces } from '../../core/events/Interfaces';
import { QVLog } from '../../core/log/QVLog';
import { Resolution } from '../../display/stage/Resolution';
import { PokerWebLinks } from '../../net/vocabulary/web/PokerWebLinks';
import { PopupWindowType } from '../../net/vocabulary/web/PopupWindowType';
import { phoneContainer, type InAppWindow } from '../../services/containers';
import { NetworkServices } from '../../services/NetworkServices';
import type { PopupWindow } from '../../services/rest/answers';
import { PopupWindows } from '../../services/session/PopupWindows';
import type { Link } from './NavigatorHtml';
import { NavigatorPoker } from './NavigatorPoker';
import { SafariView } from './SafariView';
import type { WebViewRecord } from './WebViewRecord';
import { WindowMessageService } from './WindowMessageService';

/** The login opens the news box itself, when the lobby behind it is ready. */
const LIGHT_BOX = {
  overlay: 'skip',
  animation: 'manual',
  close: 'front',
  action: 'openLightNewsBox',
} as const;

const IN_APP_OPTIONS =
  'location=yes,hideurlbar=yes,closebuttoncolor=#FFFFFF,toolbarcolor=#010101,toolbartranslucent=no,hardwareback=no,' +
  'hidenavigationbuttons=yes,zoom=no,fullscreen=no,presentationstyle=pagesheet,shouldPauseOnSuspend=yes';

/**
 * Script for each page of the in-app browser. It sends the page's messages to the container, because they
 * would be lost otherwise.
 */
const REROUTE_MESSAGES = `try {
  window.postMessage = data => window.containerChannel.postMessage(typeof data === 'string' ? data : JSON.stringify(data));
} catch {}`;

/**
 * Opens pages as phones do: in the web view, the in-app browser, the phone's built-in view, or a new window.
 */
export class NavigatorMobile extends NavigatorPoker {
  constructor(initialLink = '') {
    super();
    this.processInitialLink(initialLink);
  }

  protected override async redirectRelativeLink(link: Link): Promise<unknown> {
    const attribution = phoneContainer()?.appsFlyerManager;
    const { address, params } = link;
    // The event is logged before the ids are added, and the redirect waits until the UID has
    // arrived. The changed `params` travel on in the copied link, but the caller's popup doesn't.
    if (attribution) {
      params['pageId'] = address;
      attribution.logEvent(`UrlNavigator open: ${address}`, params);
      params['appsflyer_id'] = await attribution.getUID();
      if (AppInfo.os('ios')) params['appsflyer_app_id'] = attribution.getAppId();
    }
    return super.redirectRelativeLink({ ...link, popup: undefined });
  }

  protected override redirectAbsoluteLink(link: Link): Promise<unknown> {
    // Only the report loses the one-time code. The parent class gets the link unchanged.
    const url = withoutOtp(link.address);
    phoneContainer()?.appsFlyerManager?.logEvent(`UrlNavigator navigate: ${url}`, {
      target: link.target,
      url,
    });
    return super.redirectAbsoluteLink(link);
  }

  protected async openPopUp(address: string, { id, frame }: PopupWindow): Promise<unknown> {
    // Closed before anything is awaited, so a view from an earlier popup doesn't stay over the new
    // one.
    SafariView.close();
    const known = AppInfo.isContainer3D && NetworkServices.session.loggedIn;
    const lightBox = id === PokerWebLinks.LIGHT_BOX;
    // For a logged-in player in the 3D container, an in-app popup is raised to the native view,
    // except for the light box. If that view turns out to be unavailable, the step below turns it
    // back into an in-app popup. A player who isn't logged in keeps the requested frame.
    let kind = known && frame === PopupWindowType.IN_APP && !lightBox ? PopupWindowType.NATIVE_VIEW : frame;
    if (kind === PopupWindowType.NATIVE_VIEW && !(await this.isSafariViewAvailable())) {
      QVLog.info('[web] SafariWebView not available', this);
      kind = PopupWindowType.IN_APP;
    }
    // Must come before the code is added, because `openPage` decides by itself whether the address
    // needs one. Otherwise an address could get two.
    if (!kind) return this.openPage(address);
    if (known) address = await this.addOTPToUrl(address);
    if (kind === PopupWindowType.IN_APP) return this.openInAppBrowser(address);
    if (kind === PopupWindowType.NATIVE_VIEW) return SafariView.open(address);
    const web = Interfaces.cast(Resolution.web, 'IWebView');
    // The light box values are spread last so that they replace the defaults. For other popups
    // `false` is spread, which adds nothing.
    const record: WebViewRecord = {
      url: address,
      overlay: 'close',
      animation: 'front',
      ...(lightBox && LIGHT_BOX),
    };
    // The news must not replace a page that the player has opened.
    if (lightBox && web?.active && !web.locked) return undefined;
    // With the animation "manual", the light box is loaded but stays hidden until `open` is called
    // on the web view.
    web?.navigate(record);
    return web;
  }

  /**
   * In a container, only redirect pages and known popups get a one-time code, and only after
   * login. In a mobile browser, the operator's pages open in a window named after the address
   * without its code, so opening the same address again reuses that window.
   */
  protected override async openPage(address: string, target?: string): Promise<unknown> {
    if (AppInfo.isContainer) {
      const redirected = address.includes('/client-redirect') || PopupWindows.instance.getPopupByUrl(address);
      if (redirected && NetworkServices.session.loggedIn) address = await this.addOTPToUrl(address);
    } else if (AppInfo.mobile && PopupWindows.instance.isOperatorAddress(address)) {
      // Only the operator's own pages may keep a reference to the client and send messages to it.
      const opened = window.open(address, withoutOtp(address));
      // Registered right after opening, before the new page has had time to send a message.
      WindowMessageService.instance.expect(opened);
      return opened;
    }
    return super.openPage(address, target);
  }

  /**
   * Turns the callback into a promise. Without a container or a native view, the answer is false
   * at once.
   */
  private isSafariViewAvailable(): Promise<boolean> {
    const view = phoneContainer()?.nativeView;
    return new Promise(answer => (view ? view.isAvailable(answer) : answer(false)));
  }

  private openInAppBrowser(address: string): InAppWindow | undefined {
    QVLog.info(`[web][inapp] Start '${withoutOtp(address)}'`, this);
    const browser = phoneContainer()?.inAppBrowser.open(address, '_blank', IN_APP_OPTIONS);
    if (!browser) return undefined;
    // Hides the client behind the in-app browser until the player leaves it. It is added only once
    // the browser exists, because only the browser's `exit` event removes it.
    const cover = document.createElement('div');
    cover.style.cssText = 'position:fixed;inset:0;margin:0;padding:0;background:#010101;z-index:1111';
    document.body.append(cover);
    // Each loaded page has a fresh `window`, so the replaced `postMessage` is lost and has to be
    // set again after every load.
    browser.addEventListener('loadstop', () => browser.executeScript({ code: REROUTE_MESSAGES }));
    browser.addEventListener('exit', () => {
      cover.remove();
      document.dispatchEvent(new Event(ContainerCall.REMOVE_STATUS_BAR));
    });
    return browser;
  }
}
