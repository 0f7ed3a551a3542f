// @vitest-environment happy-dom
import { expect, test } from 'vitest';
import { trace, useControls } from '../testControls';
import { VariableIcon } from './VariableIcon';

/**
 * The overlay of the style "hover" has a padding of 2 on every side, which the last test measures.
 */
const kit = useControls(`
  <control class="VariableIcon" style="hover">
    <overEffect><padding top="2" left="2" right="2" bottom="2"/></overEffect>
  </control>`);

// Without a state the frame is 0, "c" is at index 2 of the map, and null as data leaves the state
// alone.
test.each([
  [{}, 'i:0'],
  [{ data: 3 }, 'i:3'],
  [{ statesMap: 'a|b|c', state: 'c', data: null }, 'i:2'],
  [{ skin: 'missing', defaultSkin: 'plain' }, 'plain:0'],
])('an icon with %o shows %s', (properties, frame) => {
  expect(kit.show(new VariableIcon(), { skin: 'i', ...properties }).children.map(({ name }) => name)).toEqual(
    [frame],
  );
});

test('an auto-sized icon and its clickable area have the size of the skin', () => {
  const icon = new VariableIcon();
  const events = trace(icon, 'resize');
  kit.show(icon, { skin: 'i', isAutoSize: true, maxWidth: 5 });
  // The maximum width of 5 doesn't limit the icon: it reads back as 0, and the width is the 30 of
  // the skin.
  expect([icon.width, icon.maxWidth, events]).toEqual([30, 0, ['resize']]);
  expect(icon.hitArea).toMatchObject({ width: 30, height: 20 });
});

test('the overlay stays during a press, and disappears after the pointer has left and is released', () => {
  const icon = kit.show(new VariableIcon(), { skin: 'i', style: 'hover', width: 100, height: 40 });
  icon.callEvent('mouseOver');
  kit.wait(210);
  for (const type of ['mouseDown', 'mouseOut']) icon.callEvent(type);
  kit.wait(210);
  const { x, y, width, height, alpha } = icon.children[1]!;
  // The padding turns 100 by 40 into 96 by 36 at (2, 2).
  expect([x, y, width, height, alpha]).toEqual([2, 2, 96, 36, 1]);
  // The pointer has left the icon, so the release is raised on the stage.
  kit.stage.callEvent('mouseUp');
  kit.wait(160);
  expect([icon.children.length, kit.stage.hasEvents('mouseUp')]).toEqual([1, false]);
});
