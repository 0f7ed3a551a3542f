/**
 * Picks the one state for a player's limits; the first matching rule wins, from the external
 * override through loss period, cooldown and recent session to message or existing limit.
 */
export const DialogLimitState = {
  SAFER_GAMBLING: 'SAFER_GAMBLING',
  SESSION_CONFIGURATION: 'SESSION_CONFIGURATION',
  SESSION_INFORMATION: 'SESSION_INFORMATION',
  RESTRICT_FUTURE_SESSION: 'RESTRICT_FUTURE_SESSION',
  INFORMATION: 'INFORMATION',
} as const;

export type DialogLimitState = keyof typeof DialogLimitState;

/** Limits of a player, from the server. Missing numbers are NaN. */
export interface LimitsRecord {
  wallet?: string;
  cooldownPeriodLeftMillis?: number;
  lastSessionDate?: number;
  lossAmountLeft?: number;
  lossPeriodLeftMillis?: number;
  playingTimeMillis?: number;
  limitExists?: boolean;
  messageToPlayer?: string;
  /** If set, overrides the calculated state. */
  externalState?: DialogLimitState | '';
}

const HOUR = 3_600_000;

/**
 * A missing date becomes NaN, which makes the comparison false.
 */
export const endedLately = ({ lastSessionDate = NaN }: LimitsRecord, now: number): boolean =>
  now - lastSessionDate < HOUR;

export function limitState(limits: LimitsRecord, now: number): DialogLimitState {
  const { lossPeriodLeftMillis: time, lossAmountLeft: amount, cooldownPeriodLeftMillis: rest } = limits;
  if (limits.externalState) return limits.externalState;
  // Zero and NaN differ here: a time of 0 matches unless a cooldown is left, while NaN matches
  // nothing. With time 600000 and amount 0, neither half holds and the later rules decide.
  if ((time && amount) || (time === 0 && !rest)) return DialogLimitState.SESSION_INFORMATION;
  if (rest) return DialogLimitState.RESTRICT_FUTURE_SESSION;
  if (endedLately(limits, now)) return DialogLimitState.SAFER_GAMBLING;
  return limits.messageToPlayer || limits.limitExists
    ? DialogLimitState.INFORMATION
    : DialogLimitState.SESSION_CONFIGURATION;
}
