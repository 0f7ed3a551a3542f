/** The notices of a tournament table about breaks, rebuys and add-ons. */
export const TournamentTableWarningStatus = {
  BREAK_DURING_HAND: 'BREAK_DURING_HAND',
  WAIT_FOR_BREAK: 'WAIT_FOR_BREAK',
  REBUY_OVER: 'REBUY_OVER',
  WAIT_FOR_ADDON: 'WAIT_FOR_ADDON',
  REBUY_OVER_DURING_HAND: 'REBUY_OVER_DURING_HAND',
} as const;

export type TournamentTableWarningStatus =
  (typeof TournamentTableWarningStatus)[keyof typeof TournamentTableWarningStatus];
