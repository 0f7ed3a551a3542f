/** Where a listener stands among the listeners of its event type. */
export const EventCallPriority = {
  /** At the end of the normal listeners. */
  NONE: 'none',
  /** After all others; one listener a type. */
  LAST_CALL: 'lastCall',
  /** Before all others; one listener a type. */
  FIRST_CALL: 'firstCall',
} as const;
