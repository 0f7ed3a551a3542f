/** How a table's seat looks; the server names some of these states too. For the player's own seat the looks end in "me". */
export const SeatState = {
  EMPTY: 'empty',
  OPEN: 'open',
  ACTIVE: 'active',
  OUT: 'out',
  LIMIT: 'limit',
  TIME_BANK: 'timeBank',
} as const;

export type SeatState = (typeof SeatState)[keyof typeof SeatState];
