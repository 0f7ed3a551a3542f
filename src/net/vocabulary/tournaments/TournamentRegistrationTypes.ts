/** The payment methods for registrations, rebuys and add-ons. */
export const TournamentRegistrationTypes = {
  FREEROLL: 'FREEROLL',
  BALANCE: 'BALANCE',
  TOURNAMENT_MONEY: 'TOURNAMENT_MONEY',
  COMP_POINTS: 'COMP_POINTS',
  TICKET: 'TICKET',
} as const;

export type TournamentRegistrationTypes =
  (typeof TournamentRegistrationTypes)[keyof typeof TournamentRegistrationTypes];
