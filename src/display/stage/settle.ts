const FAST_MS = 33;
const FAST_RUN = 3;
const SLOW_MS = 100;
const SLOW_RUN = 9;
const LONGEST_MS = 2000;
const MOST_FRAMES = 30;

export type Settling = 'waiting' | 'settled' | 'too long' | 'too many';

/** Whether the frame rate has settled, from the intervals since the wait began. */
export function settle(samples: readonly number[]): Settling {
  if (samples.length > FAST_RUN) {
    if (samples.slice(-FAST_RUN).every(time => time < FAST_MS)) return 'settled';
    if (samples.length >= SLOW_RUN && samples.slice(-SLOW_RUN).every(time => time < SLOW_MS))
      return 'settled';
    if (total(samples) > LONGEST_MS) return 'too long';
  }
  return samples.length > MOST_FRAMES ? 'too many' : 'waiting';
}

export const total = (samples: readonly number[]) => samples.reduce((sum, time) => sum + time, 0);
