// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest';
import { AppInfo } from '../../core/environment/AppInfo';
import { Interfaces } from '../../core/events/Interfaces';
import type { InteractiveContainer } from '../../display/objects/InteractiveContainer';
import { Content } from '../../framework/components/Content';
import { layoutOf } from '../../framework/layout/testLayout';
import type { IScroller } from '../contracts/scrollMarkers';
import { List } from '../lists/List';
import { provider, useScene } from '../lists/testLists';
import { CollapseScroller } from './CollapseScroller';
import { ScrollableContent } from './ScrollableContent';
import { ScrollBar } from './ScrollBar';
import { Scroller } from './Scroller';
import { ScrollerMobile } from './ScrollerMobile';
import { StickyContent } from './StickyContent';
import { StickyScrollerMobile } from './StickyScrollerMobile';

/**
 * Each entry configures one of the scroller classes by name. The ScrollerMobile entry applies only
 * to scrollers put with the style "pull". The bar width of 10 and the stepper size of 15 are what
 * the expected sizes in the scroll bar test are calculated from.
 */
const scene = useScene(`
  <control class="ScrollerMobile" style="pull" alwaysScrollable="true"/>
  <control class="CollapseScroller" alwaysScrollable="true"/>
  <control class="Scroller" scrollStepsNum="3"><VScrollbar width="10" stepperSize="15"/></control>`);

/**
 * Puts a 200 high scroller with its content into the scene. With the default content height of
 * 1000, the lowest offset is 200 - 1000 = -800, and many expected positions below follow from
 * that.
 */
function put<T extends IScroller>(
  scroller: T,
  height = 1000,
  style = '',
  ...children: InteractiveContainer[]
) {
  const content = Object.assign(new Content(), { width: 100, height });
  for (const child of children) content.addChild(child);
  let scrolling = false;
  // A stand-alone controller that only remembers whether scrolling is going on. The flag lives in
  // this call, so two scrollers in one test don't influence each other.
  const controller = {
    startScrolling: () => void (scrolling = true),
    stopScrolling: () => void (scrolling = false),
    isScrollingNow: () => scrolling,
    updateScrolling() {},
    interruptScrolling() {},
  };
  scene.put<IScroller>(scroller, { style, width: 100, height: 200, content, controller });
  // `idle` is a function because it has to read both states at the time of the check: the content
  // must accept clicks again, and the controller must have been told to stop.
  return { scroller, content, idle: () => content.clickable && !scrolling };
}

/** Moves the pointer to one position in each frame. */
function drag(scroller: IScroller, from: number, ...path: number[]): void {
  // The press goes to the scroller, but the moves go to the stage. The pointer is still down on
  // return, so a test that needs a release has to send it.
  scene.pointer(scroller, 'mouseDown', from);
  for (const y of path) {
    scene.wait(16);
    scene.pointer(scene.stage, 'mouseMove', y);
  }
}

/**
 * Drags 90 upwards and releases with the given event. The short wait at the end leaves the content
 * still in motion, which the callers rely on.
 */
function flick(scroller: IScroller, end = 'mouseUp'): void {
  drag(scroller, 190, 150, 140, 130, 120, 110, 100);
  scene.pointer(scene.stage, end, 100);
  scene.wait(50);
}

test.each(['mouseUp', 'mouseLeave'])(
  'after a flick that ends with %s, the content continues to scroll and then accepts taps again',
  end => {
    const { scroller, idle } = put(new ScrollerMobile());
    flick(scroller, end);
    expect(idle()).toBe(false);
    scene.wait(1000);
    // The pointer itself moved only 90, so a position below -300 proves that the content went on
    // after the release.
    expect(scroller.vPosition).toBeLessThan(-300);
    expect(idle()).toBe(true);
  },
);

test.each(['mouseDown', 'mouseWheel'])(
  '%s ends the scrolling if the content has become smaller meanwhile',
  type => {
    const { scroller, content, idle } = put(new ScrollerMobile());
    flick(scroller);
    // The content now fits into the 200 high view, so the only valid offset is 0, although the
    // flick had already moved it further up.
    content.height = 100;
    scene.pointer(scroller, type, 50, { delta: 1 });
    expect([idle(), scroller.vPosition]).toEqual([true, 0]);
  },
);

// The event with delta 0 arrives while the step of the first event is still running. The full
// distance of two steps must be reached nevertheless.
test('events without a distance at the end of a touchpad swipe neither stop the list nor block it', () => {
  vi.spyOn(AppInfo, 'platform').mockImplementation(name => name === 'desktop');
  const { scroller, idle } = put(new ScrollerMobile());
  scene.pointer(scroller, 'mouseWheel', 50, { delta: -2 });
  scene.wait(100);
  scene.pointer(scroller, 'mouseWheel', 50, { delta: 0 });
  scene.wait(150);
  expect([idle(), scroller.vPosition]).toEqual([true, -2 * ScrollerMobile.MIN_V_STEP]);
});

test('a wheel step moves the same distance on the screen in a small window', () => {
  vi.spyOn(AppInfo, 'platform').mockImplementation(name => name === 'desktop');
  vi.spyOn(scene.stage, 'scaleY', 'get').mockReturnValue(0.5);
  const { scroller } = put(new ScrollerMobile());
  scene.pointer(scroller, 'mouseWheel', 50, { delta: -2 });
  scene.wait(250);
  // At a scale of 0.5, four steps in stage units are as long on the screen as two steps at full
  // scale.
  expect(scroller.vPosition).toBe(-4 * ScrollerMobile.MIN_V_STEP);
});

test('a content that a layout has moved to its start scrolls from there, and stays there when it grows', () => {
  vi.spyOn(AppInfo, 'platform').mockImplementation(name => name === 'desktop');
  const { scroller, content } = put(new ScrollerMobile());
  scroller.vPosition = -800;
  // Moves the content directly and not through `vPosition`, as a layout does. The scroller must
  // notice this: if it still believed in -800, it would treat the growth as growth at the bottom
  // and start the wheel step from there.
  content.setPosition(0, 0);
  content.height = 1100;
  scene.pointer(scroller, 'mouseWheel', 50, { delta: -2 });
  scene.wait(250);
  expect(scroller.vPosition).toBe(-2 * ScrollerMobile.MIN_V_STEP);
});

// The view is 200 high. In the middle, -300 is kept. At the bottom, 200 - 1000 = -800 becomes 200
// - 1200 = -1000, so the end stays visible.
test.each([
  ['the middle', -300, -300],
  ['the bottom', -800, -1000],
])('the view stays at %s when a layout changes the height of the content', (_where, from, to) => {
  const area = scene.put(new ScrollableContent());
  const line = Object.assign(new Content(), { width: 100, height: 1000 });
  const inner =
    '<node target="area.innerSize" type="v" box="cs" align="ht"><node target="line" box="o"/></node>';
  const layout = layoutOf(`<layout><node target="area" align="a">${inner}</node></layout>`, { area, line });
  layout.setSize(100, 200);
  area.vPosition = from;
  line.height = 1200;
  // Compares the reported position and the real one of the content, because they could differ
  // after a layout.
  expect([area.vPosition, area.content.y]).toEqual([to, to]);
});

test('a scroller that is stored by its own tap ignores input until it is restored', () => {
  const { scroller } = put(new ScrollerMobile());
  drag(scroller, 50);
  // Pressing and releasing at the same point is a tap. Storing directly after it must leave no
  // listener on the scroller or on the stage.
  scene.pointer(scene.stage, 'mouseUp', 50);
  scroller.store();
  scene.wait(20);
  expect([scroller.hasEvents('mouseDown'), scene.stage.hasEvents('mouseUp')]).toEqual([false, false]);
  scroller.restore();
  expect(scroller.hasEvents('mouseDown')).toBe(true);
});

test('the view follows the bottom of a growing content, unless the content fits and was only pulled', () => {
  const long = put(new ScrollerMobile());
  long.scroller.vPosition = -800;
  long.content.height = 1100;
  expect(long.scroller.vPosition).toBe(-900);

  // This content is only 100 high, so its top and its bottom are both at offset 0. Following the
  // bottom after the growth would wrongly jump to -800.
  const { scroller, content } = put(new ScrollerMobile(), 100, 'pull');
  const pulled = vi.fn();
  scroller.addEvent('overscroll', (_type, _scroller, distance) => pulled(distance));
  drag(scroller, 10, 50, 80);
  content.height = 1000;
  // The move from 10 to 50 only begins the drag. The next one, from 50 to 80, reports the single
  // distance of 30.
  expect([pulled.mock.calls, scroller.vPosition]).toEqual([[[30]], 0]);
});

test('a locked ancestor of the pressed element prevents the drag', () => {
  const locker = Object.assign(new Content(), { IScrollLocker: true, locked: () => true });
  const knob = locker.addChild(new Content());
  const { scroller } = put(new ScrollerMobile(), 1000, '', locker);
  // The pressed element is the knob, which has no lock itself, so the scroller has to search its
  // ancestors. A drag would show as a "mouseMove" listener on the stage.
  scene.pointer(scroller, 'mouseDown', 150, { currentTarget: knob });
  expect(scene.stage.hasEvents('mouseMove')).toBe(false);
});

test('on desktop, a scroll button repeats its step while it is pressed, and the bar is hidden if the content fits', () => {
  const { scroller, content, idle } = put(new Scroller(), 800);
  const bar = scroller.children.find(child => child instanceof ScrollBar)!;
  // The order of the bar's children matters here: the third is the forward button, and the fourth
  // is the thumb.
  const [, , forward, thumb] = bar.children as InteractiveContainer[];
  // The track is 200 - 2 * 15 = 170 high. The view shows 200 of 800, so the thumb takes a quarter,
  // 42.5, rounded to 43. The bar takes 10 of the content's width of 100.
  expect([thumb!.height, content.width]).toEqual([43, 90]);
  scene.pointer(bar, 'mouseDown', 0, { currentTarget: forward });
  scene.wait(150);
  scene.pointer(forward!, 'mouseUp');
  scene.wait(300);
  expect([scroller.vPosition, idle()]).toEqual([-108, true]);
  scene.pointer(scroller, 'mouseWheel', 0, { delta: -100 });
  scene.wait(300);
  // The wheel distance is far too long, so the position stops at 200 - 800 = -600.
  expect([scroller.vPosition, idle()]).toEqual([-600, true]);
  content.height = 150;
  expect([bar.visible, content.width, content.y]).toEqual([false, 100, 0]);
});

test('sticky elements are taken out of the content and put back', () => {
  const element = new StickyContent();
  const { scroller, content } = put(new StickyScrollerMobile(), 1000, '', element);
  scroller.sticky = true;
  expect(element.parent).toBe(scroller);
  scroller.sticky = false;
  expect(element.parent).toBe(content);
});

class Header extends Content {
  minHeight = 20;
  maxHeight = 80;

  set progressHeight(value: number) {
    // Only the lower limit is applied here, so the height of 80 expected at the end of the wheel
    // test depends on the scroller respecting `maxHeight`.
    this.height = Math.max(value, this.minHeight);
  }

  springBack(): void {}
}
Interfaces.mark(Header, 'ICollapsableScrolling');

test('a drag collapses the header before it scrolls the list, and a layout changes neither', () => {
  const header = new Header();
  const list = Object.assign(new List(), {
    width: 100,
    height: 120,
    cellSkin: 'cell',
    dataProvider: provider(100),
  });
  const { scroller } = put(new CollapseScroller(), 200, '', header, list);
  const state = () => [header.height, list.scroller!.vPosition, list.isScrollingNow()];
  drag(scroller, 190, 150, 110);
  // The first move only begins the drag. The second covers 40, which shrinks the header from 80 to
  // 40 while the list stays at 0.
  expect(state()).toEqual([40, 0, true]);
  // These moves cover another 50. The header gives 20 until it reaches its minimum of 20, and the
  // remaining 30 scroll the list to -30.
  for (const y of [90, 60]) scene.pointer(scene.stage, 'mouseMove', y);
  scene.wait(200);
  scene.pointer(scene.stage, 'mouseUp', 60);
  scene.wait(20);
  // Setting the width causes a layout, which must keep the collapsed header and the list position.
  scroller.width = 120;
  expect(state()).toEqual([20, -30, false]);

  // The list handles the wheel first, then the scroller around it.
  vi.spyOn(AppInfo, 'platform').mockImplementation(name => name === 'desktop');
  // Returns the list position directly after the events, followed by the state once the movement
  // has ended. The first value shows that the wheel doesn't make the list jump.
  const turn = (...deltas: number[]) => {
    for (const delta of deltas)
      for (const each of [list.scroller!, scroller])
        scene.pointer(each as never, 'mouseWheel', 50, { delta });
    const atOnce = state()[1];
    scene.wait(250);
    return [atOnce, ...state()];
  };
  // The list moves 15 for each unit: -4 gives -60, and 2 gives 30. The header stays collapsed
  // until the last turn, which brings the list to its top and expands the header to 80.
  expect([turn(-3, -1), turn(2), turn(20)]).toEqual([
    [-30, 20, -90, false],
    [-90, 20, -60, false],
    [-60, 80, 0, false],
  ]);

  // Without a header or a list inside, a flick must still come to its end.
  const bare = put(new CollapseScroller());
  flick(bare.scroller);
  scene.wait(1000);
  expect(bare.idle()).toBe(true);
});

test('on desktop, the content follows a dragged thumb, which stops at the end of its track', () => {
  const { scroller, idle } = put(new Scroller(), 800);
  const bar = scroller.children.find(child => child instanceof ScrollBar)!;
  // Replaces the outer `drag` within this test. The position is set on `stage.mouse`, and the
  // event carries none.
  const drag = (y: number) => {
    scene.stage.mouse.y = y;
    scene.pointer(scene.stage, 'mouseMove');
    return scroller.vPosition;
  };
  scene.stage.mouse.y = 20;
  scene.pointer(bar, 'mouseDown', 0, { currentTarget: bar.children[3] });
  // The thumb can travel about 170 - 43 = 127, so moving it by 64 scrolls half of the 600. The
  // pointer at 900 is far beyond the track and gives the end position.
  expect([drag(84), drag(900), idle()]).toEqual([-300, -600, false]);
  scene.pointer(scene.stage, 'mouseUp');
  expect([drag(20), idle()]).toEqual([-600, true]);
});
