/** Codes of physical keys, as key events report them. */
export const KeyCode = {
  /** Letters: this and the letter. */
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

/** What a focused text editor keeps for itself when it comes with Ctrl. */
export const InputKeyCodes: readonly unknown[] = ['KeyC', 'KeyV', 'KeyA', 'KeyX', 'KeyZ'];

export const InputKey = { ENTER: 'Enter' } as const;
