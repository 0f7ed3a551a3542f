import { EventsUtils } from '../../display/input/EventsUtils';
import { HotkeyCoreAction } from '../../display/input/HotkeyCore';
import { Hotkeys, type HotkeyData } from '../../display/input/Hotkeys';
import { KeyboardCall } from '../../display/input/KeyboardCall';
import type { BackButton } from './BackButton';
import type { MobileApplication } from './MobileApplication';
import type { PageRouter } from './PageRouter';

/** Makes Escape close what "back" closes, or go back from a screen that covers another. It never leaves a page. */
export function followEscape(
  back: Pick<BackButton, 'close'>,
  application: Pick<MobileApplication, 'screens'>,
  router: Pick<PageRouter, 'backAction'>,
): void {
  Hotkeys.status.addEvent(KeyboardCall.HOTKEY, (_type, _registry, hotkey: HotkeyData) => {
    // The control with the focus may have handled the key itself.
    if (hotkey.action !== HotkeyCoreAction.CANCEL || EventsUtils.propagationStopped(hotkey)) return;
    if (back.close() || (application.screens > 1 && router.backAction())) hotkey.preventDefault?.();
  });
}
