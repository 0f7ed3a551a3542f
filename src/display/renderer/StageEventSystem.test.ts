// @vitest-environment happy-dom
import { Container, EventBoundary, type Renderer } from 'pixi.js';
import { expect, test, vi } from 'vitest';
import { letTapPass } from '../input/letTapPass';
import { InteractiveContainer } from '../objects/InteractiveContainer';
import { StageEventSystem } from './StageEventSystem';

// A press must reach the boundary as one pointerdown and one pointerup. The last field tells
// whether the device raises touch events besides its pointer events.
test.each([
  ['a finger', 'touch', true],
  ['a pen that also raises touch events', 'pen', true],
  ['a pen on a computer', 'pen', false],
  ['a mouse', 'mouse', false],
])('one press of %s counts once', (_name, pointerType, touches) => {
  const surface = document.createElement('canvas');
  document.body.append(surface);
  const system = new StageEventSystem({ lastObjectRendered: new Container() } as unknown as Renderer);
  // Must be set before setTargetElement. That call registers the listeners, and _addEvents adds
  // those for touches only if supportsTouchEvents is true.
  Object.assign(system, { supportsTouchEvents: true, supportsPointerEvents: true });
  system.setTargetElement(surface);
  const heard: string[] = [];
  vi.spyOn(system.rootBoundary, 'mapEvent').mockImplementation(({ type }) => void heard.push(type));
  const raise = (type: string) => {
    const event = new Event(type, { bubbles: true, cancelable: true });
    const touch = { identifier: 0, clientX: 5, clientY: 5, target: surface };
    surface.dispatchEvent(
      Object.assign(event, type.startsWith('touch') ? { changedTouches: [touch] } : { pointerType }),
    );
  };
  // For a finger, the pointer events are dropped and the touch events arrive as pointerdown and
  // pointerup. For a pen, pointerdown sets _pen, so the touch events are dropped instead.
  raise('pointerdown');
  if (touches) raise('touchstart');
  raise('pointerup');
  if (touches) raise('touchend');
  expect(heard).toEqual(['pointerdown', 'pointerup']);
});

test('small wheel movements in one direction are added up', () => {
  const system = new StageEventSystem({ lastObjectRendered: new Container() } as unknown as Renderer);
  system.setTargetElement(document.createElement('canvas'));
  // Adding 0 turns -0 into 0. Math.trunc(-8 / 20) * 20 is -0, which toEqual distinguishes from 0.
  const turn = (deltaY: number) => system.normalizeWheelEvent(new WheelEvent('wheel', { deltaY })).deltaY + 0;
  // 8 + 8 + 8 = 24 gives 20 and keeps 4. The strong turn of 100 passes unchanged and clears the
  // sum. The first -8 clears the 16 collected before it, so -24 gives -20 and keeps -4. Two more
  // turns then reach -20 again.
  expect([8, 8, 8, 100, 8, 8, -8, -8, -8, -8, -8].map(turn)).toEqual([
    0, 0, 20, 100, 0, 0, 0, 0, -20, 0, -20,
  ]);
});

test('the cursor is a hand over clickable objects, even if something else is on top of them', () => {
  const surface = document.createElement('canvas');
  const [stage, button] = [new InteractiveContainer(), new InteractiveContainer()];
  // The stage listens for clicks too, so the last case shows that the root doesn't count.
  for (const listening of [stage, button]) listening.addEvent('mouseClick', () => {});
  const system = new StageEventSystem({ lastObjectRendered: stage } as unknown as Renderer);
  system.setTargetElement(surface);
  system.rootBoundary.rootTarget = stage;
  const over = (path: Container[], wish = '') => {
    Object.assign(system.rootBoundary, { trackingData: () => ({ overTargets: path }) });
    system.setCursor(wish);
    return surface.style.cursor;
  };
  const caption = new Container();
  expect([
    over([stage, button, caption]),
    over([stage, button, caption], 'text'),
    over([stage, caption]),
  ]).toEqual(['pointer', 'text', 'inherit']);
});

test('a tap on an object that has changed since the start of the press goes to its parent', () => {
  vi.useFakeTimers();
  const [panel, button] = [new InteractiveContainer(), new InteractiveContainer()];
  const caption = button.addChild(new Container());
  panel.addChild(button);
  vi.spyOn(EventBoundary.prototype, 'hitTest').mockReturnValue(caption);
  const { rootBoundary } = new StageEventSystem({ lastObjectRendered: panel } as unknown as Renderer);
  const hits: Container[] = [];
  // The hit test has to run inside mapEvent, because the override sets _isTap only for that time.
  vi.spyOn(EventBoundary.prototype, 'mapEvent').mockImplementation(
    () => void hits.push(rootBoundary.hitTest(5, 5)),
  );
  const raise = (type: string, afterMs = 0) => {
    vi.advanceTimersByTime(afterMs);
    rootBoundary.mapEvent({ type } as never);
    return hits.at(-1);
  };
  expect(raise('pointerdown')).toBe(caption);
  letTapPass(button);
  expect(raise('pointermove')).toBe(caption);
  // The release comes 400 ms after the change, but letsTapPass gets the start of the press, which
  // was before it. The next pointerdown sets a new start, so the button gets taps again.
  expect(raise('pointerup', 400)).toBe(panel);
  expect([raise('pointerdown'), raise('pointerup')]).toEqual([caption, caption]);
  vi.useRealTimers();
});
