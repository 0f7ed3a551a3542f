/** The visual states of text inputs. */
export const InputState = {
  EDIT: 'edit',
  OVER: 'over',
  FOCUSED: 'focused',
  ERROR: 'error',
  SUCCESS: 'success',
  /** Only set by the owner, as a permanent state. */
  LOCKED: 'locked',
  DISABLED: 'disabled',
} as const;

export type InputState = (typeof InputState)[keyof typeof InputState];
