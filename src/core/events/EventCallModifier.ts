/** Appended to the type given to `callEvent`. */
export const EventCallModifier = {
  /** Removes every listener that the call reaches. */
  ONCE: '#once',
} as const;
