/** The types of blocks in the quick seats. */
export const QuickSeatTypes = {
  /** A banner with a link. It needs no game. */
  LINK: 'LINK',
  WIZARD: 'WIZARD',
  GAMES_LIST: 'GAMES_LIST',
  SMART_TILE: 'SMART_TILE',
} as const;

export type QuickSeatTypes = (typeof QuickSeatTypes)[keyof typeof QuickSeatTypes];
