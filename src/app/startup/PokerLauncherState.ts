/** The status that the launcher shows. */
export const PokerLauncherState = {
  LOADING: 'LOADING',
  FAIL_LOADING: 'FAIL_LOADING',
  CONNECTION: 'CONNECTION',
  RECONNECT: 'RECONNECT',
  FAIL_CONNECTION: 'FAIL_CONNECTION',
  APPLICATION: 'APPLICATION',
  FAILED: 'FAILED',
} as const;

/**
 * Union of the values above. A new state also needs a text in the launcher's STATUS table.
 */
export type PokerLauncherState = (typeof PokerLauncherState)[keyof typeof PokerLauncherState];
