// Calculates the content of a tournament's status icon.
import { QVLog } from '../../core/log/QVLog';
import { TableTypes } from '../../net/vocabulary/tables/TableTypes';
import { TournamentStatus as S } from '../../net/vocabulary/tournaments/TournamentStatus';
import { TournamentStatusOrder } from '../../net/vocabulary/tournaments/TournamentStatusOrder';

/**
 * `exists` must be true here and in the schedule, otherwise the icon falls back to the plain
 * status.
 */
export interface StatusDetails {
  readonly exists: boolean;
  readonly status: string;
  readonly tournamentType: string;
  readonly regEndElimination?: boolean;
  readonly participants?: { readonly total: number; readonly minimum: number };
}

/**
 * Times are in milliseconds since the epoch. A time of 0 is handled like a missing one.
 */
export interface StatusSchedule {
  readonly exists: boolean;
  readonly tournamentStart?: number;
  readonly registrationFinish?: number;
}

/** The server's time, and its difference to the device's time. */
export interface Clock {
  readonly now: number;
  readonly offset: number;
}

/**
 * Selects which pair of labels `statusLooks` returns.
 */
export type TourneyIconDataType =
  'date' | 'today' | 'timeLeft' | 'elimination' | 'timePassed' | 'players' | 'status';

/**
 * In milliseconds. It is the limit for showing a countdown, and a hundredth of it is the unit of
 * the progress.
 */
const HOUR = 36e5;
/** Updates a label every second. */
const EVERY_SECOND = '%DU%1000%';

/**
 * A status without an entry gets the base "Canceled". Live tournaments that have started bypass
 * this table.
 */
const BASES: Partial<Record<string, string>> = {
  [S.DEALING]: 'Progress',
  [S.RUNNING]: 'Progress',
  [S.PAUSED]: 'Paused',
  [S.REGISTERING]: 'Registering',
  [S.SEATING]: 'Registering',
  [S.LATE_REG]: 'LateRegistration',
  [S.ANNOUNCED]: 'Announced',
  [S.COMPLETED]: 'Completed',
  [S.SYNTHETIC_BUBBLE]: 'Bubble',
  [S.SYNTHETIC_IN_PRIZES]: 'InPrizes',
};

/** A live tournament counts as completed here as soon as it starts in its casino. */
const hasStartedLive = ({ tournamentType, status }: StatusDetails) =>
  tournamentType === TableTypes.LIVE_TOURNAMENT && (status === S.RUNNING || status === S.COMPLETED);

/**
 * The order of the checks matters: stopped statuses and late registration are settled before the
 * start time is required.
 */
function dataTypeOf(
  details: StatusDetails | undefined,
  schedule: StatusSchedule | undefined,
  now: number,
): TourneyIconDataType {
  if (!details?.exists || !schedule?.exists) return 'status';
  const { status } = details;
  const start = schedule.tournamentStart;
  // A live tournament is exempt once it runs or is completed, so it goes on showing the time since
  // its start.
  if (TournamentStatusOrder.STOPPED_STATUSES.includes(status) && !hasStartedLive(details)) return 'status';
  // Ending by elimination takes precedence over a finish time, because there is then no moment to
  // count down to.
  if (status === S.LATE_REG)
    return details.regEndElimination ? 'elimination' : schedule.registrationFinish ? 'timeLeft' : 'status';
  // Sit-and-gos show their players until they start. While dealing they do so just as long as no
  // start time is known; after that they show the time passed.
  const upcoming = TournamentStatusOrder.UPCOMING_STATUSES.includes(status);
  if (
    details.tournamentType === TableTypes.SITANDGO_TOURNAMENT &&
    (upcoming || (status === S.DEALING && !start))
  )
    return 'players';
  // Everything below compares with the start, so a missing one is logged and only the status
  // remains.
  if (!start) {
    QVLog.error(
      `Fail to determine data type..\n${JSON.stringify(details)}\n${JSON.stringify(schedule)}`,
      'TourneyStatusIcon',
    );
    return 'status';
  }
  // A tournament that was closed before its start shows only its status.
  if (!upcoming) return status === S.CLOSED && start > now ? 'status' : 'timePassed';
  // Also true for an overdue start, whose difference is negative. The label then stays at zero
  // through `zeroWhenAfter`.
  if (start - now <= HOUR) return 'timeLeft';
  // Hour 24 is the next midnight on the device's calendar. At noon, a start at 15:00 gives "today"
  // and one at 24:00 gives "date".
  return start < new Date(now).setHours(24, 0, 0, 0) - 1 ? 'today' : 'date';
}

/**
 * Drops only `false`, so a condition can leave out its part while a time or offset of 0 stays:
 * `unit('date', 'x', 0)` gives `{date|x|0}`.
 */
const unit = (...parts: (string | number | false)[]) => `{${parts.filter(part => part !== false).join('|')}}`;

/**
 * Chooses the data type first, then builds the labels for all types and returns the pair that
 * fits. `timeStatesCount` is a divisor and must not be 0.
 */
export function statusLooks(
  details: StatusDetails | undefined,
  schedule: StatusSchedule | undefined,
  { now, offset }: Clock,
  timeStatesCount: number,
) {
  const dataType = dataTypeOf(details, schedule, now);
  const isLate = details?.status === S.LATE_REG;
  const isLive = !!details && hasStartedLive(details);
  const start = schedule?.tournamentStart ?? 0;
  // Late registration counts down to its own finish; everything else counts to the start.
  const stop = (isLate && schedule?.registrationFinish) || start;
  // Above an hour the label is shortened and its minutes are rounded.
  const roughly = (time: number) => time > HOUR && 'allShort|roundMinutes';
  const startTime = unit('date', '#tournIconStartTime', start);

  // All pairs are built on every call, also without details or schedule, which is why the values
  // need optional access and a default start.
  const labels: Record<TourneyIconDataType, [main: string, side: string]> = {
    players: [
      `${details?.participants?.total}/${details?.participants?.minimum}`,
      '{locale|STR_TOURNAMENT_STATUS_SNG_PLAYERS_UPPERCASE}',
    ],
    date: [unit('date', '#tournIconStartDate', start), startTime],
    today: [startTime, '{locale|STR_TOURNAMENT_STATUS_PROCESS_TODAY_UPPERCASE}'],
    timeLeft: [
      EVERY_SECOND +
        unit(
          'timeDiv',
          stop,
          offset,
          'withoutSpaces',
          stop < now && 'zeroWhenAfter|simplify',
          roughly(stop - now),
        ),
      isLate
        ? '{locale|STR_TOURNAMENT_STATUS_PROCESS_LEFT_UPPERCASE}'
        : '{locale|STR_TOURNAMENT_STATUS_PROCESS_STARTS_IN_UPPERCASE}',
    ],
    timePassed: [
      EVERY_SECOND + unit('timeLeft', start, offset, 'simplify|hideMinutes', roughly(now - start)),
      '{locale|STR_TOURNAMENT_STATUS_PROCESS_PASSED_UPPERCASE}',
    ],
    elimination: ['', '{locale|STR_TILL_FIRST_ELIMINATION_UPPERCASE}'],
    status: ['', ''],
  };
  // Counts the states still to go, in hundredths of an hour (36,000 ms). With 10 states and 30
  // minutes left: 1,800,000 / 36,000 = 50, divided by 10 is 5, so the progress is 5. Rounding up
  // keeps a begun state as left: 31 minutes give 6 left and progress 4.
  const statesLeft = Math.ceil(Math.max(0, stop - now) / (HOUR / 100) / timeStatesCount);
  return {
    dataType,
    baseType: isLive ? 'Progress' : (BASES[details?.status ?? ''] ?? 'Canceled'),
    // Late registration may end in more than an hour, so the value could be negative.
    progress: String(dataType === 'timeLeft' ? Math.max(0, timeStatesCount - statesLeft) : 0),
    statusLabel: details?.status
      ? `{locale|STR_${isLive ? 'STARTED' : details.status}_UPPERCASE_BREAKSPACES}`
      : '',
    mainLabel: labels[dataType][0],
    sideLabel: labels[dataType][1],
  };
}
