/** The settings records that decide when the player is asked to allow push messages. */
export const NotificationsRequestData = {
  LAST_NOTIFICATION_REQUEST: 'lastNotificationRequest',
  NOTIFICATION_REQUEST_CURRENT_PERIOD: 'notificationRequestCurrentPeriod',
  /** The player has finished a hand in this run. */
  FIRST_SESSION_ENDED: 'firstSessionEnded',
} as const;
