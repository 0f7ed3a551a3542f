// @vitest-environment happy-dom
import { expect, test } from 'vitest';
import { useControls } from '../testControls';
import type { Label } from './Label';
import { ServerTimer } from './ServerTimer';

const kit = useControls('<control class="ServerTimer"><padding gap="10"/></control>');

test('a clock centres its icon above its text, also after a change of size', () => {
  const clock = kit.show(new ServerTimer(), { skin: 'clock', format: 'own', width: 200, height: 100 });
  const [text, icon] = clock.children as [Label, Label];
  const places = () => [icon.x, icon.y, text.y, text.width];
  expect([text._label, places()]).toEqual(['12:00', [80, 15, 65, 200]]);
  clock.dataLabel = '13:45';
  clock.setSize(100, 70);
  // The new text and size are checked after a pass of the stage, which draws what the setters have
  // invalidated.
  kit.stage.pass();
  // The icon of 40, the gap of 10 and the text of 20 fill the height of 70 exactly, so the icon
  // starts at 0.
  expect([text._label, places()]).toEqual(['13:45', [30, 0, 50, 100]]);
});
