/**
 * Names the kinds of jackpots; the type accepts the values, such as 'BountyJackpot'.
 */
export const JackpotTypes = {
  BOUNTY_JACKPOT: 'BountyJackpot',
  BAD_BEAT_JACKPOT: 'BadBeatJackpot',
  TOURNAMENT_JACKPOT: 'TournamentJackpot',
} as const;

export type JackpotTypes = (typeof JackpotTypes)[keyof typeof JackpotTypes];
