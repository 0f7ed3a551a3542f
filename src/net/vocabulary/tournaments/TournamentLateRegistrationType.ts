/** The conditions that end late registration. */
export const TournamentLateRegistrationType = {
  ELIMINATION: 'ELIMINATION',
  BREAK: 'BREAK',
  LEVEL: 'LEVEL',
} as const;

export type TournamentLateRegistrationType =
  (typeof TournamentLateRegistrationType)[keyof typeof TournamentLateRegistrationType];
