// Functions that choose one of the open tables.
import { baseId } from '../games/tableIds';
import type { TableConnection } from './connections';

type Identified = Pick<TableConnection, 'tableId' | 'entryId' | 'tournamentId'>;

/** True if the connection can't enter again, so that a new one must replace it. */
export const hasEnded = (table: Pick<TableConnection, 'closed' | 'interrupted' | 'leaving'> | undefined) =>
  !!table && (table.closed || table.leaving || table.interrupted);

export const ofTournament = <T extends Identified>(
  tables: readonly T[],
  tournamentId: string | undefined,
): T[] => tables.filter(table => !tournamentId || table.tournamentId === tournamentId);

/**
 * Finds the table with this id, or a table that the player only watches. With `ignoreEntryId`, tables of other
 * entries are allowed, too.
 */
export function findTable<T extends Identified>(
  tables: readonly T[],
  tableId: string,
  ignoreEntryId = false,
  priorityEntryId?: string,
  tournamentId?: string,
): T | undefined {
  const base = baseId(tableId);
  const found =
    tables.find(table => table.tableId === tableId) ?? tables.find(table => table.tableId === base);
  if (found || !ignoreEntryId) return found;
  const isSame = (table: T) => baseId(table.tableId) === base;
  // Other tournaments and pools may use the same entry numbers.
  const ofEntry = tables.filter(table => priorityEntryId && table.entryId === priorityEntryId);
  return ofEntry.find(table => tournamentId || isSame(table)) ?? tables.findLast(isSame);
}

/** Returns the most urgent table: first those that use their time bank, then those with the least time left. */
export function mostUrgent<T extends Pick<TableConnection, 'actionTimer'>>(
  tables: readonly T[],
): T | undefined {
  // Skip stopped timers: they keep the time that was left.
  const waiting = tables.filter(({ actionTimer }) => actionTimer?.running);
  const [first] = waiting.toSorted(
    ({ actionTimer: a }, { actionTimer: b }) =>
      Number(b!.bankUsed) - Number(a!.bankUsed) || a!.currentTime - b!.currentTime,
  );
  return first ?? tables[0];
}
