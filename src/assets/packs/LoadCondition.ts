/** Types of load conditions. */
export const LoadCondition = {
  INCLUDE: 'include',
  EXCLUDE: 'exclude',
  DEVICE: 'device',
  THEME: 'theme',
} as const;

/** Decisions about an entry. */
export const ConditionResult = {
  LOAD: 'load',
  SKIP: 'skip',
  /** Loads the entry only if no other entry has the same resource id. */
  DEFAULT: 'default',
} as const;

export type ConditionResult = (typeof ConditionResult)[keyof typeof ConditionResult];

export interface LoadConditionRecord {
  type: (typeof LoadCondition)[keyof typeof LoadCondition];
  value: string;
  /** Theme whose entries are used if the wanted theme doesn't have them. */
  def?: string;
}
