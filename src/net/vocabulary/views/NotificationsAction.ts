/** The player's actions for a message of the operator. */
export const NotificationsAction = {
  ACTION_CLOSE: 'close',
  ACTION_TO_WEB: 'toWeb',
} as const;
