import { SimpleCall } from '../../core/events/SimpleCall';
import { Subscriptions } from '../../core/events/Subscriptions';
import { QVLog } from '../../core/log/QVLog';
import type { IApplication } from '../../shell/pages/IApplication';
import { SwitchPageType } from '../../shell/pages/SwitchPageType';
import type { FullscreenWebView } from '../../shell/web/FullscreenWebView';
import { WebCall } from '../../shell/web/WebCall';
import { WebViewSwitch } from '../../shell/web/WebViewRecord';

/** Shows the news page once the page and the lobby are ready. Then places the lobby behind it. */
export function showNews(web: FullscreenWebView, application: IApplication): void {
  const events = new Subscriptions();
  const toLobby = () => {
    QVLog.info('[application][web] Hidden switch to lobby', web);
    events.clear();
    application.processSwitching(SwitchPageType.INSTANTLY);
  };
  const giveUp = () => {
    events.clear();
    web.close(WebViewSwitch.INSTANTLY);
  };
  const tryOpen = () => {
    if (web.loading || !application.waitingToSwitch) return;
    QVLog.info('[application][web] Switch to light-box webview on login', web);
    events.clear();
    const shown = web.open(WebViewSwitch.FRONT);
    if (web.switching)
      return events.on(web, { [WebCall.STOP_SWITCHING]: toLobby, [WebCall.CLOSED]: toLobby });
    // If the page has failed or was closed, the lobby must not wait for it.
    if (!shown) giveUp();
    toLobby();
  };
  events.on(application, { [SimpleCall.WAITING]: tryOpen, [SimpleCall.CHANGE]: giveUp });
  events.on(web, { [WebCall.STOP_LOADING]: tryOpen });
}
