/*
 * Checks the size calculation with made-up numbers instead of a real window. The pure functions
 * get a prepared state directly. For whole passes, `replay` lays changes over the values of an
 * upright phone, runs `sizingPass` and records the actions it calls as text. The state carries
 * over from pass to pass and between `replay` calls, so most of these tests first run one normal
 * pass to have a fitted size to compare with.
 */
import { expect, test } from 'vitest';
import type { Platform } from './Platform';
import {
  areaInUse,
  newSizingState,
  resizeStep,
  sceneSize,
  sizingPass,
  type SizingActions,
  type SizingState,
} from './sizing';

test('the size of a window is rounded up to whole device pixels', () => {
  // A ratio of 1.25 gives 4, because 4 page pixels are exactly 5 device pixels. 1.15 would need
  // 20, which is over the limit of 10, so it falls back to 1, as 1.3333 does.
  const steps = [1, 2, 3, 1.5, 1.25, 2.75, 1.2, 2.625, 1.1, 1.15, 1.3333].map(resizeStep);
  expect(steps).toEqual([1, 1, 1, 2, 4, 4, 5, 8, 10, 1, 1]);
});

const state = (changes: Partial<SizingState>): SizingState => ({
  ...newSizingState(),
  scaleType: 'box',
  defaultWidth: 1200,
  defaultHeight: 720,
  ...changes,
});

// The phone turns the design size to 720x1200. Its width has the smaller factor (390 / 720 =
// 0.5417, against 844 / 1200 = 0.7033), so the width stays 720 and the height grows to 844 /
// 0.5417.
test.each([
  ['wide window', { coreWidth: 1600, coreHeight: 720, orientation: 'Landscape' }, [1600, 720]],
  ['high window', { coreWidth: 1200, coreHeight: 900, orientation: 'None' }, [1200, 900]],
  ['phone', { coreWidth: 390, coreHeight: 844, orientation: 'Portrait' }, [720, 1558.1538]],
  ['unscaled', { coreWidth: 1000, coreHeight: 600, scaleType: 'constrain' }, [1000, 600]],
] as const)('scene of a %s', (_name, changes, expected) => {
  const [width, height] = sceneSize(state(changes));
  expect([width, Number(height.toFixed(4))]).toEqual(expected);
});

test.each([
  ['box', {}, [720, 1558], [720.2, 1558.4]],
  ['constrain', { scaleType: 'constrain', defaultWidth: 800, defaultHeight: 600 }, [800, 600], [1000, 600]],
  ['wide constrain', { scaleType: 'constrain', wide: true }, [1200, 600], [1500, 600]],
] as const)('used area: %s', (_name, changes, expected, [width, height]) => {
  expect(areaInUse(state(changes), width, height)).toEqual(expected);
});

/**
 * Neither `ios` nor `android` is set, so the checks for these platforms only run if a test adds
 * the flag.
 */
const PHONE: Platform = {
  innerWidth: 390,
  innerHeight: 844,
  outerWidth: 390,
  outerHeight: 844,
  clientWidth: 390,
  clientHeight: 844,
  screenWidth: 390,
  screenHeight: 844,
  availWidth: 390,
  availHeight: 844,
  pixelRatio: 3,
  realOrientation: 'portrait-primary',
  angles: '',
  visualViewport: true,
  framed: false,
  mobile: true,
  handheld: true,
  ios: false,
  android: false,
  container: false,
  container3D: false,
  standalone: false,
  safari: false,
  chrome: false,
  debugLaunch: false,
  deviceRatio: 2.16,
};
/**
 * Turns the window only. `LANDSCAPE` also turns the device, because the two can change in
 * different passes.
 */
const TURNED = { innerWidth: 844, innerHeight: 390, outerWidth: 844, outerHeight: 390 };
const LANDSCAPE = { ...TURNED, realOrientation: 'landscape-primary' };
const IOS_SHELL = { ios: true, standalone: true, safari: true };

/** Simulates the values that a device reported. Returns the results of each step. */
function replay(state: SizingState, device: Partial<Platform>, ...passes: Partial<Platform>[]): string[] {
  return passes.map(pass => {
    const done: string[] = [];
    const note = (text: string) => () => void done.push(text);
    const act: SizingActions = {
      // Other messages are dropped. A lock that lasts for many passes can appear just once,
      // because `sizingPass` logs some locks only in their first pass.
      log: text => void (text.includes('lock') && done.push('locked')),
      callEvent: type => void done.push(type),
      fitFullScreenMask: () => {},
      forgetFocusedInput: () => void (state.focused = false),
      watchViewportScroll: () => {},
      liftAboveKeyboard: note('lift'),
      resetStageY: () => {},
      trackOrientation: () => {},
      fixScrollPosition: () => {},
      // The current size must be set here, because the orientation check for the iOS container
      // ignores a conflict while that size is 0.
      resizeStop: () => {
        [state.currentWidth, state.currentHeight] = [state.sceneWidth, state.sceneHeight];
        done.push('stop');
      },
      align: note('align'),
      drawIOSFullScreen: () => {},
    };
    // Each pass starts from `PHONE` again, so `{}` means that the device is back in its first
    // position, not that the last change stays.
    sizingPass(state, { ...PHONE, ...device, ...pass }, act);
    return done.join(' ');
  });
}

const START = 'realOrientation orientation stop rStageResize';

// The zoomed page keeps its ratio, so only the fitted size differs. The desktop window starts
// resizing once, since nothing here counts `resizing` down again. With the keyboard, the window is
// 390x390, and its ratio of 1 is below 0.7 * 2.16 = 1.512, so the pass is locked.
test.each([
  ['a phone is rotated', {}, [{}, {}, LANDSCAPE], [START, '', START]],
  ['a window without changes stays the same', { pixelRatio: 1 }, [{}, {}], [START, '']],
  [
    'a zoomed page is fitted again, but its scene stays the same',
    {},
    [{}, { innerWidth: 195, innerHeight: 422 }],
    [START, 'stop rStageResize'],
  ],
  [
    'a desktop window is drawn after it was resized',
    { mobile: false, handheld: false },
    [{}, { innerWidth: 500 }, { innerWidth: 600 }],
    [
      'realOrientation stop rStageResize',
      'rResizeStart rResizing align rStageResize',
      'rResizing align rStageResize',
    ],
  ],
  [
    'a window that the Android keyboard makes smaller has no new orientation',
    { android: true },
    [{}, { innerHeight: 390 }, {}],
    [START, 'locked', ''],
  ],
  [
    'the iOS container rotates its window later than the device',
    { ios: true, container: true },
    [{}, { realOrientation: 'landscape-primary' }, LANDSCAPE],
    [START, 'realOrientation locked', 'orientation stop rStageResize'],
  ],
])('%s', (_name, device, passes, expected) => {
  expect(replay(state({}), device, ...passes)).toEqual(expected);
});

test.each([
  ['an Android phone', { android: true }, {}, { innerWidth: 390, innerHeight: 380 }],
  ['an iPad', { ios: true, container: true }, LANDSCAPE, { ...LANDSCAPE, innerWidth: 300 }],
])('the split screen of %s is accepted after a second', (_name, device, whole, half) => {
  const sizing = state({});
  replay(sizing, device, whole);
  // The counter must reach 60 before an odd size is accepted. Passes 1 to 59 are therefore locked,
  // with a message only in the first, and pass 60 fits the half window. The slice below ends with
  // that pass.
  const passes = replay(sizing, device, ...Array<Partial<Platform>>(70).fill(half));
  expect(passes.slice(0, 60).filter(Boolean)).toEqual(['locked', 'orientation stop rStageResize']);
  expect([sizing.fittedWidth, sizing.fittedHeight]).toEqual([half.innerWidth, half.innerHeight]);
});

test('the keyboard of an embedded page does not count as split screen', () => {
  const sizing = state({});
  replay(sizing, { android: true }, {});
  // With `framed`, the pass returns before it counts, so even 70 passes don't lead to acceptance.
  replay(sizing, { android: true }, ...Array<Partial<Platform>>(70).fill({ innerHeight: 390, framed: true }));
  expect(sizing.fittedHeight).toBe(844);
});

test('a focused input moves the stage up instead of making it smaller', () => {
  const sizing = state({});
  replay(sizing, { android: true }, {});
  // Must follow the first pass, because a new real orientation clears the focus. The pass then
  // returns right after the lift, before it changes the orientation or the scene.
  sizing.focused = true;
  expect(replay(sizing, { android: true }, { innerHeight: 500 })).toEqual(['lift']);
  expect(sizing.sceneHeight).toBeCloseTo(1558.15);
});

test('installed apps on iOS wait for a known aspect ratio', () => {
  const sizing = state({});
  replay(sizing, IOS_SHELL, {});
  // Zero or more means waiting. The first pass has stored 844 / 390 = 2.164 as the accepted ratio,
  // so 800 / 390 = 2.051 is refused until the wait ends with -1.
  sizing.waitingForSafariResize = 10;
  expect(replay(sizing, IOS_SHELL, { innerHeight: 800 })).toEqual(['locked']);
  expect(replay(sizing, IOS_SHELL, {})).toEqual(['']);
  sizing.waitingForSafariResize = -1;
  expect(replay(sizing, IOS_SHELL, { innerHeight: 800 })).toEqual(['stop rStageResize']);
});
