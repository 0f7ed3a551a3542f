/** For what the description of a table is made. */
export const FormatModifierTableInfo = {
  PORTRAIT: 'Portrait',
  LANDSCAPE: 'Landscape',
  MOBILE: 'mobile',
  DESKTOP: 'desktop',
  /** The stakes, and whatever is special, have lines of their own. */
  NARROW: 'narrow',
} as const;
