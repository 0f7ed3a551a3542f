// @vitest-environment happy-dom
import { Container, Point } from 'pixi.js';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Resolution } from '../stage/Resolution';
import type { ClickData } from './ClickData';
import { InteractiveContainer } from './InteractiveContainer';

/**
 * Shared by say() and the stage mock: it is the global position of the sent events and what
 * getMouseX and getMouseY return, so one change moves the pointer for both.
 */
const pointer = new Point();
/**
 * Half the scale doubles window coordinates: 195 / 0.5 puts the pointer at 390 on the stage.
 */
const stage = Object.assign(new Container(), {
  scaleX: 0.5,
  scaleY: 0.5,
  getMouseX: () => pointer.x,
  getMouseY: () => pointer.y,
});
const layer = stage.addChild(new Container());
const canPropagate = vi.fn((_type: string) => true);

beforeEach(() => {
  vi.useFakeTimers();
  // countClick reads a stored time of 0 as no click, so the clock has to leave zero before the
  // first tap.
  vi.advanceTimersByTime(1000);
  vi.spyOn(Resolution, 'stage', 'get').mockReturnValue(stage as unknown as typeof Resolution.stage);
  vi.spyOn(Resolution, 'focus', 'get').mockReturnValue({
    canPropagate,
  } as unknown as typeof Resolution.focus);
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
  layer.removeChildren();
});

/** Sends a pointer event of the renderer to an object. */
function say(object: Container, type: string, more: object = {}): void {
  // Emits straight at the object, without the renderer's hit testing. The empty native event has
  // no timestamp and no touches, so times come from the faked clock and positions from `pointer`.
  object.emit(type, {
    type,
    nativeEvent: {},
    global: pointer,
    buttons: 0,
    target: object,
    manager: { hitTest: () => null },
    composedPath: () => [object],
    getLocalPosition: () => undefined,
    ...more,
  });
}

function listening(...types: string[]) {
  const object = new InteractiveContainer();
  const log: string[] = [];
  const listener = (type: string, _target: unknown, data: ClickData | null) => {
    log.push(type + (data?.doubleClick ? ' double' : '') + (data?.tripleClick ? ' triple' : ''));
  };
  for (const type of types) object.addEvent(type, listener);
  return { object, log, listener };
}

test('quick taps count as double click, triple click and double click again', () => {
  const { object, log } = listening('mouseClickDouble');
  // Taps 100 ms apart stay below the limit of 250 ms. The tap after the loop comes 400 ms after
  // the fourth one, so it starts a new series and raises no further double click.
  for (let i = 0; i < 4; i++) {
    say(object, 'pointertap');
    vi.advanceTimersByTime(100);
  }
  vi.advanceTimersByTime(300);
  say(object, 'pointertap');
  expect(log).toEqual(['mouseClickDouble double', 'mouseClickDouble triple', 'mouseClickDouble double']);
});

test('a long press depends on the pointer position at its end', () => {
  const { object, log } = listening('mouseClickClamp');
  // The pointer moves by `away` at 300 ms and returns by `back` at 499 ms, just before the delay
  // of 500 ms ends. With 80 and 0 it ends 80 away, beyond the limit of 75; with 80 and 10 it ends
  // 70 away and counts.
  const press = (away: number, back: number) => {
    pointer.set(10, 10);
    say(object, 'pointerdown');
    vi.advanceTimersByTime(300);
    pointer.x += away;
    vi.advanceTimersByTime(199);
    pointer.x -= back;
    vi.advanceTimersByTime(1);
    say(object, 'pointerup');
  };
  press(80, 0);
  expect(log).toEqual([]);
  press(80, 10);
  expect(log).toEqual(['mouseClickClamp']);
  say(object, 'pointerdown');
  // The focus blocks the release, but the handler stops the delay before it asks the focus, so no
  // second long press follows.
  canPropagate.mockReturnValueOnce(false);
  say(object, 'pointerup');
  vi.advanceTimersByTime(1000);
  expect(log).toHaveLength(1);
});

test('the other mouse buttons cause no press, click or long press', () => {
  const { object, log } = listening('mouseDown', 'mouseClick', 'mouseClickClamp');
  // Only button 0 gets through. Its long press precedes its click because 600 ms pass right after
  // pointerdown.
  for (const button of [2, 1, 0]) {
    for (const type of ['pointerdown', 'pointerup', 'pointertap']) {
      say(object, type, { button });
      vi.advanceTimersByTime(600);
    }
  }
  expect(log).toEqual(['mouseDown', 'mouseClickClamp', 'mouseClick']);
});

test('the container only listens to the renderer events that it needs', () => {
  const { object, listener } = listening('mouseDown', 'mouseClickClamp', 'mouseOver', 'mouseMove');
  const native = () => object.eventNames().filter(name => String(name).startsWith('pointer'));
  expect(native()).toEqual(['pointerdown', 'pointerup', 'pointerupoutside', 'pointerover', 'pointermove']);
  object.removeEvent('mouseOver', listener);
  expect(object.eventMode).toBe('dynamic');
  object.removeEvent('mouseMove', listener);
  expect(object.eventMode).toBe('static');
  // pointerdown stays, because the long press still needs it.
  object.removeEvent('mouseDown', listener);
  expect(native()).toEqual(['pointerdown', 'pointerup', 'pointerupoutside']);
  object.removeEvent('mouseClickClamp', listener);
  expect(native()).toEqual([]);
});

test('leaving to a child, moves without a position and events blocked by a focused object are ignored', () => {
  const { object, log } = listening('mouseOut', 'mouseMove', 'mouseWheel', 'mouseDown');
  const child = object.addChild(new Container());
  // The hit test finds a child of the object, so the pointer has not really left it.
  say(object, 'pointerout', { manager: { hitTest: () => child } });
  pointer.set(0, 0);
  say(object, 'pointermove');
  canPropagate.mockReturnValueOnce(false);
  say(object, 'pointerdown');
  expect(log).toEqual([]);
  say(object, 'pointerout');
  pointer.set(3, 0);
  say(object, 'pointermove');
  expect(log).toEqual(['mouseOut', 'mouseMove']);
});

// A step is 20 with the sign reversed: -100 gives 5, 30 gives round(-1.5) = -1 and 50 gives
// round(-2.5) = -2.
test.each([
  [-100, 5],
  [30, -1],
  [50, -2],
])('a wheel delta of %s is %s', (deltaY, delta) => {
  const object = new InteractiveContainer();
  const datas: ClickData[] = [];
  object.addEvent('mouseWheel', (_type, _target, data) => datas.push(data));
  pointer.set(195, 11);
  say(object, 'wheel', { deltaY });
  // Too small to count as a step.
  for (const deltaY of [0, 9, -9]) say(object, 'wheel', { deltaY });
  expect(datas).toMatchObject([{ delta, windowX: 195, stageX: 390, stageY: 22 }]);
});

test('all objects of a subtree are notified once when it is added to the stage or removed, parents first', () => {
  const log: string[] = [];
  const [root, a, b, leaf] = ['root', 'a', 'b', 'leaf'].map(name => {
    const object = new InteractiveContainer();
    for (const type of ['addedToStage', 'removedFromStage']) {
      object.addEvent(type, type => log.push(`${name} ${type}`));
    }
    return object;
  }) as [InteractiveContainer, InteractiveContainer, InteractiveContainer, InteractiveContainer];
  root.addElement(a);
  // addChild returns b, so its parent is the plain container around it. The notices must pass
  // through an object that does not listen to them.
  root.addElement(new Container().addChild(b).parent!);
  a.addElement(leaf);
  expect(log).toEqual([]);
  layer.addChild(root);
  // Siblings are visited from last to first, so b comes before a.
  expect(log.splice(0)).toEqual(['root', 'b', 'a', 'leaf'].map(name => `${name} addedToStage`));
  root.addElement(leaf);
  expect(log.splice(0)).toEqual(['leaf removedFromStage', 'leaf addedToStage']);
  layer.removeChild(root);
  expect(log.splice(0)).toHaveLength(4);
  // Removes root during its own notice. The objects below have not been told of the addition yet,
  // so they report neither addition nor removal.
  root.addEvent('addedToStage', () => layer.removeChild(root));
  layer.addChild(root);
  expect(log.splice(0)).toEqual(['root addedToStage', 'root removedFromStage']);
  root.removeEvents('addedToStage');
  layer.addChild(root);
  expect(log).toEqual(['leaf', 'b', 'a'].map(name => `${name} addedToStage`));
});

test('children are destroyed with their container', () => {
  const [parent, child] = [new InteractiveContainer(), new InteractiveContainer()];
  // A plain Pixi container fails the destructor's check for IDisplayObject, so it is only
  // detached.
  const foreign = new Container();
  parent.addChild(child, foreign);
  parent.destructor();
  parent.destructor();
  expect([child.destroyed, foreign.destroyed, parent.numElements]).toEqual([true, false, 0]);
});
