/**
 * Names the kinds of medals and derives their union type.
 */
export const MedalTypes = {
  ICON: 'ICON',
  MEDAL: 'MEDAL',
  PRIVATE_MEDAL: 'PRIVATE_MEDAL',
} as const;

export type MedalTypes = (typeof MedalTypes)[keyof typeof MedalTypes];
