/*
 * Drives show and hide on a plain object and compares its position, scale and opacity right after
 * the call and at the end of the tween. GSAP's own clock is detached, so time moves only when a
 * test calls step. The values in the table follow from the mobile default offsets and from the
 * halving of time and, for a hide, of distance.
 */
import { gsap } from 'gsap';
import { beforeAll, expect, test, vi } from 'vitest';

// Offsets in these tests are bare numbers, so parsing them is enough and no stage is needed.
vi.mock('../stage/Resolution', () => ({
  Resolution: { registerAnimation: vi.fn(), convertStringValue: (text: string) => parseFloat(text) },
}));
// Selects the default offsets 28 for a show and 18 for a hide.
vi.mock('../../core/environment/AppInfo', () => ({ AppInfo: { mobile: true } }));

const { PopoutAnimation } = await import('./PopoutAnimation');

const layout = { x: 100, y: 200, direction: 'bottom' };
const newTarget = (values = {}) => ({
  x: 0,
  y: 0,
  scaleX: 1,
  scaleY: 1,
  alpha: 1,
  visible: true,
  setPosition(x: number, y: number) {
    this.x = x;
    this.y = y;
  },
  removeFromParent: vi.fn(),
  ...values,
});
const place = ({ x, y, scaleX, alpha }: ReturnType<typeof newTarget>) => [x, y, scaleX, alpha];

/**
 * Shared by all tests and never reset, because GSAP's root time has to keep growing from one test
 * to the next.
 */
let clock = 0;
const step = (seconds: number) => {
  for (let i = 0; i < Math.round(seconds * 1000); i++) gsap.updateRoot((clock += 0.001));
};

beforeAll(() => gsap.ticker.remove(gsap.updateRoot));

// animation, hide, finalize, direction, state at the start and at the end, duration in milliseconds
test.each([
  ['fade,300', false, false, 'bottom', [100, 200, 1, 0], [100, 200, 1, 1], 300],
  ['fade,0', false, false, 'bottom', [100, 200, 1, 0], [100, 200, 1, 1], 170],
  ['slide', false, false, 'top', [100, 228, 1, 0], [100, 200, 1, 1], 190],
  ['slide', false, false, 'center', [100, 172, 1, 0], [100, 200, 1, 1], 190],
  ['slide,,20,left', false, false, 'bottom', [120, 200, 1, 0], [100, 200, 1, 1], 190],
  ['scale', false, false, 'bottom', [100, 172, 0.9, 0], [100, 200, 1, 1], 190],
  ['fade,300', false, true, 'bottom', [0, 0, 1, 0.5], [100, 200, 1, 1], 150],
  ['slide', true, false, 'bottom', [0, 0, 1, 0.5], [0, 191, 1, 0], 120],
  ['slide', true, false, 'center', [0, 0, 1, 0.5], [0, 0, 1, 0], 120],
  ['scale', true, true, 'right', [0, 0, 1, 0.5], [91, 0, 0.9, 0], 60],
] as const)('%s, hide %s, finalize %s, %s', (text, hide, finalize, direction, start, end, time) => {
  const target = newTarget({ alpha: 0.5 });
  const complete = vi.fn();
  PopoutAnimation[hide ? 'hide' : 'show'](target, { ...layout, direction }, text, finalize, complete);
  expect(place(target)).toEqual(start);
  // Looks 3 ms before and 3 ms after the expected end. For 190 ms these are 187 and 193, which
  // leaves room for rounding of the clock.
  step((time - 3) / 1000);
  expect(complete).not.toHaveBeenCalled();
  step(0.006);
  expect(complete).toHaveBeenCalledOnce();
  expect(place(target)).toEqual(end);
});

// "toString" is a name that plain objects inherit, so it must be rejected like the unknown "zoom".
test.each(['instantly', 'zoom', 'toString'])('%s shows the final state immediately', text => {
  const target = newTarget({ alpha: 0.5, scaleX: 0.5 });
  const complete = vi.fn();
  PopoutAnimation.show(target, layout, text, false, complete);
  expect(place(target)).toEqual([100, 200, 1, 1]);
  // The different x proves that a hide without animation leaves the position alone.
  PopoutAnimation.hide(target, { ...layout, x: 5 }, text, false, complete);
  expect(place(target)).toEqual([100, 200, 1, 0]);
  expect(complete).toHaveBeenCalledTimes(2);
});
