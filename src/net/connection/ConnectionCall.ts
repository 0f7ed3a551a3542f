/** The events that a connection raises to its network. */
export const ConnectionCall = {
  /** A socket is about to be created; with its full address. */
  OPENING: 'connection_opening',
  CONNECT: 'connection_connect',
  /** The connection ended by itself; with a `CloseInfo`. */
  CLOSE: 'connection_close',
  SEND: 'connection_send',
  /** A frame with content arrived; with its text. */
  DATA: 'connection_data',
  /** With a text for the network's log. */
  LOG: 'connection_log',
  ERROR: 'connection_error',
  FAILED: 'connection_failed',
} as const;

/** Why a connection ended: a code of `ConnectionClose`, or the socket's own. */
export interface CloseInfo {
  readonly code: number;
  readonly reason: string;
}

export const ConnectionClose = {
  FATAL: 1,
  FAILING_TIMEOUT: 2,
  OPENING_TIMEOUT: 3,
  FAILED: 4,
} as const;
