import { Delay } from '../../core/time/Delay';

/** How long a finger needs that is on its way. In seconds. */
export const REACTION = 0.3;
/** The second half of a double tap is meant for what the first has found. In seconds. */
export const DOUBLE_TAP = 0.6;

const waits = new WeakMap<object, Delay>();

/** What comes where something else has been lets a tap pass that was meant for that. */
export function letTapPass(target: { clickable: boolean }, time = REACTION): void {
  waits.get(target)?.destructor();
  target.clickable = false;
  waits.set(
    target,
    Delay.wait(time * 1000, () => (target.clickable = true)),
  );
}
