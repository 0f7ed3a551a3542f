/** The requests of the embedded login page to the client. */
export const WebServMessages = {
  AUTH: 'AUTH',
  OPEN: 'OPEN',
  AUTH_WITH_CAPTCHA: 'AUTH_WITH_CAPTCHA',
} as const;

export type WebServMessages = (typeof WebServMessages)[keyof typeof WebServMessages];
