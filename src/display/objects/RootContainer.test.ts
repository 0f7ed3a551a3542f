// @vitest-environment happy-dom
import { Texture, TextureSource } from 'pixi.js';
import { expect, test, vi } from 'vitest';
import { HitArea } from './HitArea';
import { RootContainer } from './RootContainer';
import { RootGraphics } from './RootGraphics';
import { RootSprite } from './RootSprite';

/** Records the calls of the hooks and the events. */
function watched<
  T extends { addEvent(type: string, callback: (type: string, target: T, data: unknown) => void): void },
>(object: T): { object: T; log: unknown[] } {
  const log: unknown[] = [];
  for (const type of ['resize', 'position', 'enabler', 'destroying']) {
    // Events without data are logged as the bare type, others as a pair of type and data.
    object.addEvent(type, (type, _target, data) => log.push(data === null ? type : [type, data]));
  }
  return { object, log };
}

class Probe extends RootContainer {
  readonly sizes: [boolean, boolean][] = [];

  override drawSize(horizontal: boolean, vertical: boolean): void {
    this.sizes.push([horizontal, vertical]);
  }
}

test('a hook is called once, and only for real changes', () => {
  // Setting the initial size of 0 by 0 and repeating 5 by 6 call nothing. In the last call '7'
  // equals the stored 7 once converted and null becomes 0, so only the height changes.
  const probe = new Probe();
  probe.setSize(0, 0);
  probe.width = 5;
  probe.height = 6;
  probe.setSize(5, 6);
  probe.setSize(7, 8);
  probe.setSize('7' as unknown as number, null as unknown as number);
  expect(probe.sizes).toEqual([
    [true, false],
    [false, true],
    [true, true],
    [false, true],
  ]);
  expect([probe.width, probe.height]).toEqual([7, 0]);
});

test('only a change of the combined visibility is reported and drawn', () => {
  const { object, log } = watched(new RootContainer());
  // Two sources decide together: while "data" says false, switching `visible` off and on changes
  // nothing. Only removing that entry makes the object visible again, so two events are logged.
  object.visibility.process('data', false);
  object.visible = false;
  object.visible = true;
  expect([object.visible, object.isLayoutEnabled()]).toEqual([false, false]);
  object.visibility.disable('data');
  expect(log).toEqual([
    ['enabler', false],
    ['enabler', true],
  ]);
  // With this flag off, hiding the object raises no event and leaves it enabled for the layout.
  object.visibleEnabler = false;
  object.visible = false;
  expect(object.isLayoutEnabled()).toBe(true);
  expect(log).toHaveLength(2);
});

test('children get the constrain flag, and existing children move to the top without an event', () => {
  const parent = new RootContainer();
  const notices: string[] = [];
  const [a, b, c, d] = ['a', 'b', 'c', 'd'].map(name => {
    const child = new RootContainer();
    child.name = name;
    child.on('added', () => notices.push(`+${name}`)).on('removed', () => notices.push(`-${name}`));
    return child;
  }) as [RootContainer, RootContainer, RootContainer, RootContainer];
  parent.addChild(a, b, c);
  parent.constrain = false;
  // Reads `label` although the children were named through `name`, so the test also relies on the
  // two being linked.
  const order = () => parent.children.map(child => child.label).join('');
  notices.length = 0;
  // a and b already belong to the parent, so they move above c without a notice, with b below a.
  // Only the new child d reports an addition.
  expect(parent.addChild(a, b, d)).toBe(d);
  expect([order(), a.constrain, d.constrain]).toEqual(['cbad', false, false]);
  parent.setChildIndex(d, 0);
  expect([order(), notices]).toEqual(['dcba', ['+d']]);
  // Unlike setChildIndex, addChildAt takes an existing child out and inserts it again, which
  // raises both events.
  parent.addChildAt(d, 3);
  expect([order(), notices]).toEqual(['cbad', ['+d', '-d', '+d']]);
});

test('an object that is not clickable disables its hit area and its children', () => {
  const object = new RootContainer();
  const area = (object.hitArea = new HitArea(0, 0, 10, 10));
  // The left edge belongs to the area, the right edge at 10 does not.
  expect([area.contains(0, 9), area.contains(10, 0)]).toEqual([true, false]);
  object.clickable = false;
  expect([area.contains(0, 9), object.interactiveChildren, object.eventMode]).toEqual([
    false,
    false,
    'passive',
  ]);
});

test('a destroyed object raises one last event and none after that', () => {
  const { object, log } = watched(new RootContainer());
  object.destructor();
  // The second call must not raise "destroying" again, and the changes after it must stay silent.
  object.destructor();
  object.setPosition(4, 5);
  object.visible = false;
  expect([log, object.hasEvents('resize'), object.visible]).toEqual([['destroying'], false, false]);

  // Pixi drops the position and scale of a destroyed object, so setters that touched them without
  // a check would throw here.
  const drawing = new RootGraphics();
  drawing.destructor();
  drawing.setPosition(1, 2);
  drawing.setSize(3, 4);
  drawing.scaleX = 2;
  expect(drawing.destroyed).toBe(true);
});

test('a sprite keeps its displayed size when the texture changes', () => {
  const texture = (width: number, height: number) =>
    new Texture({ source: new TextureSource({ width, height }) });
  const { object, log } = watched(new RootSprite(texture(101, 60)));
  // Half of 101 is 50.5, reported as 51. The repeated assignment changes nothing, so a single
  // "resize" is logged.
  object.scaleX = 0.5;
  object.scaleX = 0.5;
  expect([object.width, object.height, log]).toEqual([51, 60, ['resize']]);
  // The new texture is only 10 by 10, yet the bounds and the reported scale stay as they were.
  object.texture = texture(10, 10);
  const { width, height } = object.getBounds();
  expect([width, height, object.scaleX]).toEqual([51, 60, 0.5]);
  // The scale still refers to the first texture: 202 / 101 is 2 and 30 / 60 is 0.5.
  object.setSize(202, 30);
  expect([object.scaleX, object.scaleY]).toEqual([2, 0.5]);
});

test('the renderer clears its data for the group of a destroyed object', () => {
  const object = new RootContainer();
  object.enableRenderGroup();
  const batch = { destroyInstructionSet: vi.fn() };
  // Taken before the destructor runs, because the test needs the same set afterwards for the
  // comparison.
  const { instructionSet } = object.renderGroup;
  // A stand-alone fake pipe replaces the renderer's, so the call can be observed without drawing.
  instructionSet.renderPipes = { batch };
  object.destructor();
  expect(batch.destroyInstructionSet).toHaveBeenCalledExactlyOnceWith(instructionSet);
});
