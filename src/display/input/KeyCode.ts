/** Codes of physical keys in key events. */
export const KeyCode = {
  /** Prefix of the codes for letters. */
  KEY: 'Key',
  TAB: 'Tab',
  ESCAPE: 'Escape',
  ENTER: 'Enter',
  NUMPAD_ENTER: 'NumpadEnter',
  SPACE: 'Space',
  DELETE: 'Delete',
  BACKSPACE: 'Backspace',
  CONTROL: 'Control',
  ARROW_DOWN: 'ArrowDown',
  ARROW_UP: 'ArrowUp',
  ARROW_LEFT: 'ArrowLeft',
  ARROW_RIGHT: 'ArrowRight',
  BACKQUOTE: 'Backquote',
} as const;

/** With Ctrl, a focused text editor handles these keys itself. */
export const InputKeyCodes: readonly unknown[] = ['KeyC', 'KeyV', 'KeyA', 'KeyX', 'KeyZ'];

export const InputKey = { ENTER: 'Enter' } as const;
