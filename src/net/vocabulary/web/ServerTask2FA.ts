/** The kinds of second factor; "CODE" when the service names none. */
export const ServerTask2FA = {
  EMAIL: 'EMAIL',
  SMS: 'SMS',
  TOTP: 'TOTP',
  CODE: 'CODE',
} as const;

export type ServerTask2FA = (typeof ServerTask2FA)[keyof typeof ServerTask2FA];
