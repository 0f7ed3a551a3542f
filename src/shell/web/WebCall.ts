/** Events of the web view. */
export const WebCall = {
  START_LOADING: 'startLoading',
  PREPARE: 'prepare',
  STOP_LOADING: 'stopLoading',
  OPENED: 'opened',
  STOP_SWITCHING: 'stopSwitching',
  CLOSED: 'closed',
  SHOW_TIME_IS_OVER: 'showTimeIsOver',
  ACTION: 'action',
} as const;
