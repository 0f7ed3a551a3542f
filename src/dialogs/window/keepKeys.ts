import type { HotkeyData } from '../../display/input/Hotkeys';

/** Those that lead through any screen, and the tester's. */
const COMMON = /^(core|debug)/;

/** What has a shade keeps the keys from what lies under it, as it does with touches. */
export function keepKeys({ modal }: { readonly modal: number }, hotkey: HotkeyData): void {
  if (!(modal > 0) || COMMON.test(hotkey.action)) return;
  hotkey.stopPropagation?.();
  hotkey.preventDefault?.();
}
