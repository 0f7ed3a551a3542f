/** Where the description of a table is used. */
export const FormatModifierTableInfo = {
  PORTRAIT: 'Portrait',
  LANDSCAPE: 'Landscape',
  MOBILE: 'mobile',
  DESKTOP: 'desktop',
  /** Stakes and special rules are on separate lines. */
  NARROW: 'narrow',
} as const;
