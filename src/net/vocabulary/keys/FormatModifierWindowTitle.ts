/** Additional information for the lobby's window title. */
export const FormatModifierWindowTitle = {
  BALANCE_IS_HIDDEN: 'balanceIsHidden',
  ADDITIONAL_BALANCE: 'additionalBalance',
  IN_GAME: 'ingame',
} as const;

export type FormatModifierWindowTitle =
  (typeof FormatModifierWindowTitle)[keyof typeof FormatModifierWindowTitle];
