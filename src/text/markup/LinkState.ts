/** States of a link. The link formats have the same names. */
export const LinkState = {
  LINK: 'link',
  HOVER: 'hover',
  ACTIVE: 'active',
  DISABLED: 'disabled',
} as const;

export type LinkState = (typeof LinkState)[keyof typeof LinkState];
