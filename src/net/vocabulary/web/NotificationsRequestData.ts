/** The settings that decide when the client asks the player to allow push messages. */
export const NotificationsRequestData = {
  LAST_NOTIFICATION_REQUEST: 'lastNotificationRequest',
  NOTIFICATION_REQUEST_CURRENT_PERIOD: 'notificationRequestCurrentPeriod',
  /** Set if the player has finished a hand since the client was started. */
  FIRST_SESSION_ENDED: 'firstSessionEnded',
} as const;
