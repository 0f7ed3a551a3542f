/** Animations of a seat's cards. Each value is the name of a node in "animations" of the seat's style. */
export const CardStackAnimationType = {
  A_BURN_CARD: 'ABurnCard',
  A_SHOW_BURN_CARD: 'AShowBurnCard',
  A_HIDE_BURN_CARD: 'AHideBurnCard',
  A_SHOW_FOLD_CARDS: 'AShowFoldCards',
  A_HIDE_FOLD_CARDS: 'AHideFoldCards',
  A_SHOW_SELECT_CARDS: 'AShowSelectCards',
  A_HIDE_SELECT_CARDS: 'AHideSelectCards',
} as const;

export type CardStackAnimationType = (typeof CardStackAnimationType)[keyof typeof CardStackAnimationType];
