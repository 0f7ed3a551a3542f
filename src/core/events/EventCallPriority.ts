/** Position of a listener among the listeners of its event type. */
export const EventCallPriority = {
  /** After the other normal listeners. */
  NONE: 'none',
  /** After all others. Each event type has one such listener. */
  LAST_CALL: 'lastCall',
  /** Before all others. Each event type has one such listener. */
  FIRST_CALL: 'firstCall',
} as const;
