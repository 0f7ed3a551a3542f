/** The events of a connection for its network. */
export const ConnectionCall = {
  /** A socket will be created. The data is its full address. */
  OPENING: 'connection_opening',
  CONNECT: 'connection_connect',
  /** The connection has closed, but not on request. The data is a `CloseInfo`. */
  CLOSE: 'connection_close',
  SEND: 'connection_send',
  /** A frame with content has arrived. The data is its text. */
  DATA: 'connection_data',
  /** The data is a text for the network's log. */
  LOG: 'connection_log',
  ERROR: 'connection_error',
  FAILED: 'connection_failed',
} as const;

/** The reason for a close: a code of `ConnectionClose`, or the socket's own code. */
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
