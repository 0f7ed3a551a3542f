// @vitest-environment happy-dom
import { expect, it } from 'vitest';
import { TButton } from '../../controls/buttons/TButton';
import { tap, trace, useControls } from '../../controls/testControls';
import { AppInfo } from '../../core/environment/AppInfo';
import { openSession } from '../../format/testSession';
import { QVTextField } from '../../text/field/QVTextField';
import { RandomBonusesListCell } from './RandomBonusesListCell';

const controls = useControls();

function show(mobile: boolean, data: RandomBonusesListCell['data']) {
  openSession({ STR_BONUS_RANDOM_BONUS_COLLECT: 'Collect' });
  // AppInfo is shared by the tests, so each call sets both flags, and does so before the cell
  // exists, because the cell reads them while it draws.
  Object.assign(AppInfo, { mobile, desktop: !mobile });
  const look = { theme: 'com', skin: 'cell', format: 'own', minWidth: 400, maxWidth: 400 };
  const cell = controls.show(new RandomBonusesListCell(), { ...look, data });
  const title = cell.children.find(child => child instanceof QVTextField)!;
  return { cell, title, button: cell.children.find(child => child instanceof TButton) };
}

it('in the mobile client, the cell has no button, is as high as its content, and is hidden without a bonus', () => {
  const { cell, title, button } = show(true, { name: 'Cards' });
  expect([button, title.x, title.y, title.maxWidth]).toEqual([undefined, 82, 24, 265]);
  expect([cell.width, cell.height, cell.getFastHeight()]).toEqual([400, 53, 53]);
  cell.data = null;
  // Visibility is set in drawStyles, so the change of data shows only after the stage has drawn
  // again.
  controls.stage.pass();
  expect(cell.visible).toBe(false);
});

it('in the desktop client, the cell has a button beside the name, which raises the action of the bonus', () => {
  const { cell, title, button } = show(false, { name: 'Cards', action: 'collect' });
  // The expected entry names the action of the bonus, not the 'open' that the button itself
  // carries.
  const events = trace(cell, 'action');
  tap(button!);
  // The button ends at 393 because the row is 400 wide and the inner right padding takes 7. The
  // name gives up exactly the width of the button.
  expect([button!.x + button!.width, title.maxWidth, events]).toEqual([
    393,
    265 - button!.width,
    ['action:collect'],
  ]);
});
