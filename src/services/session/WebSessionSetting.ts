/** The names under which the web session keeps its values. */
export const WebSessionSetting = {
  REMEMBER_ME: 'session/@rememberMe',
  USERNAME: 'session/@nick',
  /** An entry of the `CredentialStore`, never a settings record. */
  PASSWORD: 'session/@password',
  DEVICE_TOKEN: 'session/deviceToken',
  APP_NAME: 'session/appName',
  LOGIN_COUNT: 'session/loginCount',
  /** The player has logged out, and the server has not confirmed it. */
  LOGOUT_OWED: 'session/logoutOwed',
  /** Whose choices the records hold. */
  PLAYER_ID: 'session/playerId',
} as const;
