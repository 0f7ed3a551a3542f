import type { HotkeyData } from '../../display/input/Hotkeys';

/** Keys that work on every screen, and those for testers. */
const COMMON = /^(core|debug)/;

/** Stops keys from reaching the views below a modal dialog, because touches don't reach them either. */
export function keepKeys({ modal }: { readonly modal: number }, hotkey: HotkeyData): void {
  if (!(modal > 0) || COMMON.test(hotkey.action)) return;
  hotkey.stopPropagation?.();
  hotkey.preventDefault?.();
}
