/** What a block of the quick seats does. */
export const QuickSeatTypes = {
  /** A banner with a link; it needs no game. */
  LINK: 'LINK',
  WIZARD: 'WIZARD',
  GAMES_LIST: 'GAMES_LIST',
  SMART_TILE: 'SMART_TILE',
} as const;

export type QuickSeatTypes = (typeof QuickSeatTypes)[keyof typeof QuickSeatTypes];
