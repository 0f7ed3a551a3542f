import { TournamentStatus } from '../tournaments/TournamentStatus';

/** The tournament statuses for each status name in the server's appearance configuration. */
export const SERVER_STATUS_MAP: Readonly<Record<string, readonly TournamentStatus[]>> = {
  Paused: [TournamentStatus.PAUSED],
  Seating: [TournamentStatus.SEATING],
  Running: [TournamentStatus.RUNNING],
  Dealing: [TournamentStatus.DEALING],
  Announce: [TournamentStatus.ANNOUNCED],
  Completed: [TournamentStatus.COMPLETED],
  Registration: [TournamentStatus.REGISTERING],
  'Late registration': [TournamentStatus.LATE_REG],
  Canceled: [
    TournamentStatus.CANCELED,
    TournamentStatus.CANCELLING,
    TournamentStatus.CANCELED_AFTER_START,
    TournamentStatus.CANCELED_BEFORE_START,
    TournamentStatus.CANCELED_NOT_PAID,
  ],
};
