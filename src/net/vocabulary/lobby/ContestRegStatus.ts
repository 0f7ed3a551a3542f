/** The player's registration for a contest. */
export const ContestRegStatus = {
  REGISTERED: 'REGISTERED',
  REGISTRATION_NOT_REQUIRED: 'REGISTRATION_NOT_REQUIRED',
  REGISTRATION_AVAILABLE: 'REGISTRATION_AVAILABLE',
} as const;

export type ContestRegStatus = (typeof ContestRegStatus)[keyof typeof ContestRegStatus];
