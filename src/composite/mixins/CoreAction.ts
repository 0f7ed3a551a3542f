/** The actions that components themselves give a meaning. */
export const CoreAction = {
  /** With "|" and an address behind it, asks the owner to open that address. */
  REDIRECT: 'redirect',
} as const;
