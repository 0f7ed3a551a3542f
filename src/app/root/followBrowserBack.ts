import type { EventCaller } from '../../core/events/EventCaller';
import { isPlaying } from '../../sessions/table/isPlaying';
import { WebCall } from '../../shell/web/WebCall';
import type { BackButton } from './BackButton';
import type { PageRouter } from './PageRouter';

/** The states of the client's own entry in the browser's history, and of the one behind it. */
const CLIENT = 'client';
const BEHIND = 'behind';

/**
 * The browser's back button closes what is open and goes back a page. It leaves the client only from its first one, and
 * only when pressed again; who is in a game is asked whether to log out.
 */
export function followBrowserBack(
  back: Pick<BackButton, 'close' | 'warn'>,
  router: Pick<PageRouter, 'atLobby' | 'backAction'>,
  web: EventCaller,
): void {
  const comeFirst = () => {
    history.replaceState(BEHIND, '');
    history.pushState(CLIENT, '');
  };
  const enter = () => {
    if (history.state !== CLIENT) comeFirst();
  };
  enter();
  // What was visited in a frame stays in the history without it, and going back there tells nobody.
  web.addEvent(WebCall.CLOSED, comeFirst);
  window.addEventListener('popstate', ({ state }) => {
    if (state !== BEHIND) return;
    if (back.close() || ((!router.atLobby || isPlaying()) && router.backAction()) || back.warn())
      return enter();
    // Where nothing lies behind the client, the player stays.
    window.addEventListener('pointerdown', enter, { once: true });
    history.back();
  });
}
