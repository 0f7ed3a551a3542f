import type { ITableSession } from './ITableSession';

/** The player's tournament has ended there, he knows how, and nothing is left to decide. A rematch has a table of its own. */
export const isOver = ({ closed, gameState, offers, status, unseenResult }: ITableSession): boolean =>
  (status.rematchAccepted ? closed : status.meRanked) &&
  !unseenResult &&
  !(gameState?.rematch && offers.isOpen(gameState.rematch));
