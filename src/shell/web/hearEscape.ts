import { KeyCode } from '../../display/input/KeyCode';
import { Hotkeys } from '../../display/input/Hotkeys';

/** Who has clicked a page types there. Escape still closes it, unless the page is another site's, which nobody hears. */
export function hearEscape(frame: HTMLIFrameElement): void {
  const page = frame.contentDocument?.defaultView;
  for (const type of ['keydown', 'keyup'] as const) {
    page?.addEventListener(type, event => {
      if (event.code === KeyCode.ESCAPE && !event.defaultPrevented && !isWritten(event.target))
        Hotkeys.eventListenerKey(event);
    });
  }
}

/** What stands in a field would be lost. */
const isWritten = (target: EventTarget | null) => !!target && 'value' in target && !!target.value;
