/** What a load condition looks at. */
export const LoadCondition = {
  INCLUDE: 'include',
  EXCLUDE: 'exclude',
  DEVICE: 'device',
  THEME: 'theme',
} as const;

/** What the conditions of a load decide about an entry. */
export const ConditionResult = {
  LOAD: 'load',
  SKIP: 'skip',
  /** Only when no other entry has the same resource id. */
  DEFAULT: 'default',
} as const;

export type ConditionResult = (typeof ConditionResult)[keyof typeof ConditionResult];

export interface LoadConditionRecord {
  type: (typeof LoadCondition)[keyof typeof LoadCondition];
  value: string;
  /** The theme whose entries stand in for missing ones. */
  def?: string;
}
