// @vitest-environment happy-dom
import { expect, test } from 'vitest';
import { useControls } from '../testControls';
import { MinimizableTButton } from './MinimizableTButton';

const kit = useControls(`
  <control class="MinimizableTButton"><minimizedSize width="60"/></control>
  <control class="MinimizableTButton" style="both" visibleIcon="true"><minimizedSize width="60"/></control>`);
const BOX = { skin: 'b', icon: 'i', defaultIcon: 'd', label: 'Go', width: 200, height: 80 };

function look(button: MinimizableTButton) {
  const parts = button.children[0]!.children;
  // Recognises the text by its "format" property, so the result does not depend on the order of
  // the parts.
  const text = parts.find(part => 'format' in part)!;
  return [button.width, text.visible, parts.some(({ name }) => name.startsWith('i:'))];
}

test.each([
  [{}, 0, [200, true, false]],
  [{}, 0.25, [165, true, false]],
  [{}, 1, [60, false, true]],
  [{ style: 'both' }, 0, [200, true, true]],
])('%o minimized by %d has this width, text and icon', (properties, share, expected) => {
  const button = kit.show(new MinimizableTButton(), { ...BOX, ...properties });
  // Stops exactly at one half on the way, where setProgress leaves the look unchanged. The next
  // step must still redraw it for the side it reaches. A share of 0.25 gives 60 + 140 * 0.75 =
  // 165.
  for (const step of [1, 0.5, share]) button.setProgress(step);
  expect(look(button)).toEqual(expected);
});

test('a button that is minimized before it is shown has its minimized width', () => {
  const button = Object.assign(new MinimizableTButton(), BOX);
  // The style is not read yet, so the minimized width still counts as 0 and must be corrected to
  // 60 later.
  button.setProgress(1);
  expect(look(kit.show(button))).toEqual([60, false, true]);
});
