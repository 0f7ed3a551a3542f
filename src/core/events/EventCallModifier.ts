/** Suffixes for the event type that `callEvent` gets. */
export const EventCallModifier = {
  /** Removes every listener that this call reaches. */
  ONCE: '#once',
} as const;
