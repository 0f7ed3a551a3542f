/**
 * Tells from frame times whether a wait for stable frames can end: a short run of fast frames or a
 * longer run of acceptable ones settles it, and otherwise limits on total time and frame count end
 * it.
 */
const FAST_MS = 33;
const FAST_RUN = 3;
const SLOW_MS = 100;
const SLOW_RUN = 9;
const LONGEST_MS = 2000;
const MOST_FRAMES = 30;

export type Settling = 'waiting' | 'settled' | 'too long' | 'too many';

/** Checks whether the frame rate is stable, from the frame times since the start of the wait. */
export function settle(samples: readonly number[]): Settling {
  if (samples.length > FAST_RUN) {
    // Stability is checked before the time limit, so [1990, 16, 16, 16] settles although its sum
    // is 2038.
    if (newestBelow(samples, FAST_RUN, FAST_MS) || newestBelow(samples, SLOW_RUN, SLOW_MS)) return 'settled';
    if (total(samples) > LONGEST_MS) return 'too long';
  }
  return samples.length > MOST_FRAMES ? 'too many' : 'waiting';
}

function newestBelow(samples: readonly number[], count: number, limit: number): boolean {
  if (samples.length < count) return false;
  for (let i = samples.length - count; i < samples.length; i++) if (samples[i]! >= limit) return false;
  return true;
}

export const total = (samples: readonly number[]) => samples.reduce((sum, time) => sum + time, 0);
