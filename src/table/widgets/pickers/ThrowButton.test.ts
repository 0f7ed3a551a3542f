// @vitest-environment happy-dom
import { gsap } from 'gsap';
import { Container } from 'pixi.js';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { SkinsManager } from '../../../assets/skins/SkinsManager';
import { ClientPermissions } from '../../../data/ClientPermissions';
import { BackList } from '../../../display/input/BackList';
import { Resolution } from '../../../display/stage/Resolution';
import { ControlsConfigurator } from '../../../display/style/ControlsConfigurator';
import { useTestStage } from '../../../framework/components/testStage';
import { ThrowableItem } from './ThrowableItem';
import { ThrowableItemsPanel } from './ThrowableItemsPanel';
import { ThrowButton } from './ThrowButton';
import type { TargetSeat } from './ThrowGesture';

// Spares the tests the rendering of a texture.
vi.mock('../../../text/render/selectionTexture', async () => {
  const { Texture } = await import('pixi.js');
  return { selectionTexture: () => Texture.WHITE };
});

let stage: ReturnType<typeof useTestStage>;
beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(console, 'log').mockReturnValue();
  stage = useTestStage();
  // With scales of 1, the coordinates in the tests can be read directly as stage pixels.
  Object.assign(stage, { scaleX: 1, scaleY: 1 });
  vi.spyOn(Resolution, 'constrainScale', 'get').mockReturnValue(1);
  vi.spyOn(Resolution, 'back', 'get').mockReturnValue(new BackList());
  // No skin is loaded, which is why settle() raises "complete" on the items itself.
  vi.spyOn(SkinsManager, 'getSkin').mockReturnValue(undefined);
});
afterEach(() => void vi.useRealTimers().restoreAllMocks());

/**
 * Searches all levels, but doesn't look inside an item once it is found.
 */
const itemsIn = (parent: Container): ThrowableItem[] =>
  parent.children.flatMap(child => (child instanceof ThrowableItem ? child : itemsIn(child)));
/**
 * Sorted from left to right, so the first one is the leftmost item whatever the order of the
 * children.
 */
const shown = () => itemsIn(stage).toSorted((a, b) => a.x - b.x);

/** Ends all running animations. */
function settle(): void {
  // First lets short timers run out, then reports the animations as complete, and last moves the
  // remaining tweens to their end. The items are looked up anew each time, as a step may remove
  // some.
  vi.advanceTimersByTime(200);
  for (const item of shown()) item.callEvent('complete');
  for (const tween of gsap.getTweensOf(shown())) tween.progress(1);
}

/**
 * Opens a table with half of its size. The centres of the seats are at 100, 300, 500 and 700 on the stage.
 */
function open() {
  const table = stage.addChild(new Container({ scale: 0.5 }));
  const throwableAroundArea = { bounds: { x: 0, y: 0, width: 400, height: 400 } };
  // Seat 2 is open and seat 3 is the main seat, so only seats 0 and 1 are left as targets. Seat 1
  // lies at 400 in the table, 200 on the stage, and its area of 400 becomes 200 wide, which puts
  // the centre at 300.
  const seats = ['active', 'active', 'open', 'active'].map((state, index) =>
    Object.assign(table.addChild(new Container({ x: index * 400 })), {
      state,
      mainSeat: index === 3,
      throwableTarget: false,
      throwableAroundArea,
    }),
  );
  const button = stage.addChild(new ThrowButton());
  const actions: string[] = [];
  // Collects what the button itself raises, so the whole way from the item to the button is
  // covered.
  button.addEvent('action', (_type, _button, { action }) => actions.push(action));
  button.setSeats(seats as unknown as TargetSeat[]);
  button.showPopout();
  settle();
  return { button, actions };
}

/**
 * Presses the leftmost item, moves to the height of the seats' centres and ends on the stage,
 * where the release is awaited.
 */
function drag(stageX: number, end = 'mouseUp'): void {
  shown()[0]!.callEvent('mouseDown', { stageX: 0, stageY: 0 });
  stage.callEvent('mouseMove', { stageX, stageY: 100 });
  stage.callEvent(end);
}

// Position 200 is halfway between the centres 100 and 300 and goes to seat 1. Position 450 is 150
// away from the centre 300 and still counts, 451 doesn't. The main seat at 700 gets nothing, and
// leaving the stage cancels the throw.
it.each([
  [199, 'mouseUp', ['throwItem|tomato|0']],
  [200, 'mouseUp', ['throwItem|tomato|1']],
  [450, 'mouseUp', ['throwItem|tomato|1']],
  [451, 'mouseUp', []],
  [700, 'mouseUp', []],
  [300, 'mouseLeave', []],
])('a drag to %d that ends with %s throws %j', (x, end, thrown) => {
  const { button, actions } = open();
  drag(x, end);
  // The panel closes after a throw and stays open after a failed one.
  expect([actions, button.opened]).toEqual([thrown, !thrown.length]);
});

it.each([
  [false, 6, 5000],
  [true, 5, 10_000],
])('with restrictions: %s, there are %d items and a pause of %d ms', (mild, count, rest) => {
  vi.spyOn(ClientPermissions, 'checkPermission').mockReturnValue(mild);
  const { button } = open();
  expect(shown()).toHaveLength(count);
  drag(100);
  // Tries to open the panel directly after the throw, which the pause has to refuse.
  button.showPopout();
  expect(button.opened).toBe(false);
  settle();
  // Together with the 200 ms in settle(), this stops 100 ms before the end of the pause: 200 +
  // 4700 = 4900 of 5000. The next 100 ms complete it.
  vi.advanceTimersByTime(rest - 300);
  expect([button.enabled, shown()]).toEqual([false, []]);
  vi.advanceTimersByTime(100);
  expect(button.enabled).toBe(true);
});

function openNarrow(): void {
  // Taken before the spy replaces it, so that other keys still get their real values.
  const { number } = ControlsConfigurator.prototype;
  vi.spyOn(ControlsConfigurator.prototype, 'number').mockImplementation(function (
    this: ControlsConfigurator,
    key,
    byDefault,
  ) {
    // Room for two items forces the carousel to appear.
    return key.startsWith('maxItems') ? 2 : number.call(this, key, byDefault);
  });
  open();
}

it('the carousel rotates by one item at a time', () => {
  openNarrow();
  const turn = (action: string) => {
    // The second click comes while the first one is still being carried out and must not turn the
    // carousel further.
    for (const _ of ['taken', 'refused'])
      shown()
        .find(item => item.action === action)!
        .callEvent('mouseClick');
    settle();
    return shown()
      .flatMap(item => (item.data.repeats ? [] : item.action))
      .toSorted();
  };
  // The names are sorted alphabetically, not by position. "prev" brings in beer before tomato, the
  // first "next" takes that back, and the second one drops tomato and brings in axe.
  expect(['prev', 'next', 'next'].map(turn)).toEqual([
    ['beer', 'tomato'],
    ['baseball_bat', 'tomato'],
    ['axe', 'baseball_bat'],
  ]);
});

it('the carousel follows the mouse wheel and a pressed button, which repeats slowly at first', () => {
  // Only the requested steps matter here, so the sliding itself is switched off.
  const slide = vi.spyOn(ThrowableItemsPanel.prototype, 'slideItems').mockReturnValue();
  const stepsIn = (time: number) => {
    vi.advanceTimersByTime(time);
    // Removes the calls it returns, so each reading counts only the steps of its own period.
    return slide.mock.calls.splice(0).map(([direction]) => direction);
  };
  openNarrow();
  const panel = stage.children.find(child => child instanceof ThrowableItemsPanel)!;
  // The sign of the wheel's delta gives the direction. A delta of 0 does nothing, and -7 leads to
  // just three steps back.
  for (const [delta, steps] of [
    [0, []],
    [1, [1]],
    [-7, [-1, -1, -1]],
  ]) {
    panel.callEvent('mouseWheel', { delta });
    expect(stepsIn(100)).toEqual(steps);
  }
  shown()
    .find(({ action }) => action === 'next')!
    .callEvent('mouseDown');
  // Four steps in the first 990 ms, then ten within 100 ms, which is one every 10 ms.
  expect([stepsIn(990).length, stepsIn(100).length]).toEqual([4, 10]);
  // Leaving the stage has to end the repetition just as a release would.
  stage.callEvent('mouseLeave');
  expect(stepsIn(1000)).toEqual([]);
});
