/** How long a finger needs that is on its way. In seconds. */
export const REACTION = 0.3;
/** How long it takes to see that what one was about to tap has gone by itself. In seconds. */
export const GONE = 0.8;
/** The second half of a double tap is meant for what the first has found. In seconds. */
export const DOUBLE_TAP = 0.6;

interface Part {
  readonly name?: string;
  readonly parent?: Part | null;
}

/** What is meant for the target all the same: a tap on parts with such names, or a key. */
interface Taken {
  readonly parts?: RegExp;
  readonly keys?: boolean;
}

const waits = new WeakMap<object, Taken & { readonly end: number }>();

/** What comes where something else has been lets a tap pass that was meant for that, and a key. The longest such time holds. */
export function letTapPass(target: object, time = REACTION, taken?: Taken): void {
  const end = performance.now() + time * 1000;
  if (end > (waits.get(target)?.end ?? 0)) waits.set(target, { end, ...taken });
}

/** `time`: when the player tapped. On a busy page that is told later. `hit`: what lies there. */
export function letsTapPass(target: object, time = performance.now(), hit?: Part): boolean {
  const { end = 0, parts } = waits.get(target) ?? {};
  if (time >= end) return false;
  for (let part: Part | null | undefined = parts && hit; part && part !== target; part = part.parent)
    if (parts!.test(part.name ?? '')) return false;
  return true;
}

export const letsKeyPass = (target: object): boolean => letsTapPass(target) && !waits.get(target)?.keys;
