/** The ids and kinds of notices. */
export const NotificationType = {
  ANY: 'any',
  UI: 'ui',
  TOURNAMENT: 'tournament',
  SHUTDOWN: 'shutdown',
  UNSUPPORTED_GAME: 'unsupportedGame',
  WIN: 'win',
  WARNING: 'warning',
  SESSION: 'session',
  ERROR: 'error',
  UPDATE: 'update',
  ACTIVE: 'active',
  AVATAR_FILE: 'AvatarFile',
} as const;

/**
 * The spelling of the values counts: 'AvatarFile' starts with a capital, unlike the others, and
 * 'avatarFile' would not compile.
 */
export type NotificationType = (typeof NotificationType)[keyof typeof NotificationType];
