/** The types of two-factor authentication. "CODE" is used if the service sends no type. */
export const ServerTask2FA = {
  EMAIL: 'EMAIL',
  SMS: 'SMS',
  TOTP: 'TOTP',
  CODE: 'CODE',
} as const;

export type ServerTask2FA = (typeof ServerTask2FA)[keyof typeof ServerTask2FA];
