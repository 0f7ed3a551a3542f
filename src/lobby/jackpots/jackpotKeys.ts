export const GOLD_JACKPOT = 'GoldBadBeatJackpot';
export const BAD_BEAT_JACKPOTS: readonly string[] = [
  GOLD_JACKPOT,
  'SilverBadBeatJackpot',
  'BronzeBadBeatJackpot',
];

/** Returns the part of skins' and formats' names that belongs to a bad-beat jackpot. */
export function badBeatKey(name: string, valid = BAD_BEAT_JACKPOTS): string {
  const key = name.replace(/\s/g, '');
  return valid.includes(key) ? key : GOLD_JACKPOT;
}
