import { KeyCode } from '../../display/input/KeyCode';
import { Hotkeys } from '../../display/input/Hotkeys';

/** Lets Escape close a web page that has the keyboard focus. This isn't possible for pages of other sites. */
export function hearEscape(frame: HTMLIFrameElement): void {
  const page = frame.contentDocument?.defaultView;
  for (const type of ['keydown', 'keyup'] as const) {
    page?.addEventListener(type, event => {
      if (event.code === KeyCode.ESCAPE && !event.defaultPrevented && !isWritten(event.target as HTMLElement))
        Hotkeys.eventListenerKey(event);
    });
  }
}

/**
 * True for a text field with content, which Escape would delete. Checkboxes, lists and buttons have a value,
 * too, but no text to lose.
 */
const isWritten = (target: HTMLElement) =>
  target.matches(':read-write') && !!('value' in target ? target.value : target.textContent);
