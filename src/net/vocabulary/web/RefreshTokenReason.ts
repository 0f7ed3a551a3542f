/** Why the tokens of the session are refreshed; windows tell each other these words. */
export const RefreshTokenReason = {
  TIMER: 'Timer',
  STARTUP: 'Startup',
  SOCKET: 'Socket',
  RESTORABLE: 'Restorable',
  HTTP: 'HTTP',
} as const;

export type RefreshTokenReason = (typeof RefreshTokenReason)[keyof typeof RefreshTokenReason];
