// @vitest-environment happy-dom
import { gsap } from 'gsap';
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { QVLog } from '../../core/log/QVLog';
import { Interfaces } from '../../core/events/Interfaces';
import { PixelPadding } from '../../core/geometry/PixelPadding';
import { PopoutStyle } from '../animation/PopoutStyle';
import type { IDataRoot } from '../binding/SimpleDataRootMixin';
import { InteractiveContainer } from '../objects/InteractiveContainer';
import { MouseCall } from '../objects/MouseCall';
import { Resolution } from '../stage/Resolution';
import { useTestStage } from '../../framework/components/testStage';
import { HoverHint } from './HoverHint';
import { PopoutController } from './PopoutController';
import { PopoutLayouter, type PopoutPlace } from './PopoutLayouter';
import { ToolTipController } from './ToolTipController';
import type { ToolTipItem } from './ToolTipItem';

/**
 * Created anew before each test. The expected values imply a working area of 800 by 600: a popout
 * of 120 by 30 is centred at (800 - 120) / 2 = 340 and (600 - 30) / 2 = 285.
 */
let stage: ReturnType<typeof useTestStage>;

beforeEach(() => {
  vi.useFakeTimers();
  stage = useTestStage();
  vi.spyOn(Resolution, 'registerAnimation').mockReturnValue();
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
  // The tooltip view is shared through Resolution, so a view set by one test would otherwise reach
  // the next one.
  Resolution.toolTip = null;
});

/**
 * Serves for anchors and for areas. In an area, the last two numbers are the right and the lower
 * limit, not a size.
 */
const rect = (x: number, y: number, width = 0, height = 0) => ({ x, y, width, height });

/** Popout whose height depends on its side, with a distance to the edges. */
class Balloon extends InteractiveContainer {
  readonly told: string[] = [];
  padding: PixelPadding | undefined;

  setPopoutDirection({ direction, position }: PopoutPlace): void {
    this.told.push(`${direction} ${position}`);
    // The height differs between the sides, so a layout that measures before it has chosen the
    // final side gives a wrong y.
    this.setSize(120, direction === 'top' ? 40 : 30);
  }

  getOutsidePadding(): PixelPadding | undefined {
    return this.padding;
  }
}
// PopoutLayouter asks for the two methods above through Interfaces.cast with this name.
Interfaces.mark(Balloon, 'IPopoutComponent');

describe('position', () => {
  const popout = { width: 120, height: 30 };

  // Each row has the direction, the anchor and the expected "side x y position pointer". In the
  // second row, only 600 - 590 = 10 pixels are left below the anchor but 580 above, so the popout
  // of height 30 flips to the top: 580 - 30 = 550. With the anchor at x 760, the centred x of 720
  // is limited to 800 - 120 = 680, and the pointer moves to 760 - 680 + 20 = 100 to stay on the
  // middle of the anchor.
  test.each([
    ['bottom|left', rect(100, 50, 40, 20), 'bottom 100 70 -1'],
    ['bottom|left', rect(100, 580, 40, 10), 'top 100 550 -1'],
    ['top', rect(100, 10, 40, 20), 'bottom 60 30 -1'],
    ['left', rect(50, 100, 40, 20), 'right 90 95 -1'],
    ['right|top', rect(700, 100, 40, 20), 'left 580 100 -1'],
    ['right|bottom', rect(100, 100, 40, 20), 'right 140 90 -1'],
    ['top|pointMiddle', rect(100, 300, 40, 20), 'top 60 270 60 middle'],
    ['top|pointMiddle', rect(760, 300, 40, 20), 'top 680 270 100 middle'],
    ['top|left|pointSide', rect(100, 300, 40, 20), 'top 100 270 0 left'],
    ['top|pointSide|right|pointMiddle', rect(200, 300, 40, 20), 'top 120 270 100 middle'],
    ['right|pointMiddle', rect(100, 300, 40, 21), 'right 140 296 15 middle'],
    ['center', rect(100, 300, 40, 20), 'center 60 295 -1'],
    ['resolution|pointMiddle', rect(0, 0), 'resolution 340 285 -1'],
  ])('%s of %o', (direction, anchor, expected) => {
    const place = PopoutLayouter.layout(popout, direction, anchor);
    // Without a pointer the field is missing. The empty default leaves a trailing space in the
    // text below, which trim() removes.
    const { x, y, position, pointer = '' } = place;
    expect(`${place.direction} ${x} ${y} ${position} ${pointer}`.trim()).toBe(expected);
  });

  // In the second case, x would be 20 + 2 - 60 = -38 and the right limit gives 60 - 120 - 7 = -67.
  // The left limit is applied last and wins, which gives 7. In the same way, y ends at the top
  // padding of 5.
  test('an empty area only limits the top, and a popout that is too large is aligned with the top left limits', () => {
    const { x, y } = PopoutLayouter.layout(popout, 'bottom|left', rect(-500, 700, 10, 10), null);
    expect([x, y]).toEqual([-500, 710]);
    const balloon = new Balloon();
    balloon.padding = new PixelPadding('5', '7', '7', '5');
    const small = PopoutLayouter.layout(balloon, 'bottom', rect(20, 10, 4, 4), rect(0, 0, 60, 20));
    expect([small.x, small.y]).toEqual([7, 5]);
  });

  // The balloon is 30 high at the bottom, which doesn't fit into the 10 pixels there. It is told
  // "top", grows to 40 and is placed at 580 - 40 = 540. The old height would give 550. The third
  // call passes the pointer position, which is only known after x: 100 - 60 + 20 = 60.
  test('a popout is told its side, and measured again after the side has changed', () => {
    const balloon = new Balloon();
    const { y } = PopoutLayouter.layout(balloon, 'bottom|pointMiddle', rect(100, 580, 40, 10));
    expect([y, balloon.told]).toEqual([540, ['bottom -1', 'top -1', 'top 60']]);
  });

  // "up" isn't a main direction at all. In "top|top" the second part is the fault, because a
  // popout above its anchor can only be aligned with left, right or the middle.
  test('unknown directions throw an error', () => {
    expect(() => PopoutLayouter.layout(popout, 'up', rect(0, 0))).toThrow('main direction');
    expect(() => PopoutLayouter.layout(popout, 'top|top', rect(0, 0))).toThrow('secondary direction');
  });

  // Positions are added up and pivots subtracted along the parents: x is 5 + 100 - 10 + 1000 =
  // 1095. If `outer` is the stop, its own position isn't included, which leaves 95. The padding of
  // 2 on the left then gives 93, and the width becomes 30 + 2 + 3 = 35.
  test('the area of an anchor is relative to the stage or to a parent container', () => {
    const [outer, inner, anchor] = [1, 2, 3].map(() => new InteractiveContainer()) as [
      InteractiveContainer,
      InteractiveContainer,
      InteractiveContainer,
    ];
    stage.addElement(outer);
    outer.addChild(inner);
    inner.addChild(anchor);
    outer.setPosition(1000, 1000);
    inner.setPosition(100, 100);
    inner.pivot.set(10, 0);
    anchor.setPosition(5, 6);
    anchor.setSize(30, 20);
    const padding = new PixelPadding('1', '2', '3', '4');
    expect(PopoutLayouter.generateAreaInResolution(anchor)).toEqual(rect(1095, 1106, 30, 20));
    expect(PopoutLayouter.generateAreaInResolution(anchor, padding, outer)).toEqual(rect(93, 105, 35, 25));
  });
});

describe('controllers', () => {
  const anchor = rect(100, 300, 40, 20);
  const instant = (more: object = {}) => new PopoutStyle({ show: 'instantly', hide: 'instantly', ...more });

  // Records the events in the order in which they fire. "show" and "hide" are requests to the
  // owner, while "opened" and "closed" report what has happened.
  function watched(controller: PopoutController, name = '') {
    const log: string[] = [];
    for (const type of ['show', 'hide', 'opened', 'closed']) {
      controller.addEvent(type, () => log.push(name + type));
    }
    return log;
  }

  function popoutOf(width = 120, height = 30) {
    const popout = new InteractiveContainer();
    popout.setSize(width, height);
    stage.addElement(popout);
    return popout;
  }

  // The right edges are aligned, so x is 100 + 40 - 120 = 20. With a width of 140 it would be 0,
  // but the area starts at 15. After closing, a new size no longer moves the popout: x stays 15
  // instead of becoming 130.
  test('a popout keeps its side and its limits when its size changes', () => {
    const popout = popoutOf();
    const controller = new PopoutController(popout, instant(), anchor);
    controller.setArea(rect(15, 0, 200, 600));
    const log = watched(controller);
    controller.show('top|right');
    expect([popout.x, popout.y, log]).toEqual([20, 270, ['opened']]);
    popout.setSize(140, 50);
    expect([popout.x, popout.y]).toEqual([15, 250]);
    controller.hide();
    expect([popout.visible, popout.parent, log]).toEqual([false, null, ['opened', 'closed']]);
    popout.setSize(10, 10);
    expect([popout.x, controller.opened]).toEqual([15, false]);
  });

  test('an open popout follows a new anchor, or the pointer if it has no anchor', () => {
    const popout = popoutOf();
    const controller = new PopoutController(popout, instant());
    stage.mouse = { x: 50, y: 60 };
    controller.show();
    controller.setAround(anchor);
    controller.draw();
    expect([popout.x, popout.y]).toEqual([100, 320]);
    controller.show();
    controller.setAround(null);
    controller.draw();
    // The pointer counts as an anchor with a height of 16, so the popout is placed at 60 + 16 =
    // 76.
    expect([popout.x, popout.y]).toEqual([50, 76]);
  });

  // start() returns true if it waits for a delay, and false if the owner has to show the popout
  // itself. The controller only sends "show" and "hide" here. No "closed" follows, because this
  // owner doesn't react to "hide".
  test('after a delay, the owner is asked to show or hide the popout, and hiding cancels the delay', () => {
    const popout = popoutOf();
    const controller = new PopoutController(popout, instant({ delay: 400, autoHide: 1000 }), anchor);
    const log = watched(controller);
    expect(controller.start()).toBe(true);
    controller.hide();
    vi.advanceTimersByTime(1000);
    expect([log, controller.active]).toEqual([[], false]);
    controller.start();
    vi.advanceTimersByTime(399);
    expect(log).toEqual([]);
    vi.advanceTimersByTime(1);
    expect(log).toEqual(['show']);
    controller.show();
    vi.advanceTimersByTime(1000);
    expect(log).toEqual(['show', 'opened', 'hide']);
    expect(new PopoutController(popout, instant(), anchor).start()).toBe(false);
  });

  test('hiding and showing continue from the state of the interrupted animation', () => {
    const popout = popoutOf();
    const controller = new PopoutController(popout, new PopoutStyle(), anchor);
    const log = watched(controller);
    const to = vi.spyOn(gsap, 'to');
    const tweens = () =>
      to.mock.calls.map(([, { alpha, duration }]) => `${alpha as number} ${Number(duration)}`);
    controller.show();
    // Stands for an animation that was interrupted halfway. The timers don't advance in this test,
    // so alpha is set by hand.
    popout.alpha = 0.5;
    controller.hide();
    expect([controller.opening, controller.closing]).toEqual([false, true]);
    controller.show();
    expect([popout.alpha, popout.parent, controller.opening]).toEqual([0.5, stage, true]);
    // Each entry is the target alpha and the duration. Showing again starts at 0.5, so only half
    // of the full time is needed: 0.17 * 0.5 = 0.085.
    expect(tweens()).toEqual(['1 0.17', '0 0.06', '1 0.085']);
    expect(log).toEqual([]);
    // The second call must have no effect, and show() must still be possible afterwards.
    controller.destructor();
    controller.destructor();
    expect(gsap.getTweensOf(popout)).toEqual([]);
    controller.show();
    expect(popout.parent).toBe(stage);
  });

  test('a popout belongs to the last controller that shows it', () => {
    const popout = popoutOf();
    const first = new PopoutController(popout, instant(), anchor);
    const second = new PopoutController(popout, instant(), rect(300, 300, 40, 20));
    const log = watched(first);
    first.show();
    second.show();
    expect([log, first.opened, second.opened, popout.parent]).toEqual([
      ['opened', 'closed'],
      false,
      true,
      stage,
    ]);
    // The first controller has lost the popout, so its hide() must not close it. The new size is
    // laid out for the anchor of the second one, at x 300 and not 100.
    first.hide();
    popout.setSize(50, 50);
    expect(popout.x).toBe(300);
    popout.callEvent('close');
    expect([second.opened, popout.parent]).toEqual([false, stage]);
  });

  test('an open popout keeps its target, and nothing happens without a target', () => {
    const errors: string[] = [];
    vi.spyOn(QVLog, 'error').mockImplementation(text => void errors.push(String(text)));
    const popout = popoutOf();
    const controller = new PopoutController(null, instant(), anchor);
    controller.show();
    controller.target = popout;
    // An error during the layout must not leave the controller active, or the next show() would
    // start from a wrong state.
    expect(() => controller.show('up')).toThrow('main direction');
    expect(controller.active).toBe(false);
    controller.show();
    controller.target = null;
    expect(controller.target).toBe(popout);
    expect(errors).toEqual([
      'Why are there no targets in the popout controller? [show]',
      'Your cant switch target while popout opened!',
    ]);
  });
});

describe('tooltips', () => {
  class Hint extends InteractiveContainer {
    items: readonly ToolTipItem[] = [];

    prepare(items: readonly ToolTipItem[]): void {
      // Keeps the rows only if the view is already on the stage, so the tests below notice if the
      // controller fills it too early.
      if (this.isOnStage()) this.items = items;
      this.setSize(100, 40);
    }
  }
  const items = (text: string): ToolTipItem[] => [{ type: 'text', dataLabel: text }];

  test('appear at the pointer after their delay, and move from one owner to the next', () => {
    const hint = new Hint();
    stage.mouse = { x: 50, y: 60 };
    const first = new ToolTipController(
      hint,
      stage,
      items('a'),
      new PopoutStyle({ delay: 400, hide: 'instantly' }),
    );
    expect([hint.parent, first.opened]).toEqual([null, false]);
    vi.advanceTimersByTime(400);
    expect([hint.parent, hint.items, first.opened]).toEqual([stage, items('a'), true]);
    expect([hint.x, hint.y]).toEqual([50, 76]);
    // items() creates a new array with each call, so this compares the content and not the
    // reference.
    expect([first.hasSameContent(items('a')), first.hasSameContent(items('b'))]).toEqual([true, false]);

    // This one has no delay and takes over the view in its constructor. The first controller is
    // closed by that and removes the view from the stage, so the second has to add it again.
    const second = new ToolTipController(hint, stage, items('b'), new PopoutStyle({ hide: 'instantly' }));
    expect([hint.parent, hint.items, first.opened, second.opened]).toEqual([
      stage,
      items('b'),
      undefined,
      true,
    ]);
    // The first controller has already dropped its popout, so a late close() must not hide the
    // rows of the second.
    first.close();
    expect(hint.parent).toBe(stage);
    second.close();
    expect([hint.parent, second.opened]).toEqual([null, undefined]);
  });

  test('close immediately or not at all, and stay hidden without rows', () => {
    const hint = new Hint();
    const shown = new ToolTipController(hint, stage, items('a'), PopoutStyle.ZERO, rect(0, 0, 10, 10));
    expect(hint.parent).toBe(stage);
    shown.close(true);
    expect([hint.parent, shown.opened]).toEqual([null, undefined]);
    // Uses the default style, which has a delay. close() cancels it before the view is shown, and
    // advancing the timers below proves that nothing is left waiting.
    const waiting = new ToolTipController(hint, stage, items('a'));
    waiting.close();
    const inert = new ToolTipController(hint, stage, []);
    vi.advanceTimersByTime(1000);
    inert.close();
    expect(hint.parent).toBe(null);
  });

  test('are hidden by any press, and appear again only if the owner shows them', () => {
    const hint = new Hint();
    Resolution.toolTip = hint;
    const hover = new HoverHint({ applyDataRoots: vi.fn() } as unknown as IDataRoot);
    // Presses the stage after the given time, then waits another second so that a delay that
    // wasn't cancelled would bring the tooltip back.
    const shownAfter = (wait: number) => {
      hover.show(items('a'));
      vi.advanceTimersByTime(wait);
      stage.callEvent(MouseCall.DOWN);
      vi.advanceTimersByTime(1000);
      return [hint.parent, hover.shown];
    };
    expect([shownAfter(1000), shownAfter(100)]).toEqual([
      [null, false],
      [null, false],
    ]);
  });
});
