import { KeyCode } from '../../display/input/KeyCode';
import { Hotkeys } from '../../display/input/Hotkeys';

/** Who has clicked a page types there. Escape still closes it, unless the page is another site's, which nobody hears. */
export function hearEscape(frame: HTMLIFrameElement): void {
  const page = frame.contentDocument?.defaultView;
  for (const type of ['keydown', 'keyup'] as const) {
    page?.addEventListener(type, event => {
      if (event.code === KeyCode.ESCAPE && !event.defaultPrevented && !isWritten(event.target as HTMLElement))
        Hotkeys.eventListenerKey(event);
    });
  }
}

/** What stands in a field would be lost. A box to tick, a list and a button have a value, too, but nothing is written there. */
const isWritten = (target: HTMLElement) =>
  target.matches(':read-write') && !!('value' in target ? target.value : target.textContent);
