/** How long a finger needs that is on its way. In seconds. */
export const REACTION = 0.3;
/** The second half of a double tap is meant for what the first has found. In seconds. */
export const DOUBLE_TAP = 0.6;

const ends = new WeakMap<object, number>();

/** What comes where something else has been lets a tap pass that was meant for that. The longest such time holds. */
export function letTapPass(target: object, time = REACTION): void {
  ends.set(target, Math.max(ends.get(target) ?? 0, performance.now() + time * 1000));
}

/** `time`: when the player tapped. On a busy page that is told later. */
export const letsTapPass = (target: object, time = performance.now()): boolean =>
  time < (ends.get(target) ?? 0);
