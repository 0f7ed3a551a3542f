/*
 * Checks which state a limits record gives, including the order in which the rules win over each
 * other.
 */
import { expect, it } from 'vitest';
import { limitState, type LimitsRecord } from './limitState';

/**
 * A fixed present makes the age of the last session exact, so the row at precisely one hour shows
 * that the bound is exclusive.
 */
const [NOW, HOUR] = [1e12, 3_600_000];
/**
 * NaN is neither truthy nor equal to 0, so fields that a row leaves out trigger no rule.
 */
const ABSENT = {
  lossPeriodLeftMillis: NaN,
  lossAmountLeft: NaN,
  cooldownPeriodLeftMillis: NaN,
  lastSessionDate: NaN,
};

it.each<[LimitsRecord, string]>([
  [{ lossPeriodLeftMillis: 600_000, lossAmountLeft: 50 }, 'SESSION_INFORMATION'],
  [{ lossPeriodLeftMillis: 600_000, lossAmountLeft: 0, limitExists: true }, 'INFORMATION'],
  [{ lossPeriodLeftMillis: 0 }, 'SESSION_INFORMATION'],
  [{ lossPeriodLeftMillis: 0, cooldownPeriodLeftMillis: 5 }, 'RESTRICT_FUTURE_SESSION'],
  [{ lastSessionDate: NOW - HOUR / 2, messageToPlayer: 'Hello' }, 'SAFER_GAMBLING'],
  [{ lastSessionDate: NOW - HOUR * 2, messageToPlayer: 'Hello' }, 'INFORMATION'],
  [{ lastSessionDate: NOW - HOUR }, 'SESSION_CONFIGURATION'],
  [{ externalState: '' }, 'SESSION_CONFIGURATION'],
  [{ cooldownPeriodLeftMillis: 5, externalState: 'SESSION_INFORMATION' }, 'SESSION_INFORMATION'],
])('%o gives %s', (limits, state) => expect(limitState({ ...ABSENT, ...limits }, NOW)).toBe(state));
