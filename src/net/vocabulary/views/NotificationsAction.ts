/** What a player can do with a message of the operator. */
export const NotificationsAction = {
  ACTION_CLOSE: 'close',
  ACTION_TO_WEB: 'toWeb',
} as const;
