/** The kinds of results and events of the web session. */
export const WebSessionAction = {
  ERROR: 'error',
  LOGGED_IN: 'loggedIn',
  /** Raised before anything is cleared. */
  LOGOUT_STARTED: 'logoutStarted',
  LOGGED_OUT: 'loggedOut',
  CLOSED: 'closed',
  /** The server asks for a further step of the log-in. */
  TASK: 'task',
  /** The server answered, and holds no session. */
  STARTUP: 'startup',
} as const;

export type WebSessionAction = (typeof WebSessionAction)[keyof typeof WebSessionAction];
