import { Hotkeys, type HotkeyData } from '../../display/input/Hotkeys';
import { KeyboardCall } from '../../display/input/KeyboardCall';
import { HotkeyPokerAction } from '../../shell/tools/HotkeyPokerAction';
import type { BackButton } from '../root/BackButton';
import type { MobileApplication } from '../root/MobileApplication';

/** The keys of a debug launch. */
export function followDebugKeys(_application: MobileApplication, back: BackButton): void {
  Hotkeys.status.addEvent(KeyboardCall.HOTKEY, (_type, _registry, hotkey: HotkeyData) => {
    if (hotkey.action !== HotkeyPokerAction.DEBUG_BACK) return;
    back.press();
    hotkey.preventDefault?.();
  });
}
