/*
 * Sorts tournament statuses into lists that callers can search by value. The lists overlap, so a
 * status can't be mapped to a single group: LATE_REG is upcoming, in play and in progress at once,
 * and PAUSED is both stopped and in progress. SEATING counts as in play but not as in progress.
 * CLOSED is in none of the lists, and the synthetic statuses are missing from the sort order, so
 * an index search there gives -1 for them.
 */
import { TournamentStatus } from './TournamentStatus';

/**
 * Widened to string so that `includes` and `indexOf` accept a status that is typed as a plain
 * string.
 */
type Statuses = readonly string[];

/** Groups of tournament statuses. */
export const TournamentStatusOrder = {
  /** The sort order of statuses in the lobby. All other statuses come last. */
  STATUS_ORDER: [
    TournamentStatus.LATE_REG,
    TournamentStatus.SEATING,
    TournamentStatus.REGISTERING,
    TournamentStatus.RUNNING,
    TournamentStatus.DEALING,
    TournamentStatus.PAUSED,
    TournamentStatus.CANCELLING,
    TournamentStatus.ANNOUNCED,
    TournamentStatus.CREATED,
    TournamentStatus.COMPLETED,
    TournamentStatus.CANCELED,
    TournamentStatus.CANCELED_BEFORE_START,
    TournamentStatus.CANCELED_AFTER_START,
    TournamentStatus.CANCELED_NOT_PAID,
  ] as Statuses,
  STOPPED_STATUSES: [
    TournamentStatus.PAUSED,
    TournamentStatus.COMPLETED,
    TournamentStatus.CANCELLING,
    TournamentStatus.CANCELED,
    TournamentStatus.CANCELED_BEFORE_START,
    TournamentStatus.CANCELED_AFTER_START,
    TournamentStatus.CANCELED_NOT_PAID,
  ] as Statuses,
  /** The tournament hasn't started yet, or is still open for registration. */
  UPCOMING_STATUSES: [
    TournamentStatus.ANNOUNCED,
    TournamentStatus.REGISTERING,
    TournamentStatus.SEATING,
    TournamentStatus.LATE_REG,
  ] as Statuses,
  STATUS_IN_PLAY: [
    TournamentStatus.LATE_REG,
    TournamentStatus.SEATING,
    TournamentStatus.RUNNING,
    TournamentStatus.DEALING,
    TournamentStatus.SYNTHETIC_BUBBLE,
    TournamentStatus.SYNTHETIC_IN_PRIZES,
  ] as Statuses,
  STATUS_IN_PROGRESS: [
    TournamentStatus.LATE_REG,
    TournamentStatus.RUNNING,
    TournamentStatus.DEALING,
    TournamentStatus.PAUSED,
    TournamentStatus.SYNTHETIC_BUBBLE,
    TournamentStatus.SYNTHETIC_IN_PRIZES,
  ] as Statuses,
} as const;
