/** Events of the animations of a seat's cards. */
export const SeatCardStackActions = {
  BURN_CARD_COMPLETE: 'burnCardComplete',
  PLAYER_CARDS_FOLD: 'playerCardsFold',
  PLAYER_CARDS_FOLD_BACK: 'playerCardsFoldBack',
} as const;
