/** The events of the lobby. Tables, tournaments and the hub also raise some of them. */
export const LobbyNetworkCall = {
  /** True if connections can be restored afterwards, false if a table ends for good. */
  DELAYED_SHUTDOWN: 'delayedShutdown',
  TABLE_DETAILS: 'tableDetailsReceived',
  TOURNAMENT_DETAILS: 'tournamentDetailsReceived',
  BONUS_RELEASED: 'bonusReleased',
  RECEIVE_BONUS_BADGE: 'receiveBonusBadge',
  RECEIVE_UNSEEN_PROMO_USAGES: 'receiveUnseenPromoUsages',
  RANDOM_BONUS_OPTIONS: 'randomBonusOptions',
  UNSEALED_RANDOM_BONUS: 'unsealedRandomBonus',
  /** Asks for a refresh of the shown list. */
  REFRESH_TABLES: 'refreshTables',
  /** With an `OpenTableRequest`. */
  OPEN_TABLE: 'openTable',
  LOBBY_REQUEST: 'lobbyRequest',
  REFRESH_GROUP_WAITING_LIST: 'refreshGroupWaitingList',
  TOURNAMENT_STARTED: 'tournamentStarted',
  NEW_LOBBY_NETWORK: 'newLobbyNetwork',
  SELECT_WINDFALL: 'selectWindfall',
} as const;

/**
 * A request to the hub to open the connection to a table. Table ids may end with "@" and the id of the player's
 * entry.
 */
export interface OpenTableRequest {
  tableId: string;
  groupId?: string | undefined;
  tournamentId?: string | undefined;
  windfallId?: string | undefined;
  clanId?: string | undefined;
  uiReferrer?: string | undefined;
  /** The table that the player leaves. */
  prevTableId?: string | undefined;
  priorityEntryId?: string | undefined;
  selectTable?: boolean;
  isWindfallAndNeedToOpen?: boolean;
}
