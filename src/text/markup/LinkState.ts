/** What the pointer does with a link; the name of the link format that shows it. */
export const LinkState = {
  LINK: 'link',
  HOVER: 'hover',
  ACTIVE: 'active',
  DISABLED: 'disabled',
} as const;

export type LinkState = (typeof LinkState)[keyof typeof LinkState];
