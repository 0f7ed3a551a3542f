/**
 * Names the kinds of contests and derives a union of their values.
 */
export const ContestType = {
  HHB: 'HHB',
  MISSION_BASED: 'MISSION_BASED',
  CASH_DROP: 'CASH_DROP',
  CASH_DROP_V2: 'CASH_DROP_V2',
  LOTTERY: 'LOTTERY',
} as const;

export type ContestType = (typeof ContestType)[keyof typeof ContestType];
