/** The types of payout structures in tournament details. */
export const PayoutStructureType = {
  CASH_BY_PLACE: 'CASH_BY_PLACE',
  TICKETS_BY_PRIZE_POOL: 'TICKETS_BY_PRIZE_POOL',
  EXPLICIT: 'EXPLICIT',
  CASH_PROPORTIONAL_TO_CHIPS: 'CASH_PROPORTIONAL_TO_CHIPS',
  TICKETS_FOR_SURVIVING: 'TICKETS_FOR_SURVIVING',
} as const;

export type PayoutStructureType = (typeof PayoutStructureType)[keyof typeof PayoutStructureType];
