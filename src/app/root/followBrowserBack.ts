import type { EventCaller } from '../../core/events/EventCaller';
import { WebCall } from '../../shell/web/WebCall';
import type { BackButton } from './BackButton';
import type { PageRouter } from './PageRouter';

/** States in the browser's history: one for the client's own entry, and one for the entry below it. */
const CLIENT = 'client';
const BEHIND = 'behind';

/**
 * Makes the browser's back button close what is open, or go back one step. It does nothing on the lobby's first
 * screen. It leaves the client only from the login, at the second press.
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
  // Pages visited in a frame stay in the history after the frame has closed, and going back to them raises no event.
  web.addEvent(WebCall.CLOSED, comeFirst);
  window.addEventListener('popstate', ({ state }) => {
    if (state !== BEHIND) return;
    if (back.close() || router.atLobby || router.backAction() || back.warn()) return enter();
    // If the history has no earlier page, the player stays here, and the next tap restores the entry.
    window.addEventListener('pointerdown', enter, { once: true });
    history.back();
  });
}
