// Which of the open tables is meant.
import { baseId } from '../games/tableIds';
import type { TableConnection } from './connections';

type Identified = Pick<TableConnection, 'tableId' | 'entryId' | 'tournamentId'>;

export const ofTournament = <T extends Identified>(
  tables: readonly T[],
  tournamentId: string | undefined,
): T[] => tables.filter(table => !tournamentId || table.tournamentId === tournamentId);

/** The table of that id, else one that the player only watches; with `ignoreEntryId` else that of another entry. */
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
  // Other tournaments and pools may number their entries alike.
  const ofEntry = tables.filter(table => priorityEntryId && table.entryId === priorityEntryId);
  return ofEntry.find(table => tournamentId || isSame(table)) ?? tables.findLast(isSame);
}

/** A table on its time bank before one that isn't; among equals the one with less time left, else the first. */
export function mostUrgent<T extends Pick<TableConnection, 'actionTimer'>>(
  tables: readonly T[],
): T | undefined {
  // One that has stopped keeps the time that was left.
  const waiting = tables.filter(({ actionTimer }) => actionTimer?.running);
  const [first] = waiting.toSorted(
    ({ actionTimer: a }, { actionTimer: b }) =>
      Number(b!.bankUsed) - Number(a!.bankUsed) || a!.currentTime - b!.currentTime,
  );
  return first ?? tables[0];
}
