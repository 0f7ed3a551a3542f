/**
 * Names the states of a contest and derives their union type.
 */
export const ContestStatus = {
  ACTIVE: 'ACTIVE',
  COMPLETED: 'COMPLETED',
  READY_TO_PAY: 'READY_TO_PAY',
} as const;

export type ContestStatus = (typeof ContestStatus)[keyof typeof ContestStatus];
