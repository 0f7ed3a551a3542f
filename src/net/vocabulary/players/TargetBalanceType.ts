/** The types of targets for which a balance can be requested. */
export const TargetBalanceType = {
  TOURNAMENT: 'TOURNAMENT',
  SINGLE_TABLE: 'SINGLE_TABLE',
  TABLE_GROUP: 'TABLE_GROUP',
  QUICK_SEAT: 'QUICK_SEAT',
} as const;

export type TargetBalanceType = (typeof TargetBalanceType)[keyof typeof TargetBalanceType];
