// Decides which buttons the lobby of a tournament shows.
import { TournamentStatus as Status } from '../../net/vocabulary/tournaments/TournamentStatus';
import type { TournamentNetwork } from '../../sessions/tournament/TournamentNetwork';

/**
 * Just the four fields that the decisions need, so a caller can pass a plain object instead of a
 * connection.
 */
export type Standing = Pick<
  TournamentNetwork,
  'details' | 'playerTables' | 'entriesNumber' | 'hasActiveEntries'
>;

const REGISTRATION: readonly unknown[] = [Status.REGISTERING, Status.LATE_REG, Status.SEATING];

export const inRegistration = ({ details }: Standing): boolean => REGISTRATION.includes(details.status);

/** True if the tournament's rules allow the player another entry. */
export function hasEntryLeft({ details, entriesNumber, hasActiveEntries }: Standing): boolean {
  const { isMultiEntry, isReEntry } = details;
  // A limit of 0 or a missing one means no limit. For a re-entry the comparison with Infinity is
  // then never true. With a limit of 3, a player without active entries may enter again after 2
  // entries, but not after 3.
  const maxEntries = details.maxEntries || Infinity;
  return isMultiEntry
    ? entriesNumber < maxEntries
    : !hasActiveEntries && !(isReEntry && entriesNumber === maxEntries);
}

/**
 * Leaving needs the status REGISTERING itself: late registration and seating still allow an entry,
 * but no withdrawal.
 */
export function visibleButtons(standing: Standing) {
  const tables = standing.playerTables.length > 0;
  return {
    register: inRegistration(standing) && hasEntryLeft(standing),
    unregister: standing.hasActiveEntries && standing.details.status === Status.REGISTERING && !tables,
    tables,
  };
}
