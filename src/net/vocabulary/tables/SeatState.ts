/**
 * The states of a seat, which select its look. The server sends some of them. The looks of the player's own seat end
 * with "me".
 */
export const SeatState = {
  EMPTY: 'empty',
  OPEN: 'open',
  ACTIVE: 'active',
  OUT: 'out',
  LIMIT: 'limit',
  TIME_BANK: 'timeBank',
} as const;

export type SeatState = (typeof SeatState)[keyof typeof SeatState];
