// The interfaces of the hub's connections, and the slots that create them.
import { Slot } from '../../core/Slot';
import type { DataNetwork } from '../../net/connection/DataNetwork';

export interface TableConnection extends DataNetwork {
  /** The server's id of the table. If the player has an entry, "@" and the entry's id follow. */
  readonly tableId: string;
  readonly entryId: string | undefined;
  /** Empty at cash tables. */
  readonly tournamentId: string | undefined;
  readonly closed: boolean;
  readonly details: { readonly groupId?: string | null | undefined } | undefined;
  readonly requests: { getTableGroup(): unknown } | undefined;
  /** `currentTime` is the time left in the player's turn, in milliseconds. */
  readonly actionTimer:
    { readonly currentTime: number; readonly bankUsed: boolean; readonly running: boolean } | undefined;
  clanId: string | undefined;
  uiReferrer: string | undefined;
  leaving: boolean;
  trySitInWhenTableOpened: boolean;
  reseat(tableId: string): void;
  /** Called when the page is visible again. */
  wake(): void;
  close(): void;
}

export interface TournamentConnection extends DataNetwork {
  readonly tournamentId: string;
}

export interface ClanConnection extends DataNetwork {
  readonly clanId: string;
}

/** The view of a windfall. It uses the lobby's connection. */
export interface WindfallView {
  readonly windfallId: string;
  destructor(): void;
}

/**
 * Lists the classes that fill the slots below, by declaration merging. Callers of the hub then get the full types.
 */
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
  /** Uses the connection of the hub's lobby. */
  windfall: new Slot<(windfallId: string) => HubWindfall>('windfall views'),
};
