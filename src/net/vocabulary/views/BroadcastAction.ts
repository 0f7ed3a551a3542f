/** What tables tell each other: one text, the action and its fields joined by "|". */
export const BroadcastAction = {
  /** Shutdown time, server time. */
  SHOW_SHUTDOWN: 'showShutDownLabel',
  /** Player uuid, muted. */
  MUTE_PLAYER: 'mutePlayer',
  SHOW_CASINO_TAB: 'showCasinoTab',
  /** Notification id. */
  HIDE_NOTIFICATION: 'hideNotification',
  /** Tournament settings id. */
  REMATCH: 'rematch',
  DIALOG_BONUSES_OPENED: 'dialogBonusesOpened',
  DIALOG_SETTINGS_OPENED: 'dialogSettingsOpened',
} as const;
