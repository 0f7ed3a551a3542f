/** The events of server connections and of the hub. */
export const NetworkCall = {
  /** A paced item was released. */
  SYNCH_DATA: 'net_synch_data',
  /** An immediate item has arrived. */
  ASYNCH_DATA: 'net_asynch_data',
  CONNECTION_LOST: 'connection_lost',
  CONNECTION_ESTABLISHED: 'connection_established',
  ERROR: 'error',
  /** An opening failed before the connection was established. */
  FAILED: 'failed',
  INTERRUPTED: 'interrupted',
  MESSAGE: 'message',
  /** The server has sent everything that the views need. */
  OPEN: 'open',
  CLOSE: 'close',
  DESTROYED: 'destroyed',
  DIALOG_DATA: 'dialogData',
  REQUEST_ERROR: 'requestError',
  SHOW_NOTIFICATION: 'showNotification',
  HIDE_NOTIFICATION: 'hideNotification',
  ADD_NOTIFICATION: 'addNotification',
  SESSION_REFRESHED: 'sessionRefreshed',
  SESSION_CLOSED: 'sessionClosed',
} as const;

export const TournamentNetworkCall = {
  RESTORABLE_SHUTDOWN: 'restorableShutdown',
} as const;

export const TableNetworkCall = {
  RESEATING: 'reseating',
  SET_TABLE_ID: 'setTableId',
  SET_TOURNAMENT_ID: 'setTournamentId',
} as const;

export const PokerNetworkCall = {
  OPEN_TOURNAMENT_LOBBY: 'openTournamentLobby',
  REFRESH_REGISTERED: 'refreshRegistered',
} as const;
