/** What the type of table details ends with: details of a table or of a tournament. */
export const DetailsGroup = {
  TABLE: '_TABLE',
  TOURNAMENT: '_TOURNAMENT',
} as const;

export type DetailsGroup = (typeof DetailsGroup)[keyof typeof DetailsGroup];
