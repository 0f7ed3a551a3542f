/** Names of the settings in which the web session keeps its values. */
export const WebSessionSetting = {
  REMEMBER_ME: 'session/@rememberMe',
  USERNAME: 'session/@nick',
  /** Entry of the `CredentialStore`, never of the settings. */
  PASSWORD: 'session/@password',
  DEVICE_TOKEN: 'session/deviceToken',
  APP_NAME: 'session/appName',
  LOGIN_COUNT: 'session/loginCount',
  /** Servers that have not confirmed a logout yet. */
  LOGOUT_OWED: 'session/logoutOwed',
  /** The player whose choices the settings contain. */
  PLAYER_ID: 'session/playerId',
} as const;
