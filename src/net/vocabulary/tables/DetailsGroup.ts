/** The endings of the type in table details. They distinguish tables from tournaments. */
export const DetailsGroup = {
  TABLE: '_TABLE',
  TOURNAMENT: '_TOURNAMENT',
} as const;

export type DetailsGroup = (typeof DetailsGroup)[keyof typeof DetailsGroup];
