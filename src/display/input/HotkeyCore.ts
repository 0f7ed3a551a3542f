export const HotkeyMode = {
  /** Fires once for each press. */
  DOWN: 'down',
  UP: 'up',
  /** Fires on each repeat. */
  PRESS: 'press',
  /** Fires on press and on release. */
  SWITCH: 'switch',
} as const;

export type HotkeyMode = (typeof HotkeyMode)[keyof typeof HotkeyMode];

export const HotkeyCoreAction = {
  MENU: 'coreMenu',
  UP: 'coreUp',
  DOWN: 'coreDown',
  LEFT: 'coreLeft',
  RIGHT: 'coreRight',
  MAIN_ACTION: 'coreMainAction',
  MINOR_ACTION: 'coreMinorAction',
  CANCEL: 'coreCancel',
  TAB: 'coreTab',
} as const;

export const HotkeyCoreGroup = { DEBUG: 'debug', CORE: 'core' } as const;

/** These groups can't be disabled. */
export const HotkeySystemGroups: readonly string[] = ['core', 'debug'];

/** Default actions: action, keys, mode. */
export const HotkeyCoreConfig: readonly (readonly [action: string, keys: string, mode?: HotkeyMode])[] = [
  [HotkeyCoreAction.MENU, 'Alt', HotkeyMode.UP],
  [HotkeyCoreAction.MAIN_ACTION, 'Enter'],
  [HotkeyCoreAction.MINOR_ACTION, 'Shift+Enter'],
  [HotkeyCoreAction.CANCEL, 'Escape'],
  [HotkeyCoreAction.TAB, 'Tab'],
  [HotkeyCoreAction.LEFT, 'ArrowLeft', HotkeyMode.PRESS],
  [HotkeyCoreAction.RIGHT, 'ArrowRight', HotkeyMode.PRESS],
  [HotkeyCoreAction.UP, 'ArrowUp', HotkeyMode.PRESS],
  [HotkeyCoreAction.DOWN, 'ArrowDown', HotkeyMode.PRESS],
];
