/** Kinds of results and events of the web session. */
export const WebSessionAction = {
  ERROR: 'error',
  LOGGED_IN: 'loggedIn',
  /** Raised before any data is cleared. */
  LOGOUT_STARTED: 'logoutStarted',
  LOGGED_OUT: 'loggedOut',
  CLOSED: 'closed',
  /** The server asks for a further step of the login. */
  TASK: 'task',
  /** The server answered, but has no session for this player. */
  STARTUP: 'startup',
} as const;

export type WebSessionAction = (typeof WebSessionAction)[keyof typeof WebSessionAction];
