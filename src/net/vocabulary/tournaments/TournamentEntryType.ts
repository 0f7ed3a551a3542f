/** The entry types of a tournament: one entry, several at the same time, or a new entry after the player is out. */
export const TournamentEntryType = {
  SINGLE: 'SINGLE',
  MULTI_ENTRY: 'MULTI_ENTRY',
  RE_ENTRY: 'RE_ENTRY',
} as const;

export type TournamentEntryType = (typeof TournamentEntryType)[keyof typeof TournamentEntryType];
