/** For what the description of a table is made. */
export const FormatModifierTableInfo = {
  PORTRAIT: 'Portrait',
  LANDSCAPE: 'Landscape',
  MOBILE: 'mobile',
  DESKTOP: 'desktop',
  /** The stakes have a line of their own. */
  NARROW: 'narrow',
} as const;
