// Calculations for reels. A tape continues at its start after its end.

export const ReelState = { WAITING: 'waiting', SPINNING: 'spinning', STOPPED: 'stopped' } as const;
export type ReelState = (typeof ReelState)[keyof typeof ReelState];
export const ReelCall = { STOPPED: 'stopped' } as const;

/** Parts of a spin's time in percent: for speeding up, and for slowing down. */
export const TIME_A0_PERCENT = 15;
export const TIME_A2_PERCENT = 40;

export const normalizePosition = (value: number, length: number): number =>
  value % length < 0 ? (value % length) + length : Math.abs(value % length);

/**
 * Returns the shortest distance on the circle, with its sign. If both ways are equally long, returns the
 * backward one.
 */
export function normalizeDiv(from: number, to: number, length: number): number {
  if (from === to) return 0;
  const forward = from < to ? to - from : to + length - from;
  const backward = from < to ? from + length - to : from - to;
  return forward < backward ? forward : -backward;
}

/** Returns the number of entries that a reel moves. Direction 1 leads to lower indices. */
export function spinDistance(
  position: number,
  target: number,
  length: number,
  loops: number,
  direction: number,
): number {
  const distance = (position - target) * direction;
  return distance + (distance < 0 ? length : 0) + length * loops;
}

/** Returns the share of the distance that is done after a share of the time. */
export function travelled(time: number): number {
  const t0 = TIME_A0_PERCENT / 100;
  const t2 = TIME_A2_PERCENT / 100;
  const t1 = 1 - t0 - t2;
  const e0 = Math.min(time, t0);
  const e1 = Math.min(time - e0, t1);
  const e2 = Math.min(time - e0 - e1, t2);
  return ((e0 * e0) / t0 / 2 + e1 + e2 - (e2 * e2) / t2 / 2) / (t0 / 2 + t1 + t2 / 2);
}
