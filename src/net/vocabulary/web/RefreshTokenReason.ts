/** The reasons for a refresh of the session's tokens. Windows send each other these values. */
export const RefreshTokenReason = {
  TIMER: 'Timer',
  STARTUP: 'Startup',
  SOCKET: 'Socket',
  RESTORABLE: 'Restorable',
  HTTP: 'HTTP',
} as const;

export type RefreshTokenReason = (typeof RefreshTokenReason)[keyof typeof RefreshTokenReason];
