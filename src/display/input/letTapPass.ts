/** How long a finger needs that is on its way. In seconds. */
export const REACTION = 0.3;
/** The second half of a double tap is meant for what the first has found. In seconds. */
export const DOUBLE_TAP = 0.6;

interface Part {
  readonly name?: string;
  readonly parent?: Part | null;
}

interface Wait {
  readonly end: number;
  readonly taken: RegExp | undefined;
  readonly keys: boolean;
}

const waits = new WeakMap<object, Wait>();

/**
 * What comes where something else has been lets a tap pass that was meant for that. The longest such time holds. `taken`: the
 * names of its parts that take one all the same. `keys`: whether it lets keys pass, too.
 */
export function letTapPass(target: object, time = REACTION, taken?: RegExp, keys = true): void {
  const end = performance.now() + time * 1000;
  if (end > (waits.get(target)?.end ?? 0)) waits.set(target, { end, taken, keys });
}

/** `time`: when the player tapped. On a busy page that is told later. `hit`: what lies there. */
export function letsTapPass(target: object, time = performance.now(), hit?: Part): boolean {
  const { end = 0, taken } = waits.get(target) ?? {};
  if (time >= end) return false;
  for (let part: Part | null | undefined = taken && hit; part && part !== target; part = part.parent)
    if (taken!.test(part.name ?? '')) return false;
  return true;
}

export const letsKeyPass = (target: object): boolean => letsTapPass(target) && !!waits.get(target)?.keys;
