/** The payout types of a running tournament. */
export const TournamentPayoutType = {
  TICKETS_FOR_SURVIVING: 'TICKETS_FOR_SURVIVING',
  CASH_BY_PLACE: 'CASH_BY_PLACE',
  WINDFALL: 'WINDFALL',
} as const;

export type TournamentPayoutType = (typeof TournamentPayoutType)[keyof typeof TournamentPayoutType];
