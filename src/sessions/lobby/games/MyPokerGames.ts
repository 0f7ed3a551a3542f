import { ArrayCollection } from '../../../core/lists/ArrayCollection';
import { ComplexDataBase } from '../../../data/ComplexDataBase';
import type { TableRow } from '../../../net/parsers/records/NetworkDataParser.tables';
import type { TournamentRow } from '../../../net/parsers/records/NetworkDataParser.tournaments';
import { TableTypes } from '../../../net/vocabulary/tables/TableTypes';
import { TournamentStatus } from '../../../net/vocabulary/tournaments/TournamentStatus';

type Entry = NonNullable<TournamentRow['entries']>[number];

/** Returns the row for the table of one of the player's tournament entries. */
export function tournamentTableRow(row: TournamentRow, entry: Entry) {
  const copied = row as Readonly<Record<string, unknown>>;
  return {
    id: entry.tableId,
    tableId: entry.tableId,
    entriesId: [entry.entryId],
    name: row.windfallId && entry.number ? `${row.name} #${entry.number}` : row.name,
    /** Only these rows have this field. */
    nameNumber: entry.number,
    game: row.game,
    status: row.status,
    stakesSort: copied.stakesSort,
    stakesSort1: copied.stakesSort1,
    stakesSortSource: copied.stakesSortSource,
    stakesSortSource1: copied.stakesSortSource1,
    type: TableTypes.TOURNAMENT_TABLE,
    tournamentId: row.id,
    isTableGroup: false,
    windfallId: row.windfallId,
    rank: entry.rank,
    placeRemaining: entry.placeRemaining,
    myStack: entry.stack,
    chips: entry.stack,
    players: copied.playersSort0,
    seats: copied.playersSort1,
    entries: row.entries?.length ?? 0,
  };
}
export type TournamentTableRow = ReturnType<typeof tournamentTableRow>;

export type MyTableRow = TableRow | TournamentTableRow;

export const isTournamentTable = (row: MyTableRow): row is TournamentTableRow => 'nameNumber' in row;

/** The tables at which the player has a seat or waits for one, and their tournaments. */
export class MyPokerGames extends ComplexDataBase {
  readonly userTables = new ArrayCollection<MyTableRow>();
  readonly userTournaments = new ArrayCollection<TournamentRow>();
  /** The number of the player's entries, by tournament. */
  readonly myEntries: Record<string, number> = Object.create(null);
  /** By windfall: the player's tournaments, joined with "|". `myWFStatusMap` has the status of each of them. */
  myWFMap: Record<string, string> = Object.create(null);
  myWFStatusMap: Record<string, string | undefined> = Object.create(null);
  /** Tournaments whose registration or cancellation the server hasn't confirmed yet. */
  readonly waitingMyTournamentsOnRegUnregIds: string[] = [];

  tablesActive = 0;
  sngActive = 0;
  sngRegistered = 0;
  windfallsActive = 0;
  windfallsRegistered = 0;
  hasUnsupportedTables = false;
  hasUnsupportedTournaments = false;

  get hasActive(): boolean {
    return this.tablesActive > 0 || this.windfallsActive > 0 || this.sngActive > 0;
  }

  /**
   * Returns the number of the player's entries. In a windfall, only entries count whose tournament hasn't started.
   */
  getEntriesById(id: string): number {
    const open = (tournament: string) =>
      (this.myWFStatusMap[tournament] || TournamentStatus.REGISTERING) === TournamentStatus.REGISTERING;
    const tournaments = this.myWFMap[id]?.split('|').filter(open) ?? [id];
    return tournaments.reduce((sum, tournament) => sum + (this.myEntries[tournament] ?? 0), 0);
  }
}
