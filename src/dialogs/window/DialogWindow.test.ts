// @vitest-environment happy-dom
import { beforeEach, expect, test } from 'vitest';
import { Button } from '../../controls/buttons/Button';
import { useScene } from '../../controls/lists/testLists';
import { XPath } from '../../core/xml/XPath';
import { ObjectBuilder } from '../../framework/builder/ObjectBuilder';
import { Background } from '../../framework/components/Background';
import { Content } from '../../framework/components/Content';
import { TreeLayout } from '../../framework/layout/TreeLayout';
import { Dialog } from './Dialog';

/**
 * The id selects the build and the layout in `CONFIG`.
 */
class Framed extends Dialog {
  override get id(): string {
    return 'Framed';
  }
}

const CONFIG = XPath.XMLStringToJSON(
  `<config>
    <build id="Framed" resizable="true" maximizable="true">
      <set new="Background" name="bg" /><set new="Button" name="button" />
    </build>
    <layout id="Framed"><data><size width="800" height="400" minWidth="300" maxWidth="1000" maxHeight="500" /></data></layout>
  </config>`,
  true,
)!;

const scene = useScene('');
let dialog: Dialog;

beforeEach(() => {
  ObjectBuilder.initComponents({ Background, Button }, null);
  ObjectBuilder.initConfigs('com', XPath.list(CONFIG, 'build'));
  TreeLayout.init('com', XPath.list(CONFIG, 'layout'));
  const layer = scene.put(new Content(), { width: 1280, height: 720 });
  dialog = layer.addChild(new Framed());
  // Even an instant opening waits two frames and then centres the dialog, so the frames must pass
  // before the test sets its own position.
  dialog.open({}, true);
  scene.wait(200);
  dialog.setPosition(100, 100);
});

const frame = () => [dialog.x, dialog.y, dialog.width, dialog.height];

/**
 * The press is at 0, 0, so the stage coordinates of the move are also the distance pulled.
 */
function pull(name: string, stageX: number, stageY: number): void {
  scene.pointer(dialog, 'mouseDown', 0, { stageX: 0, currentTarget: dialog.getElementByName(name) });
  scene.pointer(scene.stage, 'mouseMove', stageY, { stageX });
  scene.pointer(scene.stage, 'mouseUp');
}

// The window starts at 100, 100 with 800 x 400 on a stage of 1280 x 720. Moving stops at the
// edges, so x ends at 1280 - 800 = 480. Pulling the left border keeps the right edge at 900, and
// the minimum width of 300 then gives x = 600. Pulling a button moves nothing.
test.each([
  ['bg', 20, -30, [120, 70, 800, 400]],
  ['bg', 2000, -2000, [480, 0, 800, 400]],
  ['button', 20, 20, [100, 100, 800, 400]],
  ['leftBorder', 700, 50, [600, 100, 300, 400]],
  ['topRightBorder', 900, -50, [100, 50, 1000, 450]],
])('pulling %s by %i, %i', (name, dx, dy, expected) => {
  pull(name, dx, dy);
  // The second value checks that releasing the pointer also removes the move listener from the
  // stage.
  expect([frame(), scene.stage.hasEvents('mouseMove')]).toEqual([expected, false]);
});

test("a maximized window respects its limits, can't be moved, and returns to its old size", () => {
  dialog.maximize = true;
  pull('bg', 20, 20);
  // The maximum size of 1000 x 500 is centred on the stage: (1280 - 1000) / 2 = 140 and (720 -
  // 500) / 2 = 110.
  expect(frame()).toEqual([140, 110, 1000, 500]);
  // Forbidding the maximized state must also end it, without setting `maximize` back.
  dialog.maximizable = false;
  expect(frame()).toEqual([100, 100, 800, 400]);
});
