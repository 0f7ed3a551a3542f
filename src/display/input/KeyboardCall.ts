/** Events of the hotkey registry. */
export const KeyboardCall = {
  HOTKEY: 'hotkey',
  CHANGE: 'change',
  UP: 'keyUp',
  DOWN: 'keyDown',
} as const;
