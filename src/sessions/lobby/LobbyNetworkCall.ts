/** The events of the lobby; tables, tournaments and the hub raise some of them too. */
export const LobbyNetworkCall = {
  /** True when connections can be restored afterwards, false when a table ends for good. */
  DELAYED_SHUTDOWN: 'delayedShutdown',
  TABLE_DETAILS: 'tableDetailsReceived',
  TOURNAMENT_DETAILS: 'tournamentDetailsReceived',
  BONUS_RELEASED: 'bonusReleased',
  RECEIVE_BONUS_BADGE: 'receiveBonusBadge',
  RECEIVE_UNSEEN_PROMO_USAGES: 'receiveUnseenPromoUsages',
  RANDOM_BONUS_OPTIONS: 'randomBonusOptions',
  UNSEALED_RANDOM_BONUS: 'unsealedRandomBonus',
  /** It is time to ask for the shown list again. */
  REFRESH_TABLES: 'refreshTables',
  /** With an `OpenTableRequest`. */
  OPEN_TABLE: 'openTable',
  LOBBY_REQUEST: 'lobbyRequest',
  REFRESH_GROUP_WAITING_LIST: 'refreshGroupWaitingList',
  TOURNAMENT_STARTED: 'tournamentStarted',
  NEW_LOBBY_NETWORK: 'newLobbyNetwork',
  SELECT_WINDFALL: 'selectWindfall',
} as const;

/** Asks the hub for the connection to a table. Table ids may end in "@" and the id of the player's entry. */
export interface OpenTableRequest {
  tableId: string;
  groupId?: string | undefined;
  tournamentId?: string | undefined;
  windfallId?: string | undefined;
  clanId?: string | undefined;
  uiReferrer?: string | undefined;
  /** The table that the player is moved away from. */
  prevTableId?: string | undefined;
  priorityEntryId?: string | undefined;
  selectTable?: boolean;
  isWindfallAndNeedToOpen?: boolean;
}
