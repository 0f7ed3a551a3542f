/** What ends the late registration of a tournament. */
export const TournamentLateRegistrationType = {
  ELIMINATION: 'ELIMINATION',
  BREAK: 'BREAK',
  LEVEL: 'LEVEL',
} as const;

export type TournamentLateRegistrationType =
  (typeof TournamentLateRegistrationType)[keyof typeof TournamentLateRegistrationType];
