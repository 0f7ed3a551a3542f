import { Slot } from '../core/Slot';
import { CoreFormatIds } from './CoreFormatIds';
import type { FormatUnit } from './Formatter';
import { toText } from './templateValue';

export interface HotkeyNames<Key = any> {
  /** Returns the key combinations of an action. */
  getHotKey(action: string): readonly Key[] | null | undefined;
  prettyPrintKey(key: Key): string;
}

/** "hotkey": the name of an action's first shortcut, alone or in a template at "%key%". */
export class FormatUnitHotkey implements FormatUnit {
  static readonly KEY = '%key%';
  static readonly hotkeys = new Slot<HotkeyNames>('hotkeys');

  readonly id = CoreFormatIds.HOTKEY;

  format(action?: unknown, template?: unknown): string {
    const hotkeys = FormatUnitHotkey.hotkeys.optional;
    const key = hotkeys?.getHotKey(toText(action))?.[0];
    if (!hotkeys || key === undefined) return '';
    const name = hotkeys.prettyPrintKey(key);
    const text = template == null ? '' : toText(template);
    return text.includes(FormatUnitHotkey.KEY) ? text.replace(FormatUnitHotkey.KEY, () => name) : name;
  }
}
