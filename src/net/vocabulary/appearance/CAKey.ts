/** Attributes of tables and tournaments that the client handles itself. */
export const CAKey = {
  CAP: 'CAP',
  GTD: 'GTD',
  BOOST: 'BOOST',
  PASSWORD: 'PASSWORD',
  HEADS_UP: 'HEADS_UP',
  SATELLITE: 'SATELLITE',
  BURN_CARDS: 'BURN_CARDS',
  TIME_LIMITED: 'TIME_LIMITED',
  BUTTON_BLIND: 'BUTTON_BLIND',
  LR_PROTECTION: 'LR_PROTECTION',
  LATE_REGISTRATION: 'LATE_REGISTRATION',
  MAIN_EVENT: 'MAIN_EVENT',
} as const;

export type CAKey = (typeof CAKey)[keyof typeof CAKey];
