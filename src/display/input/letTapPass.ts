const DURATION_MS = 300;

const ends = new WeakMap<object, number>();

/**
 * Makes the target ignore taps for a moment, with everything below it. For what has just appeared or changed: the player may be
 * tapping what was there before.
 */
export function letTapPass(target: object): void {
  ends.set(target, performance.now() + DURATION_MS);
}

/** True if the target ignores a tap that began at that time. */
export function letsTapPass(target: object, began = performance.now()): boolean {
  return began < (ends.get(target) ?? 0);
}
