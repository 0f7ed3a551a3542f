/** Events of `Hotkeys`. */
export const KeyboardCall = {
  HOTKEY: 'hotkey',
  CHANGE: 'change',
  UP: 'keyUp',
  DOWN: 'keyDown',
} as const;
