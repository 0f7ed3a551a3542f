/** What the window title of the lobby may be told behind the player and the balance. */
export const FormatModifierWindowTitle = {
  BALANCE_IS_HIDDEN: 'balanceIsHidden',
  ADDITIONAL_BALANCE: 'additionalBalance',
  IN_GAME: 'ingame',
} as const;

export type FormatModifierWindowTitle =
  (typeof FormatModifierWindowTitle)[keyof typeof FormatModifierWindowTitle];
