/**
 * Client builds; for `casino`, the reported type ignores the page's host.
 */
export const CoreClientType = {
  MOBILE: 'mobile',
  DESKTOP: 'desktop',
  CASINO: 'casino',
} as const;

export type CoreClientType = (typeof CoreClientType)[keyof typeof CoreClientType];
