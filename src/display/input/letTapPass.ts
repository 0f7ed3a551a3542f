const DURATION_MS = 300;

const ends = new WeakMap<object, number>();

/**
 * Makes the target and its children ignore taps for a moment. Used for elements that have just appeared or
 * changed, because the player may have tapped on the previous content.
 */
export function letTapPass(target: object): void {
  ends.set(target, performance.now() + DURATION_MS);
}

/** Returns true if the target ignores a tap that began at this time. */
export function letsTapPass(target: object, began = performance.now()): boolean {
  return began < (ends.get(target) ?? 0);
}
