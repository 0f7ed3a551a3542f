/** Additional steps that the login service may require before it lets the player in. */
export const WebSessionTask = {
  CHANGE_PASSWORD: 'CHANGE_PASSWORD',
  CHANGE_NICKNAME: 'CHANGE_NICKNAME',
  RETRY_LATER: 'RETRY_LATER',
  CAPTCHA: 'CAPTCHA',
  WEB_CAPTCHA: 'WEB_CAPTCHA',
  TWO_FA_CODE: 'TWO_FA_CODE',
} as const;

export type WebSessionTask = (typeof WebSessionTask)[keyof typeof WebSessionTask];
