// @vitest-environment happy-dom
import { expect, test } from 'vitest';
import { Content } from '../../framework/components/Content';
import { GCAnimatedResizableContent } from '../../framework/groups/GCAnimatedResizableContent';
import { Button } from '../buttons/Button';
import { tap, trace, useControls } from '../testControls';
import { AnimatedResizableContent } from './AnimatedResizableContent';
import { AutosizableContent } from './AutosizableContent';
import { BoundsRect } from './BoundsRect';
import { SimpleSprite } from './SimpleSprite';

const kit = useControls();
const box = (x: number, y: number, width: number, height: number) =>
  Object.assign(new SimpleSprite(), { x, y, width, height });

test('bounds raise "resize" on refresh, or immediately if they refresh automatically', () => {
  const [asked, prompt] = [new BoundsRect(), new BoundsRect(true)];
  const events = [trace(asked, 'resize'), trace(prompt, 'resize')];
  for (const bounds of [asked, prompt]) {
    bounds.refresh();
    bounds.setPosition(0, 0);
    bounds.width = 10;
  }
  // The refresh without a change and the move to the same position raise nothing. Only the width
  // of 10 counts: at once for `prompt`, and for `asked` not before its next refresh.
  expect(events).toEqual([[], ['resize']]);
  asked.refresh();
  expect(events[0]).toEqual(['resize']);
});

test('an auto-sized content fits its visible children within its limits', () => {
  const content = new AutosizableContent();
  const low = box(20, 0, 50, 30);
  for (const child of [box(0, 0, 100, 50), low, Object.assign(box(0, 0, 900, 900), { visible: false })]) {
    content.addElement(child);
  }
  content.bottomPadding = 10;
  low.y = 60;
  content.setSize(5, 5);
  // The given size of 5 by 5 has no effect. The widest visible child ends at 100, and `low` ends
  // at 60 + 30 = 90, to which the bottom padding adds 10. The hidden child of 900 by 900 doesn't
  // count.
  expect([content.width, content.height]).toEqual([100, 100]);
  // These limits contradict each other, and the maximum of 80 wins over the minimum of 200.
  Object.assign(content, { minHeight: 200, maxHeight: 80 });
  expect(content.height).toBe(80);
});

test('a panel closes at its speed, and then enables only the children that were enabled before', () => {
  const panel = kit.show(new AnimatedResizableContent(), {
    width: 100,
    openedHeight: 300,
    closedHeight: 100,
  });
  Object.assign(panel, { action: 'fold', animationSpeedPxPerS: 200 });
  const trigger = panel.addChild(Object.assign(new Button(), { skin: 'b', action: 'change' }));
  const disabled = panel.addChild(Object.assign(new Button(), { skin: 'b', enabled: false }));
  const events = trace(panel, 'action');
  tap(trigger);
  kit.wait(500);
  // The way from 300 to 100 takes one second at 200 pixels per second. After half of that time the
  // panel has covered 150 pixels, not 100, because the motion starts fast and slows down. The
  // trigger stays disabled meanwhile.
  expect([panel.height, trigger.enabled]).toEqual([150, false]);
  // Reverses the panel halfway, before it has closed.
  panel.switchState();
  kit.wait(1010);
  expect([panel.height, trigger.enabled, disabled.enabled]).toEqual([300, true, false]);
  expect(events).toEqual(['action:fold|false', 'action:fold|true']);
});

test('the group controller closes a panel down to its marked elements, by a trigger outside the panel', () => {
  // Without animation the height can be checked right after the tap.
  const panel = kit.show(new AnimatedResizableContent(), { width: 100, animationEnabled: false });
  const head = Object.assign(new Content(), { height: 40 });
  panel.addChild(head, box(0, 40, 100, 160));
  const trigger = kit.show(new Button(), { skin: 'b', action: 'more' });
  const controller = new GCAnimatedResizableContent();
  controller.setElement(panel, ['main']);
  controller.setElement(trigger, ['trigger']);
  controller.setElement(head, ['visibleWhenMinimized']);
  panel.innerBounds.setSize(100, 200);
  expect(panel.height).toBe(200);
  tap(trigger);
  // `head` is the only element marked to stay, and it ends at 40. The box from 40 to 200 is cut
  // off.
  expect([panel.height, trigger.visible]).toEqual([40, true]);
});

test('a sprite listens to the renderer only while it has listeners itself', () => {
  const sprite = box(0, 0, 10, 10);
  // The callback is the same both times, so only the context tells the two listeners apart.
  for (const owner of ['one', 'two']) sprite.addEvent('mouseClick', Boolean, owner);
  const left = ['one', 'two'].map(owner => {
    sprite.removeEvent('mouseClick', Boolean, owner);
    return sprite.listenerCount('pointertap');
  });
  // While one owner is left there is one native registration, and after the last there is none.
  expect(left).toEqual([1, 0]);
});
