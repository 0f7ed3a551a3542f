/** What the status line of a tournament asks of its texts. */
export const FormatModifierTableStatus = {
  PLACE: 'place',
  ICON: 'icon',
  SPACE: 'space',
  SHORT: 'short',
  MAIN_PRIZE: 'mainPrize',
  SINGLE_LINE: 'singleLine',
  ZERO_WHEN_EMPTY: 'zeroWhenEmpty',
  /** Leaves the guaranteed amount out where there is a ticket. */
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
  /** Says what each part is for. */
  FULL: 'full',
} as const;
