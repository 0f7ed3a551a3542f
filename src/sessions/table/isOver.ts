import type { ITableSession } from './ITableSession';

/** The player's tournament has ended there, he knows how, and nothing is left to decide. */
export const isOver = ({ gameState, offers, status, unseenResult }: ITableSession): boolean =>
  status.meRanked &&
  !unseenResult &&
  !status.rematchAccepted &&
  !(gameState?.rematch && offers.isOpen(gameState.rematch));
