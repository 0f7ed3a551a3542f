/** The messages between tables. Each is a text with the action and its fields, joined with "|". */
export const BroadcastAction = {
  /** Fields: shutdown time, server time. */
  SHOW_SHUTDOWN: 'showShutDownLabel',
  /** Fields: player uuid, muted. */
  MUTE_PLAYER: 'mutePlayer',
  SHOW_CASINO_TAB: 'showCasinoTab',
  /** Field: notification id. */
  HIDE_NOTIFICATION: 'hideNotification',
  /** Field: tournament settings id. */
  REMATCH: 'rematch',
  DIALOG_BONUSES_OPENED: 'dialogBonusesOpened',
  DIALOG_SETTINGS_OPENED: 'dialogSettingsOpened',
} as const;
