export const GOLD_JACKPOT = 'GoldBadBeatJackpot';
export const BAD_BEAT_JACKPOTS: readonly string[] = [
  GOLD_JACKPOT,
  'SilverBadBeatJackpot',
  'BronzeBadBeatJackpot',
];

/** What skins and formats call a bad-beat jackpot of that name. */
export function badBeatKey(name: string, valid = BAD_BEAT_JACKPOTS): string {
  const key = name.replace(/\s/g, '');
  return valid.includes(key) ? key : GOLD_JACKPOT;
}
