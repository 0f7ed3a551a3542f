/** The types of knockout tournaments. */
export const KnockoutTypes = {
  KNOCKOUT_NONE: 'NONE',
  KNOCKOUT_SINGLE: 'SINGLE',
  KNOCKOUT_MULTIPLE: 'MULTIPLE',
} as const;

export type KnockoutTypes = (typeof KnockoutTypes)[keyof typeof KnockoutTypes];
