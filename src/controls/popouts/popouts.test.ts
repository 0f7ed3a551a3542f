// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest';
import { Resolution } from '../../display/stage/Resolution';
import { Content } from '../../framework/components/Content';
import { Button } from '../buttons/Button';
import { provider, useScene } from '../lists/testLists';
import { ComboBox } from './ComboBox';
import { ContextButton } from './ContextButton';
import { PopoutList } from './PopoutList';
import { ToolTip } from './ToolTip';

/**
 * The expected numbers below come from these settings. A list cell is 20 high, so five rows make
 * 100, and the side paddings of 10 turn a tooltip 250 wide into a column of 230.
 */
const scene = useScene(`
  <control class="PopoutList" cellHeight="20"/>
  <control class="PopoutList" style="menu" autoSize="true"><insidePadding left="4" right="4"/></control>
  <control class="ToolTip" heightButton="20"><padding left="10" right="10" gap="4"/></control>`);

/**
 * The given settings are spread last, so they replace the defaults of the same name.
 */
const putBox = (settings: Partial<ComboBox> = {}) =>
  scene.put(new ComboBox(), {
    skin: 'cell',
    width: 200,
    height: 30,
    dataProvider: provider(30),
    ...settings,
  });

/**
 * The list is looked up among the children of the stage because the popout is attached there and
 * not to the box. The showing has to be awaited first, since the preparation is asynchronous.
 */
async function open(box: ComboBox): Promise<PopoutList> {
  await box.showPopout();
  scene.wait(300);
  return scene.stage.children.find(child => child instanceof PopoutList)!;
}

const click = (list: PopoutList, row: number) => list.getCellByDataIndex(row)!.callEvent('mouseClick');

test('a combo box opens at its selected item, and raises events only if another one is selected', async () => {
  const box = putBox({ maxSize: 5, action: 'pick', selectedIndex: 20 });
  const heard: string[] = [];
  for (const type of ['opened', 'select', 'action', 'closed']) box.addEvent(type, () => heard.push(type));
  const list = await open(box);
  // The list starts at y 30, directly below the box of that height. With 30 rows and 5 visible,
  // row 20 can still be the first visible one.
  expect([list.y, list.width, list.height, list.startCell]).toEqual([30, 200, 100, 20]);
  click(list, 20);
  scene.wait(300);
  click(await open(box), 21);
  scene.wait(300);
  // The first "closed" belongs to the click on row 20, which was already selected, so no "select"
  // or "action" comes before it.
  expect(heard).toEqual(['opened', 'closed', 'opened', 'select', 'action', 'closed']);
  expect([box.label, box.selected, list.parent]).toEqual(['row 21', false, null]);
});

test('a combo box shows its default icon only if its own does not exist', () => {
  const iconOf = (icon: string) => putBox({ icon, defaultIcon: 'cellDefault' }).icon;
  expect([iconOf('missing'), iconOf('cellOwn')]).toEqual(['cellDefault', 'cellOwn']);
});

test('with a multiple selection, the list stays open and the label summarises the selection', async () => {
  const labels = { labelFormat: 'Only', labelFormatAll: 'All', labelFormatCustom: 'Some' };
  const box = putBox({ style: 'menu', dataProvider: provider(3), multiSelect: true, ...labels });
  const list = await open(box);
  // The width follows the content: the label "row 0" takes 50 and the inside paddings add 4 on
  // each side.
  expect(list.width).toBe(58);
  // The label is read directly after each click, when one, two and then all three rows are
  // selected.
  expect([1, 0, 2].map(row => (click(list, row), box.label))).toEqual(['Only row 1', 'Some', 'All']);
  expect(box.popoutState).toBe('OPENED');
});

// Each case names one way to close and the call that triggers it. All of them must leave the same
// state behind.
test.each<[string, (box: ComboBox) => unknown]>([
  ['a press outside', () => scene.pointer(scene.stage, 'mouseDown')],
  ['going back', () => Resolution.back.back()],
  ['a new size of the stage', () => scene.stage.callEvent('rResizeStop')],
  ['disabling', box => (box.enabled = false)],
  ['leaving the stage', box => box.removeFromParent()],
  ['destruction', box => box.destructor()],
])('%s closes the popout and removes all its listeners', async (_what, close) => {
  const box = putBox();
  const list = await open(box);
  close(box);
  scene.wait(300);
  // A listener left on the stage would outlive the popout, so none of these types may remain
  // there, and neither the focus nor the back stack may still hold an entry.
  const listened = ['mouseDown', 'mouseWheel', 'closeOverlay', 'rResizeStop'].filter(type =>
    scene.stage.hasEvents(type),
  );
  const focused = [box, list].filter(target => Resolution.focus.has(target));
  expect([list.parent, listened, focused, Resolution.back.size]).toEqual([null, [], [], 0]);
});

test('a preparation that ends after the close neither shows its popout nor closes a newer one', async () => {
  // Collects the resolve functions, so the test decides in which order the preparations end.
  const pending: ((popout: Content | null) => void)[] = [];
  class Slow extends ContextButton {
    preparePopoutToShow = () => new Promise<Content | null>(resolve => pending.push(resolve));
    preparePopoutToHide = vi.fn();
  }
  const button = scene.put(new Slow(), { skin: 'cell' });
  const [stale, fresh] = [new Content(), new Content()];
  const first = button.showPopout();
  button.hidePopout();
  const second = button.showPopout();
  // The second preparation ends before the first. The late result must then be dropped without
  // touching the popout that is open.
  pending[1]!(fresh);
  await second;
  pending[0]!(stale);
  await first;
  expect([button.popoutState, stale.parent, fresh.parent === scene.stage]).toEqual(['OPENED', null, true]);

  button.hidePopout(true);
  const third = button.showPopout();
  // A preparation that yields null opens nothing, so the button has to return to its idle state
  // and lose its selection.
  pending[2]!(null);
  await third;
  expect([button.popoutState, button.selected]).toEqual(['NONE', false]);
  // The one call comes from hiding the opened popout. Hiding during the first preparation adds
  // none, as nothing was shown yet.
  expect(button.preparePopoutToHide).toHaveBeenCalledOnce();
});

test('a tooltip stacks its rows, shrinks when one is hidden, and raises "close" after the last one', () => {
  const tip = scene.put(new ToolTip(), { skin: 'cell' });
  const text = (label: string) => ({ type: 'text', textStyle: 'text', label }) as const;
  tip.prepare([text('a'), { ...text('bb'), align: 'right' }, { type: 'empty', height: 10 }, text('cccc')]);
  const rows = tip.children[1]!.children;
  // Texts are 16 high and the gap is 4, so the second row is at 20. The empty row replaces the
  // gaps around it: it starts at 20 + 16 = 36, and the next row follows at 36 + 10 = 46. The
  // column is 40 wide, which puts the right-aligned "bb" of width 20 at x 20.
  expect(rows.map(({ x, y }) => `${x},${y}`)).toEqual(['0,0', '20,20', '0,36', '0,46']);
  expect([tip.width, tip.height]).toEqual([60, 62]);
  rows[3]!.visible = false;
  // Without "cccc" the widest row is 20, plus 20 of padding. The empty row still counts, so the
  // height is 36 + 10.
  expect([tip.width, tip.height]).toEqual([40, 46]);
  const close = vi.fn();
  tip.addEvent('close', close);
  for (const row of rows) row.visible = false;
  expect([close.mock.calls.length, tip.hasContent]).toEqual([1, false]);
});

test('the arrow keys move through the tooltip rows with actions, and stop at the end', () => {
  const tip = scene.put(new ToolTip(), { skin: 'cell', size: 250 });
  const button = (action: string) => ({ type: 'class', create: Button, action }) as const;
  tip.prepare([button('first'), { type: 'text', label: 'a' }, button('last')]);
  const action = vi.fn();
  tip.addEvent('action', (_type, _tip, data) => action(data.action));
  // The second press skips the text row, which has no action, and the third has nowhere to go, so
  // the main action belongs to "last".
  for (const key of ['coreDown', 'coreDown', 'coreDown', 'coreMainAction'])
    tip.callEvent('hotkey', { action: key });
  expect([action.mock.calls, tip.children[1]!.children[0]!.width]).toEqual([[['last']], 230]);
});
