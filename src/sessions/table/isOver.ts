import type { ITableSession } from './ITableSession';

/**
 * True if the player's tournament has ended at this table, they have seen the result, and no offer is open. A
 * rematch has its own table.
 */
export const isOver = ({ closed, gameState, offers, status, unseenResult }: ITableSession): boolean =>
  (status.rematchAccepted ? closed : status.meRanked) &&
  !unseenResult &&
  !(gameState?.rematch && offers.isOpen(gameState.rematch));
