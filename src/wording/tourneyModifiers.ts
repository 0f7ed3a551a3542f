/** Modifiers for the texts in the status line of a tournament. */
export const FormatModifierTableStatus = {
  PLACE: 'place',
  ICON: 'icon',
  SPACE: 'space',
  SHORT: 'short',
  MAIN_PRIZE: 'mainPrize',
  SINGLE_LINE: 'singleLine',
  ZERO_WHEN_EMPTY: 'zeroWhenEmpty',
  /** Hides the guaranteed amount if the prize is a ticket. */
  GTD: 'GTD',
} as const;

export const FormatModifierTourney = {
  HIDE_ANTE: 'hideAnte',
  ANTE_LABEL: 'anteLabel',
  HAND_IN_ACTION: 'handInAction',
} as const;

export const FormatModifierBuyIn = {
  SHORT: 'short',
  NO_CURRENCY: 'noCurrency',
  NO_POCKET: 'noPocket',
  /** Adds a label to each part. */
  FULL: 'full',
} as const;
