/*
 * Checks the order, timing and error handling of `ATween` without real time. Tweens advance only
 * through `step`, starts that wait for a frame need `nextFrame`, and waits run on fake timers. A
 * `Probe` records the arguments of each reported end in `ends`.
 */
import { gsap } from 'gsap';
import { afterEach, beforeAll, beforeEach, describe, expect, test, vi } from 'vitest';

/**
 * Hoisted, because `vi.mock` is moved above ordinary declarations and its factory needs the array.
 */
const frames = vi.hoisted(() => [] as (() => void)[]);

vi.mock('../stage/Resolution', () => ({ Resolution: { registerAnimation: vi.fn() } }));
vi.mock('../stage/Frame', () => ({
  Frame: {
    wait(_count: number, func: () => void) {
      let dropped = false;
      frames.push(() => void (dropped || func()));
      // The entry stays in the queue, but does nothing when its frame comes.
      return { destructor: () => void (dropped = true) };
    },
  },
}));

const { ATween } = await import('./ATween');

class Probe extends ATween {
  readonly ends: unknown[][] = [];
  readonly after = this.wait;

  override animationComplete(...args: unknown[]): void {
    this.ends.push(args);
  }
}

let clock = 0;
const step = (seconds: number) => {
  // Rounding matters: 0.07 * 100 is slightly more than 7 and would give 8 steps.
  for (let i = 0; i < Math.round(seconds * 100); i++) gsap.updateRoot((clock += 0.01));
};
/**
 * The queue is emptied first, so callbacks added during the run wait for the next call.
 */
const nextFrame = () => frames.splice(0).forEach(frame => frame());
const move = (target: object, seconds: number) => gsap.to(target, { x: 10, duration: seconds, ease: 'none' });

// Otherwise gsap's own ticker would add real time to the tweens.
beforeAll(() => gsap.ticker.remove(gsap.updateRoot));
beforeEach(() => void frames.splice(0));

test('plays its steps one after another from the next frame on, and reports the end after a short pause', () => {
  const tween = new Probe();
  const [a, b, c] = [{ x: 0 }, { x: 0 }, { x: 0 }];
  tween.startExtended(['hand', 7], move(a, 0.2), [move(b, 0.1), move(c, 0.2)]);
  step(0.5);
  expect(a.x).toBe(0);
  nextFrame();
  step(0.1);
  expect(a.x).toBeCloseTo(5);
  expect(b.x).toBe(0);
  // The inner array is one step whose tweens run together. At 0.3 s, `b` has finished its 0.1 s
  // and `c` is halfway through its 0.2 s. `c` ends at 0.4 s, so the end is still missing at 0.42 s
  // and is there at 0.46 s.
  step(0.2);
  expect([a.x, b.x]).toEqual([10, 10]);
  expect(c.x).toBeCloseTo(5);
  step(0.12);
  expect(tween.ends).toEqual([]);
  step(0.04);
  expect(tween.ends).toEqual([['hand', 7]]);
});

test('a fast start begins immediately and has no pause', () => {
  const tween = new Probe();
  tween.fastStart([move({ x: 0 }, 0.1), ATween.delayedCall(0.1)], ['done']);
  step(0.19);
  expect(tween.ends).toEqual([]);
  step(0.03);
  expect(tween.ends).toEqual([['done']]);
});

test('a stopped animation neither continues nor reports its end', () => {
  const tween = new Probe();
  const [running, waiting] = [{ x: 0 }, { x: 0 }];
  tween.fastStart([move(running, 1)]);
  step(0.5);
  // Unlike the running tween, this one still waits for its frame, so the test covers both cases of
  // stopping.
  tween.startSimple(move(waiting, 0.1));
  tween.destructor();
  nextFrame();
  step(2);
  expect(running.x).toBeCloseTo(5, 0);
  expect(waiting.x).toBe(0);
  expect(tween.ends).toEqual([]);
});

describe('errors are logged, and', () => {
  const broken = () => {
    throw new Error('No such seat');
  };
  const begin = (change: object = {}) => {
    const [tween, told] = [Object.assign(new Probe(), change), vi.fn<(type: string) => void>()];
    for (const type of ['action', 'failed']) tween.addEvent(type, () => told(type));
    return { tween, told: () => told.mock.calls.flat() };
  };
  beforeEach(() => {
    vi.useFakeTimers();
    vi.spyOn(console, 'error').mockReturnValue();
  });
  afterEach(() => void vi.useRealTimers());

  test('an error in a delayed start or at the end raises "failed"', () => {
    const { tween, told } = begin({ distribute: broken, animationComplete: broken });
    tween.fastStart([move({ x: 0 }, 0.1)]);
    step(0.2);
    expect(told()).toEqual(['failed']);
    tween.distributeLater(300, {}, false);
    vi.advanceTimersByTime(300);
    expect(told()).toEqual(['failed', 'failed']);
  });

  test("an error in a tween's callback stops neither the other tweens nor the end", () => {
    const { tween, told } = begin();
    const landed = vi.fn();
    const fly = (onComplete: () => void) => gsap.to({ x: 0 }, { x: 1, duration: 0.1, onComplete });
    tween.fastStart([[fly(broken), fly(landed)]]);
    step(0.2);
    expect([landed.mock.calls.length, tween.ends, told()]).toEqual([1, [[]], []]);
  });

  test('"failed" comes only after all waits, and not after the end', () => {
    const { tween, told } = begin();
    tween.after(100, broken);
    tween.after(200, () => tween.callEvent('action'));
    vi.advanceTimersByTime(300);
    // The raised "action" counts as the end, so the error at 100 ms doesn't lead to "failed".
    expect(told()).toEqual(['action']);
    tween.after(100, broken);
    tween.after(200, () => {});
    // At 150 ms the second wait is still open; at 250 ms both are over and "failed" is raised.
    vi.advanceTimersByTime(150);
    expect(told()).toEqual(['action']);
    vi.advanceTimersByTime(100);
    expect(told()).toEqual(['action', 'failed']);
  });
});
