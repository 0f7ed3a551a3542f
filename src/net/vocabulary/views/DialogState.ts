/** The levels of dialogs. Each has its own look. */
export const DialogState = {
  NONE: 'none',
  ERROR: 'error',
  UPDATE: 'update',
  WARNING: 'warning',
  INFORMATION: 'info',
  QUESTION: 'question',
} as const;

export type DialogState = (typeof DialogState)[keyof typeof DialogState];
