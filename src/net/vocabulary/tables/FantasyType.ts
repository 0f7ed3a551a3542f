/** The fantasy modes of open-face games. */
export const FantasyType = {
  NONE: 'NONE',
  CLASSIC: 'CLASSIC',
  UNLIMITED: 'UNLIMITED',
  CLASSIC_PROGRESSIVE: 'CLASSIC_PROGRESSIVE',
  UNLIMITED_PROGRESSIVE: 'UNLIMITED_PROGRESSIVE',
} as const;

export type FantasyType = (typeof FantasyType)[keyof typeof FantasyType];
