import type { EventCaller } from '../../core/events/EventCaller';
import { WebCall } from '../../shell/web/WebCall';
import type { BackButton } from './BackButton';
import type { PageRouter } from './PageRouter';

/** The states of the client's own entry in the browser's history, and of the one behind it. */
const CLIENT = 'client';
const BEHIND = 'behind';

/**
 * Makes the browser's back button close what is open, or go back one step. It does nothing on the lobby's first screen, and
 * leaves the client only from the login, when pressed again.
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
    if (back.close() || router.atLobby || router.backAction() || back.warn()) return enter();
    // Where nothing lies behind the client, the player stays.
    window.addEventListener('pointerdown', enter, { once: true });
    history.back();
  });
}
