/*
 * Checks `statusLooks` against a table of situations around one fixed moment. The helper turns
 * minutes from that moment into details and a schedule, and each row compares data type, base type
 * and progress as one string, then the main label.
 */
import { expect, it } from 'vitest';
import { statusLooks, type StatusDetails } from './statusLooks';

const MINUTE = 60_000;
/**
 * Local noon keeps the day boundary predictable in any time zone: 180 minutes later is still
 * today, while 720 minutes later is exactly midnight and already counts as another date.
 */
const now = new Date(2030, 2, 14, 12).getTime();

/**
 * Times are minutes from `now`, negative for the past. A `closesIn` of 0 leaves
 * `registrationFinish` at 0, which the code treats as no finish.
 */
function looks(status: string, startsIn: number, more: Partial<StatusDetails> = {}, closesIn = 0) {
  const details = {
    exists: true,
    status,
    tournamentType: 'SCHEDULED_TOURNAMENT',
    participants: { total: 3, minimum: 6 },
    ...more,
  };
  const schedule = {
    exists: true,
    tournamentStart: now + startsIn * MINUTE,
    registrationFinish: closesIn && now + closesIn * MINUTE,
  };
  return statusLooks(details, schedule, { now, offset: 7 }, 10);
}

it.each([
  [looks('REGISTERING', 30), 'timeLeft Registering 5', `{timeDiv|${now + 30 * MINUTE}|7|withoutSpaces}`],
  [looks('REGISTERING', -1), 'timeLeft Registering 10', 'withoutSpaces|zeroWhenAfter|simplify}'],
  [looks('ANNOUNCED', 180), 'today Announced 0', '#tournIconStartTime'],
  [looks('ANNOUNCED', 720), 'date Announced 0', '#tournIconStartDate'],
  [looks('LATE_REG', -10, {}, 200), 'timeLeft LateRegistration 0', 'allShort|roundMinutes}'],
  [looks('LATE_REG', -10, { regEndElimination: true }), 'elimination LateRegistration 0', ''],
  [looks('REGISTERING', 0, { tournamentType: 'SITANDGO_TOURNAMENT' }), 'players Registering 0', '3/6'],
  [looks('BUBBLE', -120), 'timePassed Bubble 0', 'simplify|hideMinutes|allShort|roundMinutes}'],
  [looks('COMPLETED', -5, { tournamentType: 'LIVE_TOURNAMENT' }), 'timePassed Progress 0', 'hideMinutes}'],
  [looks('PAUSED', -5), 'status Paused 0', ''],
  [looks('CLOSED', 30), 'status Canceled 0', ''],
  [statusLooks(undefined, undefined, { now, offset: 0 }, 10), 'status Canceled 0', ''],
])('calculates the look of a tournament (%#)', ({ dataType, baseType, progress, mainLabel }, kind, main) => {
  expect(`${dataType} ${baseType} ${progress}`).toBe(kind);
  // An empty expectation demands an empty label, since every string contains the empty one.
  expect(main ? mainLabel : mainLabel === '').toEqual(main ? expect.stringContaining(main) : true);
});
