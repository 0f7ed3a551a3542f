/** The groups of tags and attributes for which the appearance configuration has icons and styles. */
export const CAIconType = {
  TileImages: 'tileimages',
  TablesTags: 'tablestags',
  TableAttributes: 'tableattributes',
  TournamentStatuses: 'tournamentstatuses',
  ShowTableAttributes: 'showtableattributes',
  TournamentAttributes: 'tournamentattributes',
  ShowTournamentAttributes: 'showtournamentattributes',
} as const;

export type CAIconType = (typeof CAIconType)[keyof typeof CAIconType];
