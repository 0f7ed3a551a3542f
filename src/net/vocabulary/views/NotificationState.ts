/** The looks of notices. */
export const NotificationState = {
  TIME: 'time',
  DOWNLOAD: 'download',
  CLOSE: 'close',
  ERROR: 'error',
  INFO: 'info',
  WIN: 'win',
  MAIL: 'mail',
  MISSION: 'mission',
} as const;

/**
 * Accepts the values, such as 'time', and not the keys, such as 'TIME'.
 */
export type NotificationState = (typeof NotificationState)[keyof typeof NotificationState];
