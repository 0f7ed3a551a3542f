/** How often a player may enter a tournament. */
export const TournamentEntryType = {
  SINGLE: 'SINGLE',
  MULTI_ENTRY: 'MULTI_ENTRY',
  RE_ENTRY: 'RE_ENTRY',
} as const;

export type TournamentEntryType = (typeof TournamentEntryType)[keyof typeof TournamentEntryType];
