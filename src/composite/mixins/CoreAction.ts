/** Actions that components handle themselves. */
export const CoreAction = {
  /** Followed by "|" and an address. Asks the owner to open that address. */
  REDIRECT: 'redirect',
} as const;
