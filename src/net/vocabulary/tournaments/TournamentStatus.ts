/** The statuses of a tournament. The client derives the synthetic ones itself. */
export const TournamentStatus = {
  ANNOUNCED: 'ANNOUNCED',
  REGISTERING: 'REGISTERING',
  DEALING: 'DEALING',
  SEATING: 'SEATING',
  RUNNING: 'RUNNING',
  PAUSED: 'PAUSED',
  LATE_REG: 'LATE_REG',
  COMPLETED: 'COMPLETED',
  CANCELLING: 'CANCELLING',
  CANCELED: 'CANCELED',
  CANCELED_BEFORE_START: 'CANCELED_BEFORE_START',
  CANCELED_AFTER_START: 'CANCELED_AFTER_START',
  CANCELED_NOT_PAID: 'CANCELED_NOT_PAID',
  CREATED: 'CREATED',
  CLOSED: 'CLOSED',
  SYNTHETIC_BUBBLE: 'BUBBLE',
  SYNTHETIC_IN_PRIZES: 'IN_PRIZES',
} as const;

/**
 * The union holds the values, not the keys: 'BUBBLE' and 'IN_PRIZES' belong to it, while
 * 'SYNTHETIC_BUBBLE' doesn't. Code that compares plain strings must use the value or go through
 * the constant.
 */
export type TournamentStatus = (typeof TournamentStatus)[keyof typeof TournamentStatus];
