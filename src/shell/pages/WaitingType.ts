/** Why the player's input is locked. */
export const WaitingType = {
  WAITING_TYPE_WEB_WAIT: 'webWait',
  WAITING_TYPE_PAGE_SWITCHING: 'pageSwitching',
  WAITING_TYPE_SCREEN_SWITCHING: 'screenSwitching',
  WAITING_TYPE_FOR_ANSWER: 'forAnswer',
  /** Unlocking with it ends every reason. */
  WAITING_TYPE_ALL: 'all',
  /** Whoever waited for these is left behind by a switch. */
  CANCEL_LOCAL_WAITING_ON_SWITCH: ['forAnswer'],
} as const;
