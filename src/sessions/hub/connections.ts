// What the hub needs of the connections that it holds, and how it makes them.
import { Slot } from '../../core/Slot';
import type { DataNetwork } from '../../net/connection/DataNetwork';

export interface TableConnection extends DataNetwork {
  /** The server's id of the table, then "@" and the id of the player's entry when there is one. */
  readonly tableId: string;
  readonly entryId: string | undefined;
  /** Empty at cash tables. */
  readonly tournamentId: string | undefined;
  readonly closed: boolean;
  readonly details: { readonly groupId?: string | null | undefined } | undefined;
  readonly requests: { getTableGroup(): unknown } | undefined;
  /** Milliseconds left of the player's turn. */
  readonly actionTimer:
    { readonly currentTime: number; readonly bankUsed: boolean; readonly running: boolean } | undefined;
  clanId: string | undefined;
  uiReferrer: string | undefined;
  leaving: boolean;
  trySitInWhenTableOpened: boolean;
  reseat(tableId: string): void;
  /** The page is in sight again. */
  wake(): void;
  close(): void;
}

export interface TournamentConnection extends DataNetwork {
  readonly tournamentId: string;
}

export interface ClanConnection extends DataNetwork {
  readonly clanId: string;
}

/** Rides on the lobby's connection. */
export interface WindfallView {
  readonly windfallId: string;
  destructor(): void;
}

/** Who fills a slot below names the class here, by declaration merging: the hub's callers then get its whole type. */
export interface ConnectionClasses {}

type ClassOf<K extends string, Least> =
  ConnectionClasses extends Record<K, infer T extends Least> ? T : Least;

export type HubTable = ClassOf<'table', TableConnection>;
export type HubTournament = ClassOf<'tournament', TournamentConnection>;
export type HubClan = ClassOf<'clan', ClanConnection>;
export type HubWindfall = ClassOf<'windfall', WindfallView>;

export const ConnectionMakers = {
  table: new Slot<
    (
      url: string,
      sessionId: string,
      tableId: string,
      uiReferrer: string,
      tournamentId: string,
      windfallId: string,
    ) => HubTable
  >('table connections'),
  tournament: new Slot<
    (
      url: string,
      sessionId: string,
      tournamentId: string,
      isRemote: boolean,
      clockOffset: number,
    ) => HubTournament
  >('tournament connections'),
  clan: new Slot<(url: string, sessionId: string, clanId: string) => HubClan>('clan connections'),
  /** For the hub's lobby. */
  windfall: new Slot<(windfallId: string) => HubWindfall>('windfall views'),
};
