/** The ways to pin an item in the lobby. */
export const CAPinType = {
  NONE: 'NOT_PINNED',
  SOFT: 'SOFT_PIN',
  HARD: 'HARD_PIN',
} as const;

export type CAPinType = (typeof CAPinType)[keyof typeof CAPinType];
