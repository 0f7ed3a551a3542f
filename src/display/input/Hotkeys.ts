/*
 * Turns window key events into named actions. Each browser event is copied into a pooled record
 * and reduced to a key text such as "Ctrl+KeyA", and the actions whose registered keys have the
 * same text are raised as hotkey events on one shared event caller. The mode of an action decides
 * whether the press, its repeats or the release count, and two sets remember what has fired and
 * what is still held. Locking stops all matching, while a disabled group stops the actions that
 * begin with its id. Records, lists and event data go back to their pools once the listeners have
 * run.
 */
import { Lang } from '../../format/locale/Lang';
import { AppInfo } from '../../core/environment/AppInfo';
import { EventCaller } from '../../core/events/EventCaller';
import { QVLog } from '../../core/log/QVLog';
import { EventsUtils, type StoppableEvent } from './EventsUtils';
import { HotkeyCoreConfig, HotkeyMode, HotkeySystemGroups } from './HotkeyCore';
import { KeyboardCall } from './KeyboardCall';

/** Key names in key texts. */
export const KeyName = {
  CTRL: 'Ctrl',
  ALT: 'Alt',
  SHIFT: 'Shift',
  ENTER: 'Enter',
  CMD: 'Cmd',
  SPACE: 'Space',
  BACKSPACE: 'Backspace',
  ESC: 'Esc',
  /** Only a modifier key. */
  EMPTY: 'Empty',
} as const;

/** Key with its modifiers. */
export interface HotkeyKey {
  ctrlKey: boolean;
  altKey: boolean;
  shiftKey: boolean;
  metaKey: boolean;
  /** The name that is compared. */
  value: string;
  /** The key text, such as "Ctrl+KeyA". */
  config: string;
}

/** Key event. These objects are used again, so copy the values that you need later. */
export interface KeyRecord extends HotkeyKey {
  source: 'down' | 'up';
  isComposing: boolean;
  location: number;
  repeat: boolean;
  key: string;
  code: string;
}

export interface HotkeyData extends StoppableEvent {
  action: string;
  key: HotkeyKey & Partial<KeyRecord>;
}

export interface HotkeyOptions {
  /**
   * Without a mode the action fires once on key down.
   */
  readonly mode?: HotkeyMode;
}

interface HotkeyAction {
  keys: HotkeyKey[];
  readonly options: HotkeyOptions;
}

/**
 * The order here is the order in key texts, so "Shift+Ctrl+KeyA" and "Ctrl+Shift+KeyA" both become
 * "Ctrl+Shift+KeyA" and compare as equal.
 */
const MODIFIERS = [
  ['ctrlKey', KeyName.CTRL],
  ['altKey', KeyName.ALT],
  ['shiftKey', KeyName.SHIFT],
  ['metaKey', KeyName.CMD],
] as const;

const newKeyRecord = (): KeyRecord => ({
  source: 'down',
  ctrlKey: false,
  altKey: false,
  shiftKey: false,
  metaKey: false,
  isComposing: false,
  location: 0,
  repeat: false,
  key: '',
  code: '',
  value: '',
  config: '',
});

/**
 * An object is taken out of its pool while in use, so a key event raised inside a listener gets a
 * different one.
 */
const keyPool: KeyRecord[] = [];
const listPool: string[][] = [];
const dataPool: HotkeyData[] = [];

/** Converts the key events of the window into actions such as "coreMainAction". */
export class Hotkeys {
  /**
   * Holds the names used in key texts ("Ctrl") as well as those reported by browsers ("Control",
   * "Meta"), because both are checked against this list.
   */
  static readonly MODIFIERS_KEYS: readonly string[] = ['Alt', 'AltGraph', 'Ctrl', 'Control', 'Shift', 'Meta'];
  static readonly CODE_NUMPAD = 'Numpad';
  static readonly CODE_REDIRECTS: Partial<Record<string, string>> = { Equal: 'Plus' };
  /** By the character of a key on the numeric keypad. */
  static readonly NUMPAD_REDIRECTS: Partial<Record<string, string>> = {
    '/': 'Slash',
    '+': 'Plus',
    '-': 'Minus',
    '*': 'Multiply',
  };
  static readonly WORDS_TO_SYMBOLS: Partial<Record<string, string>> = {
    Minus: "' - '",
    Plus: "' + '",
    Slash: "' / '",
    Backslash: "' \\ '",
    Comma: "' < '",
    Period: "' > '",
    Backquote: "' ~ '",
    Multiply: "' * '",
  };

  private static readonly _keys = new Map<string, HotkeyAction>();
  /**
   * Group ids with their state. A group that was never set counts as enabled.
   */
  private static readonly _groups = new Map<string, boolean>();
  private static _locked = false;
  /**
   * Key text of the previous key event. A different text means that another press has begun.
   */
  private static _lastKey = '';
  /** Actions that fired during the current press. */
  private static readonly _pressModeHash = new Set<string>();
  /** "switch" actions whose key is pressed. */
  private static readonly _switchModeHash = new Set<string>();
  private static _status: EventCaller | undefined;

  /** Raises the hotkey events. The first access starts the key listeners. */
  static get status(): EventCaller {
    return Hotkeys._status ?? Hotkeys.init();
  }

  static init(): EventCaller {
    if (Hotkeys._status) return Hotkeys._status;
    // Set before the core actions are registered, so that replacing an action that already exists
    // can raise the change event.
    const status = (Hotkeys._status = new EventCaller());
    window.addEventListener('keydown', Hotkeys.eventListenerKey);
    window.addEventListener('keyup', Hotkeys.eventListenerKey);
    document.addEventListener('visibilitychange', Hotkeys.eventListenerVisibility);
    window.addEventListener('blur', Hotkeys.eventListenerBlur);
    for (const [action, keys, mode] of HotkeyCoreConfig) {
      Hotkeys.register(action, keys, mode ? { mode } : {});
    }
    return status;
  }

  /**
   * Replaces the keys and the options of an existing action. The change event is raised for a
   * known action even if its keys stay the same.
   */
  static register(action: string, keys: string | HotkeyKey[], options: HotkeyOptions = {}): void {
    const known = Hotkeys._keys.has(action);
    Hotkeys._keys.set(action, { keys: readKeys(keys), options });
    if (known) Hotkeys._status?.callEvent(KeyboardCall.CHANGE, action);
  }

  /** Sets new keys for an action. Returns true if they have changed. */
  static update(action: string, keys?: string | HotkeyKey[] | null): boolean {
    const record = Hotkeys._keys.get(action);
    if (!record) return false;
    const old = Hotkeys.parseFromKeys(record.keys);
    // Missing keys give an empty list, so the action stays registered but no key triggers it. Its
    // options are kept.
    record.keys = readKeys(keys);
    if (Hotkeys.parseFromKeys(record.keys) === old) return false;
    Hotkeys._status?.callEvent(KeyboardCall.CHANGE, action);
    return true;
  }

  static remove(action: string): boolean {
    return Hotkeys._keys.delete(action);
  }

  /** Enables or disables all actions whose ids begin with this group id. */
  static group(id: string, enabled: boolean): void {
    // The system groups are stored as enabled whatever the caller asks for.
    const state = enabled || HotkeySystemGroups.includes(id);
    if (Hotkeys._groups.get(id) === state) return;
    Hotkeys._groups.set(id, state);
    for (const action of Hotkeys._keys.keys()) {
      if (action.startsWith(id)) Hotkeys._status?.callEvent(KeyboardCall.CHANGE, action);
    }
  }

  static isHotkeyEnabled(action: string): boolean {
    // One disabled group is enough to disable an action, even if a longer matching id is enabled.
    for (const [id, enabled] of Hotkeys._groups) if (!enabled && action.startsWith(id)) return false;
    return true;
  }

  static hasAction(action: string): boolean {
    return Hotkeys._keys.has(action);
  }

  static hasKey(key: HotkeyKey): boolean {
    for (const { keys } of Hotkeys._keys.values()) if (holds(keys, key)) return true;
    return false;
  }

  static getHotKey(action: string): HotkeyKey[] | undefined {
    // Makes sure that the core actions are registered before the lookup.
    Hotkeys.init();
    return Hotkeys._keys.get(action)?.keys;
  }

  /** Returns the actions of a key. The list is used again later. */
  static getHotActions(key: HotkeyKey): string[] {
    const list = listPool.pop() ?? [];
    list.length = 0;
    // While hotkeys are locked no key has actions, but the caller still gets a list that it can
    // put back into the pool.
    if (Hotkeys._locked) return list;
    for (const [action, { keys }] of Hotkeys._keys) if (holds(keys, key)) list.push(action);
    return list;
  }

  static lockHotkeys(): void {
    Hotkeys._locked = true;
  }

  static unlockHotkeys(): void {
    Hotkeys._locked = false;
  }

  // Key texts

  static parseFromKey(key: HotkeyKey): string {
    const names = MODIFIERS.filter(([flag]) => key[flag]).map(([, name]) => name as string);
    // A lone modifier has no key name of its own, so Alt gives "Alt" and not "Alt+Empty".
    if (key.value !== KeyName.EMPTY) names.push(key.value);
    return names.join('+');
  }

  static parseFromKeys(keys?: readonly HotkeyKey[] | null): string {
    return keys?.map(Hotkeys.parseFromKey).join(',') ?? '';
  }

  /** "Ctrl:Cmd" means Cmd on a Mac and Ctrl on other systems. */
  static parseToKey(text: string): HotkeyKey {
    // On a Mac "Ctrl:Cmd+KeyA" is split into "Cmd" and "KeyA", which sets `metaKey` and gives the
    // config "Cmd+KeyA". Other systems get "Ctrl+KeyA".
    const mac = AppInfo.os('mac');
    const names = text.split('+').map(piece => {
      const name = piece.trim();
      const colon = name.indexOf(':');
      if (colon <= 0) return name;
      return mac ? name.slice(colon + 1) : name.slice(0, colon);
    });
    // The last piece is the key itself, unless it is a modifier. "Cmd" needs its own check because
    // the list of modifier keys doesn't contain it.
    const last = names.at(-1) ?? '';
    return Hotkeys.normalizeKeyData({
      ctrlKey: names.includes(KeyName.CTRL),
      altKey: names.includes(KeyName.ALT),
      shiftKey: names.includes(KeyName.SHIFT),
      metaKey: names.includes(KeyName.CMD),
      value: last === KeyName.CMD || Hotkeys.MODIFIERS_KEYS.includes(last) ? KeyName.EMPTY : last,
      config: '',
    });
  }

  static parseToKeys(text: string): HotkeyKey[] {
    return text ? text.split(',').map(Hotkeys.parseToKey) : [];
  }

  /** Returns the label of a key. It is a label template if the locale has a name for the key. */
  static prettyPrintKey(key: HotkeyKey): string {
    // Without a locale name "Ctrl+KeyA" is shown as "Ctrl + A" and "Digit5" as "5".
    const names = MODIFIERS.filter(([flag]) => key[flag]).map(([, name]) => name as string);
    if (key.value !== KeyName.EMPTY) {
      const localeKey = `STR_KEY_${key.value.toUpperCase()}`;
      names.push(
        Lang.exist(localeKey)
          ? `{locale|${localeKey}}`
          : (Hotkeys.WORDS_TO_SYMBOLS[key.value] ?? key.value.replace(/^(Key|Digit)/, '')),
      );
    }
    return names.join(' + ');
  }

  /**
   * Writes the config into the given object and returns the same object. Keys are compared by this
   * text alone, so call it again after changing a flag or the value.
   */
  static normalizeKeyData<T extends HotkeyKey>(key: T): T {
    key.config = Hotkeys.parseFromKey(key);
    return key;
  }

  static extractKeyData(event: KeyboardEvent): KeyRecord {
    const record = keyPool.pop() ?? newKeyRecord();
    record.source = event.type === 'keyup' ? 'up' : 'down';
    record.ctrlKey = event.ctrlKey;
    record.altKey = event.altKey;
    record.shiftKey = event.shiftKey;
    record.metaKey = event.metaKey;
    record.isComposing = event.isComposing;
    record.location = event.location;
    record.repeat = event.repeat;
    // Browsers that fill in a form send key events without a key.
    record.key = event.key ?? '';
    record.code = event.code ?? '';
    record.value = keyValue(record);
    // When a modifier is released, the browser no longer reports its flag. Setting it here gives
    // the release of Alt the text "Alt", the same as its press, so an action on the release of Alt
    // can match.
    if (record.value === KeyName.EMPTY && !record.ctrlKey && !record.altKey && !record.shiftKey) {
      if (record.key === 'Control' || record.key === 'Ctrl') record.ctrlKey = true;
      if (record.key === 'Alt') record.altKey = true;
      if (record.key === 'Shift') record.shiftKey = true;
    }
    return record;
  }

  static getHotkeyData(action: string, key: HotkeyKey & Partial<KeyRecord>): HotkeyData {
    const data = dataPool.pop() ?? { action, key };
    data.action = action;
    data.key = key;
    // The stop methods are created once for each data object. When the object is used again, these
    // calls only reset its flags.
    EventsUtils.addPropagationStopper(data);
    EventsUtils.addDefaultEventStopper(data);
    return data;
  }

  /** Releases all "switch" actions whose key release can't be detected. */
  static releaseSwitchHotkeys(): void {
    // The set is copied and cleared first, so a listener that causes another release doesn't raise
    // the same actions twice.
    const held = [...Hotkeys._switchModeHash];
    Hotkeys._switchModeHash.clear();
    for (const action of held) {
      // The event carries the first registered key, which may not be the one that was held. It is
      // a copy, so listeners don't change the registered key.
      const key = Hotkeys._keys.get(action)?.keys[0];
      if (key) Hotkeys.raise(action, { ...key, source: 'up' });
    }
  }

  static readonly eventListenerKey = (event: KeyboardEvent): void => {
    // While locked, each key event is also kept from the browser and from later listeners.
    let interrupt = Hotkeys._locked;
    const key = Hotkeys.normalizeKeyData(Hotkeys.extractKeyData(event));
    const up = key.source === 'up';
    // If KeyB is pressed while KeyA is held, the text changes, so the "switch" actions of KeyA are
    // released now and actions may fire again.
    if (key.config !== Hotkeys._lastKey) {
      Hotkeys._lastKey = key.config;
      Hotkeys._pressModeHash.clear();
      Hotkeys.releaseSwitchHotkeys();
    }
    const actions = Hotkeys.getHotActions(key);
    for (const action of actions) {
      // The lock is checked again for each action, because the listener of an earlier one may have
      // locked the hotkeys.
      if (Hotkeys._locked || !Hotkeys.isHotkeyEnabled(action)) continue;
      const mode = Hotkeys._keys.get(action)?.options.mode ?? HotkeyMode.DOWN;
      if (mode === HotkeyMode.SWITCH) {
        if (up) {
          // Without this the mark left by the press would block the release event below.
          Hotkeys._pressModeHash.delete(action);
          Hotkeys._switchModeHash.delete(action);
        } else Hotkeys._switchModeHash.add(action);
      }
      // The action has already fired during this press. Repeats, and the release after a "down"
      // action, are swallowed so that the browser doesn't act on them either.
      if (Hotkeys._pressModeHash.has(action)) {
        interrupt = true;
        continue;
      }
      // "up" actions pass only on release, "down" and "press" actions only on key down. "switch"
      // actions pass on both.
      if (mode !== HotkeyMode.SWITCH && up !== (mode === HotkeyMode.UP)) continue;
      QVLog.info(`[keyboard]Call hotkey '${action}' by '${key.config}' on '${key.source}'`, Hotkeys);
      // "press" actions are not marked, which lets them fire again on each repeat.
      if (mode !== HotkeyMode.PRESS) Hotkeys._pressModeHash.add(action);
      if (Hotkeys.raise(action, key)) interrupt = true;
    }
    // The press is over, so the same key can fire its actions again although its text hasn't
    // changed.
    if (up) Hotkeys._pressModeHash.clear();
    if (interrupt) {
      event.preventDefault();
      event.stopImmediatePropagation();
    }
    // Raised for each key event, even when hotkeys are locked or an action has handled the key.
    Hotkeys.status.callEvent(up ? KeyboardCall.UP : KeyboardCall.DOWN, key);
    // Only now have all listeners seen the record. The next key event may overwrite it.
    keyPool.push(key);
    listPool.push(actions);
  };

  /**
   * A window without focus doesn't get the key release, so held actions would otherwise stay on.
   */
  static readonly eventListenerBlur = (): void => {
    Hotkeys._pressModeHash.clear();
    Hotkeys.releaseSwitchHotkeys();
  };

  static readonly eventListenerVisibility = (): void => {
    if (document.hidden) Hotkeys.eventListenerBlur();
  };

  /** Raises a hotkey event. Returns true if a listener has prevented the browser's default action. */
  private static raise(action: string, key: HotkeyKey & Partial<KeyRecord>): boolean {
    const data = Hotkeys.getHotkeyData(action, key);
    Hotkeys.status.callEvent(KeyboardCall.HOTKEY, data);
    // Read before the data returns to the pool, where its next use resets the flag.
    const stopped = EventsUtils.defaultEventStopped(data);
    dataPool.push(data);
    return stopped;
  }
}

/**
 * Key objects that are passed in are normalized in place and kept, not copied.
 */
const readKeys = (keys?: string | HotkeyKey[] | null): HotkeyKey[] =>
  typeof keys === 'string' ? Hotkeys.parseToKeys(keys) : (keys ?? []).map(Hotkeys.normalizeKeyData);

const holds = (keys: readonly HotkeyKey[], key: HotkeyKey) =>
  keys.some(({ config }) => config === key.config);

/**
 * Uses the physical key, so "KeyA" stays the same in each keyboard layout. The numeric keypad uses
 * the character instead: its Enter equals the main Enter, and its 5 gives "5" while the digit row
 * gives "Digit5".
 */
function keyValue({ key, code }: KeyRecord): string {
  const redirect = Hotkeys.CODE_REDIRECTS[code];
  if (redirect) return redirect;
  if (code.startsWith(Hotkeys.CODE_NUMPAD)) return Hotkeys.NUMPAD_REDIRECTS[key] ?? key;
  return Hotkeys.MODIFIERS_KEYS.includes(key) ? KeyName.EMPTY : code;
}
