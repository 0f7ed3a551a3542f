/** The states of toasts. */
export const MessageState = {
  INFO: 'info',
  WARNING: 'warning',
  QUESTION: 'question',
  ERROR: 'error',
  SUCCESS: 'success',
  TIME: 'time',
  BUY: 'buy',
  CLOSED: 'closed',
  PAUSED: 'paused',
  EMPTY: 'empty',
} as const;

/**
 * Derived from the values above, so a new entry extends this type without an edit here.
 */
export type MessageState = (typeof MessageState)[keyof typeof MessageState];
