/*
 * Connects the full-screen web page with the rest of the client through two groups of listeners.
 * Events of the web page drive the waiting lock, the overlay's content and the mute reason 'web'.
 * Actions from the page or from the overlay can close it, and the resulting CLOSED event then does
 * the tidying up, so a close needs no further steps where it is requested.
 */
import { SimpleCall } from '../../core/events/SimpleCall';
import { Subscriptions } from '../../core/events/Subscriptions';
import { QVLog } from '../../core/log/QVLog';
import type { ActionData } from '../../display/objects/ActionSupport';
import { NetworkServices } from '../../services/NetworkServices';
import { moneyCame } from '../../sessions/lobby/Lobby';
import type { IApplication } from '../../shell/pages/IApplication';
import { WaitingType } from '../../shell/pages/WaitingType';
import type { FullscreenWebView } from '../../shell/web/FullscreenWebView';
import { WebCall } from '../../shell/web/WebCall';
import type { WebOverlayScreen } from '../../shell/web/WebOverlayScreen';
import { WebViewSwitch, type WebViewRecord } from '../../shell/web/WebViewRecord';
import type { Muting } from './Muting';

/**
 * Actions from inside the web page that close it. The overlay's own listener accepts only CLOSE.
 */
const CLOSING_ACTIONS: readonly string[] = [SimpleCall.CLOSE, SimpleCall.CANCEL, SimpleCall.COMPLETE];

/** Updates the busy screen, the overlay and the sound when a web page opens or closes. */
export function followWebView(
  web: FullscreenWebView,
  overlay: WebOverlayScreen,
  application: IApplication,
  muting: Muting,
): void {
  // Loading and closing use the same waiting type, so either of them releases the lock that the
  // start of loading has set.
  const wait = (lock: boolean, reason: string) =>
    application.setWaiting(WaitingType.WAITING_TYPE_WEB_WAIT, lock, true, reason);
  const events = new Subscriptions();
  events.on(web, {
    [WebCall.START_LOADING]: () => wait(true, 'Webview start loading'),
    [WebCall.STOP_LOADING]: () => wait(false, 'Webview stop loading'),
    [WebCall.PREPARE]: (_type, _web, record: WebViewRecord) => overlay.switch(record),
    [WebCall.SHOW_TIME_IS_OVER]: () => web.close(WebViewSwitch.SLIDE),
    [WebCall.OPENED]: () => muting.set('web', true),
    [WebCall.CLOSED]: () => {
      muting.set('web', false);
      // A page can close before it has finished loading. Without this release, the lock from
      // START_LOADING would then depend on a STOP_LOADING that may not come.
      wait(false, 'Webview closed');
      overlay.switch();
      // The player may have made a deposit, and a dialog at a table may be waiting for it.
      const { lobby } = NetworkServices.networks;
      if (lobby) moneyCame(lobby);
    },
    [WebCall.ACTION]: (_type, _web, { action }: ActionData) => {
      QVLog.info(`[application] Webview action « ${action} »`, web);
      if (CLOSING_ACTIONS.includes(action)) web.close();
    },
  });
  events.on(overlay, {
    [SimpleCall.ACTION]: (_type, _overlay, data: ActionData) => {
      QVLog.info(`[application] Web overlay action « ${data.action} » [${String(data['overlay'])}]`, overlay);
      if (data.action === SimpleCall.CLOSE) web.close();
    },
  });
}
