/** Reasons for which the player's input is locked. */
export const WaitingType = {
  WAITING_TYPE_WEB_WAIT: 'webWait',
  WAITING_TYPE_PAGE_SWITCHING: 'pageSwitching',
  WAITING_TYPE_SCREEN_SWITCHING: 'screenSwitching',
  WAITING_TYPE_FOR_ANSWER: 'forAnswer',
  /** Removes every reason when used to unlock. */
  WAITING_TYPE_ALL: 'all',
  /** A switch removes these reasons, because the page that waited is no longer shown. */
  CANCEL_LOCAL_WAITING_ON_SWITCH: ['forAnswer'],
} as const;
