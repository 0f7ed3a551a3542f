// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest';
import { AppInfo } from '../../core/environment/AppInfo';
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import { LoadingArrayCollection } from '../../core/lists/LoadingArrayCollection';
import { Screening } from '../../core/xml/Screening';
import { Resolution } from '../../display/stage/Resolution';
import { ObjectBuilder } from '../../framework/builder/ObjectBuilder';
import { AutosizeList } from './AutosizeList';
import { List } from './List';
import { ListCell } from './ListCell';
import { MultiFieldCell } from './MultiFieldCell';
import { numbered, provider, useScene } from './testLists';

/**
 * Rows are 18 high with a separator of 2, so most tests below count in steps of 20. The styles
 * "percent" and "padded" give unusable sizes on purpose, and "bare" hides the cells that have no
 * item.
 */
const scene = useScene(`
  <control class="List" cellHeight="18" separatorHeight="2"/>
  <control class="List" style="percent" cellHeight="10%h"/>
  <control class="List" style="padded" cellHeight="18" separatorHeight="2"><padding top="400" bottom="400"/></control>
  <control class="List" style="auto" cellHeight="18" separatorHeight="2"><padding top="4" bottom="4"/></control>
  <control class="List" style="bare" cellHeight="18" separatorHeight="2" hideEmpty="true"/>
  <control class="ListCell" useEvenOdd="true"/>
  <control class="AutosizeList" cellRenderer="Tall" separatorHeight="2" autosizeCells="true"/>
  <control class="MultiFieldCell" style="fixed" fieldsSize="100|0|0"><padding gap="10"/></control>
  <control class="MultiFieldCell"><padding gap="10"/></control>`);

/**
 * Defaults come first, so each test can override them. A width of 300 and a height of 200 are the
 * base of the numbers expected below.
 */
const put = (settings: Partial<List<ListCell>> = {}) =>
  scene.put(new List<ListCell>(), {
    width: 300,
    height: 200,
    cellSkin: 'cell',
    separatorSkin: 'line',
    selectable: true,
    dataProvider: provider(1000),
    ...settings,
  });

const click = (list: List, row: number) => list.getCellByDataIndex(row)!.callEvent('mouseClick');
const range = (from: number, count: number) => Array.from({ length: count }, (_, i) => from + i);

test('a list has only the cells of its view, and requests their rows after scrolling', () => {
  const rows = new LoadingArrayCollection(numbered(1000));
  const refresh = vi.fn();
  rows.addEvent('refresh', (_type, _rows, data) => refresh(data));
  const list = put({ dataProvider: rows });
  // 1000 rows of 18 with 999 gaps of 2 make 19,998. The view of 200 gets 12 cells, not 1000.
  expect([list.size, list.scroller!.content!.height]).toEqual([12, 19_998]);
  // Scrolling by 400 passes 20 rows of 20, so the window begins at row 20. The request that
  // follows has to name rows 20 to 32, with the end excluded.
  list.scroller!.vPosition = -400;
  expect(list.cells.map(cell => cell.rowIndex)).toEqual(range(20, 12));
  scene.wait(499);
  expect(refresh).not.toHaveBeenCalled();
  scene.wait(2000);
  expect(refresh.mock.calls).toEqual([[{ from: 20, to: 32 }]]);
});

test('a list without items creates all cells, hides them if the style says so, and requests their items', () => {
  const rows = new LoadingArrayCollection();
  const refresh = vi.fn();
  rows.addEvent('refresh', (_type, _rows, data) => refresh(data));
  const list = put({ style: 'bare', dataProvider: null });
  // A copy of the array, so that the check after the rows arrive proves that the same cell objects
  // were filled.
  const cells = [...list.cells];
  const hidden = () => cells.map(cell => !cell.visible);
  expect(hidden()).toEqual(range(0, 12).map(() => true));
  list.dataProvider = rows;
  expect(hidden()).toEqual(range(0, 12).map(() => true));
  scene.wait(550);
  expect(refresh.mock.calls).toEqual([[{ from: 0, to: 12 }]]);
  // Three rows fill three of the 12 cells at 0, 20 and 40. The other cells still exist but stay
  // hidden.
  rows.source = numbered(3);
  expect(list.cells).toEqual(cells);
  expect(cells.filter(cell => cell.visible).map(cell => [cell.data.label, cell.y])).toEqual(
    [0, 1, 2].map(row => [`row ${row}`, row * 20]),
  );
});

test.each([1, 3])(
  'at any scroll position, %i cells in a row show their items and no new cell is created',
  cellsInRow => {
    const list = put({ cellsInRow });
    const cells = new Set(list.cells);
    // The positions mix small steps, far jumps, moves back and a step within one row: 2790 and
    // 2780 both begin at row 139.
    for (const y of [20, 65, 40, 3000, 2790, 2780, 0, 239, 6000]) {
      list.scroller!.vPosition = -y;
      // For example, 65 begins at row 3. With 3 cells in a row the first index is then 9, and its
      // cell lies at 60.
      const indices = range(Math.floor(y / 20) * cellsInRow, 12 * cellsInRow);
      expect(list.cells.map(cell => [cell.data.label, cell.y])).toEqual(
        indices.map(index => [`row ${index}`, Math.floor(index / cellsInRow) * 20]),
      );
    }
    // Compared as sets because only the identity of the cells matters here, not their order.
    expect(new Set(list.cells)).toEqual(cells);
  },
);

test('a drag scrolls without selecting, and a tap selects, even if its listener destroys the list', () => {
  const list = put();
  const scroller = list.scroller!;
  scene.pointer(scroller, 'mouseDown', 150);
  // The result of -50 equals the second move, from 110 to 60. The first move, from 150 to 110,
  // starts the drag without adding to the distance.
  scene.pointer(scene.stage, 'mouseMove', 110);
  scene.pointer(scene.stage, 'mouseMove', 60);
  scene.wait(200);
  scene.pointer(scene.stage, 'mouseUp', 60);
  // The click that follows a drag must be ignored, hence the expected selected index of -1.
  click(list, 5);
  scene.wait(100);
  expect([scroller.vPosition, list.selectedIndex, list.isScrollingNow()]).toEqual([-50, -1, false]);

  list.addEvent('select', () => list.destructor());
  // The list is scrolled by 50, so a tap at 5 hits the content at 55. That is inside row 2, which
  // covers 40 to 58.
  const cell = list.cells.find(({ y }) => y <= 55 && 55 < y + 18)!;
  scene.pointer(scroller, 'mouseDown', 5);
  scene.pointer(scene.stage, 'mouseUp', 5);
  cell.callEvent('mouseClick');
  // Lets pending timers run after the listener has destroyed the list. The stage must not keep a
  // move listener of it.
  scene.wait(100);
  expect([list.selectedIndex, list.destroyed, scene.stage.hasEvents('mouseMove')]).toEqual([2, true, false]);
});

test('a tap selects the item that was pressed, even if the list is refreshed before the release', () => {
  const list = put();
  const cell = list.getCellByDataIndex(3)!;
  // Presses, optionally changes the rows, and releases on the same cell, then returns the label of
  // what is selected.
  const tap = (refresh?: () => unknown) => {
    cell.callEvent('mouseDown');
    refresh?.();
    cell.callEvent('mouseClick');
    return list.selectedItem?.label;
  };
  const rows = list.dataProvider!;
  // After the reversal the pressed cell shows "row 996", but the item under the press was "row 3".
  // The next tap has no change in between and selects what the cell shows.
  expect(tap(() => (rows.source = numbered(1000).toReversed()))).toBe('row 3');
  expect(tap()).toBe('row 996');
  list.selectedIndex = -1;
  // Pressing a cell without an item and releasing it after rows have arrived must select nothing.
  rows.source = [];
  expect(tap(() => (rows.source = numbered(1000)))).toBeUndefined();
});

test.each([
  ['percent', 0],
  ['padded', 200],
])('invalid sizes (%s) result in no cells', (style, height) => {
  // Ten percent of a height of 0 gives rows without height, and paddings of 400 and 400 leave less
  // than nothing of 200.
  expect(put({ style, height }).size).toBe(0);
});

test.each([
  [{}, 106],
  [{ maxHeight: 60 }, 60],
  [{ minHeight: 120 }, 120],
  [{ cellsInRow: 2 }, 66],
])('the automatic height with %o is %i', (settings, height) => {
  // Five rows need 5 * 18 + 4 * 2 = 98, plus paddings of 4 and 4 that is 106. Two cells in a row
  // make three rows, so 58 + 8 = 66. The limits replace the sum where it is outside of them.
  expect(put({ style: 'auto', isAutoSize: true, dataProvider: provider(5), ...settings }).height).toBe(
    height,
  );
});

test.each([
  [0, 5, 0],
  [0, 50, -1000],
  [-5000, 5, -100],
  [-40, 5, -40],
  [0, 999, -19_798],
])('from %i, item %i is shown at %i', (from, index, position) => {
  // Item 5 lies at 100. It is visible from 0 and from -40, so nothing moves, but from -5000 it is
  // above the view. Item 999 lies at 19,980, which is limited to the end of the range, 19,998 -
  // 200.
  const list = put();
  list.scroller!.vPosition = from;
  list.scrollToIndex(index);
  expect(list.scroller!.vPosition).toBe(position);
});

test('a second click deselects if this is allowed, and limits disable the items that would exceed them', () => {
  const single = put({ unselectable: true, action: 'open' });
  const heard: unknown[] = [];
  // Deselecting reports no cell, which shows up as undefined. The action is heard for all three
  // clicks, even the one that deselects.
  single.addEvent('select', (_type, _list, cell) => heard.push(cell?.rowIndex));
  single.addEvent('action', (_type, _list, { action }) => heard.push(action));
  for (const row of [1, 2, 2]) click(single, row);
  expect(heard).toEqual([1, 'open', 2, 'open', undefined, 'open']);
  expect(single.cells.some(cell => cell.selected)).toBe(false);

  const multi = put({ multiSelect: true, minSelected: 1, maxSelected: 2, selectedIndices: [0] });
  const after = (row: number) => (click(multi, row), multi.selectedIndices!.join());
  // Starting with item 0, the first click would leave nothing selected and is ignored. The third
  // would make three, and the fifth would again leave none, so they change nothing either.
  expect([0, 1, 2, 0, 1, 2].map(after)).toEqual(['0', '0,1', '0,1', '1', '1', '1,2']);
});

test('on desktop, the arrow keys move through the items and Enter selects', () => {
  // Has to be set before the list is put on the stage, because the hotkey listener is only added
  // during configuration and only on desktop.
  Object.assign(AppInfo, { mobile: false, desktop: true });
  const list = put({ dataProvider: provider(3) });
  Resolution.focus.add(list);
  const press = (action: string) => list.callEvent('hotkey', { action });
  for (const action of ['coreUp', 'coreDown', 'coreUp']) press(action);
  expect(list.cells.slice(0, 3).map(cell => cell.state)).toEqual(['up', 'over', 'up']);
  // Enter selects the item that the arrow keys have reached, here the middle one, so its state
  // changes from "over" to "selectedUp".
  press('coreMainAction');
  expect([list.selectedIndex, list.cells[1]!.state]).toEqual([1, 'selectedUp']);
});

test('a row changes the look of its cell only while the cell shows it, even after a layout', () => {
  const special = {
    label: 'a',
    skin: 'Gold',
    enabled: 'false',
    icon: 'crown',
    hint: 'Full',
    textFormat: 'red',
  };
  const list = put({ dataProvider: new ArrayCollection([special]) });
  const cell = list.cells[0]!;
  const look = () => {
    // Runs the pending drawing first. The skin is the first child of the cell's inner container
    // and the text field the last.
    scene.stage.pass();
    const [skin, ...rest] = cell.children[0]!.children;
    return [skin!.name, cell.enabled, cell.icon, cell.hint, Reflect.get(rest.at(-1)!, 'format')];
  };
  // Forces a layout, which must not put the general look of the list back over the look that the
  // row asks for.
  list.width = 320;
  expect(look()).toEqual(['cellGold', false, 'cell_crown', 'Full', 'cellText.red']);
  // The same cell now shows a plain row, so every special value has to be gone, including the
  // disabled state.
  list.dataProvider = provider(1);
  expect(look()).toEqual(['cellEven', true, '', '', 'cellText.up']);
});

test('braces in a parameter from outside are plain text', () => {
  const row = { labelFormat: 'by %0', labelParams: [Screening.convertRawString('{locale|X}')], other: 0 };
  const list = put({ dataField: 'label|missing|other', dataProvider: new ArrayCollection([row]) });
  scene.stage.pass();
  // The missing field adds neither text nor a space, while the value 0 is shown although it is
  // falsy.
  expect(list.cells[0]!.label).toBe('by {locale|X} 0');
});

test.each([
  ['fixed', 320, [0, 110, 225]],
  ['', 300, [0, 60, 280]],
])('the fields of a cell of style "%s" share its width', (style, width, places) => {
  const cell = scene.put(new MultiFieldCell(), {
    style,
    width,
    skin: 'cell',
    data: "{'left':'12345','right':'1234'}",
  });
  // In the fixed style the first field takes 100 and the gap 10, so the second begins at 110.
  expect(cell.children.slice(1).map(field => field.x)).toEqual(places);
});

/** Cell with the height that its row sets. */
class Tall extends MultiFieldCell {
  /**
   * Lets a test choose the measured height of each row through its data. A cell without data has
   * the height 0.
   */
  protected override get maxFieldHeight(): number {
    return this.data?.size ?? 0;
  }
}

function putTall(sizes: number[], settings: Partial<AutosizeList> = {}): AutosizeList {
  // The style names the renderer "Tall", which is a class of this test only. The lookups must be
  // replaced before the list is configured, since that is when it resolves the name.
  vi.spyOn(ObjectBuilder, 'hasClass').mockReturnValue(true);
  vi.spyOn(ObjectBuilder, 'getClass').mockReturnValue(Tall);
  const dataProvider = new ArrayCollection(sizes.map((size, id) => ({ size, id })));
  const look = { cellSkin: 'cell', separatorSkin: 'line' };
  return scene.put(new AutosizeList(), { width: 300, height: 200, dataProvider, ...look, ...settings });
}

/**
 * Pairs each item with its position in the view instead of in the content, so a test can tell
 * whether the player would see a jump.
 */
const places = (list: AutosizeList) =>
  list.cells.map(cell => [cell.data.id, cell.y + list.scroller!.vPosition]);

test('rows have their measured heights, and a filler or the scroll range makes up the difference', () => {
  const list = putTall([30, 50, 20]);
  // Each row begins after the heights above it and a gap of 2 for each: 30 + 2 = 32, and 32 + 50 +
  // 2 = 84. The total of 104 leaves 96 of the 200 for the filler.
  expect(list.cells.map(cell => cell.y)).toEqual([0, 32, 84]);
  expect(list.scroller!.content!.children.map(child => child.name)).not.toContain('sampleCell');
  expect(list.scroller!.content!.children.find(child => child.name === 'emptyCell')).toMatchObject({
    height: 96,
  });
  list.height = 60;
  list.scroller!.vPosition = -40;
  // The view now covers 40 to 100 of the content, so the first row, which ends at 30, has no cell.
  expect(list.cells.map(cell => cell.y)).toEqual([32, 84]);
  expect(putTall([30, 50, 20], { isAutoSize: true }).height).toBe(104);
});

test('the top row keeps its position when rows are added above it or all rows are replaced', () => {
  const list = putTall(range(20, 40), { idField: 'id' });
  // Item 11 begins at 297 and is 31 high, so it is the top row and partly cut off at 305.
  list.scroller!.vPosition = -305;
  const before = places(list);
  list.dataProvider!.addItemAt({ size: 77, id: 'new' }, 0);
  scene.stage.pass();
  expect(places(list)).toEqual(before);
  // These are new objects without the first three items and the added one. Only idField can tell
  // that item 11 is still the same row.
  list.dataProvider = new ArrayCollection(range(3, 37).map(id => ({ id, size: 20 + id })));
  expect(places(list)).toEqual(before);
});

test('a list that was reset is built again when it returns to the stage', () => {
  const list = put();
  list.removeFromParent();
  list.reset();
  scene.put(list, { dataProvider: provider(3) });
  // Again 12 cells for three rows, because the height of the view sets the number of cells and not
  // the number of items.
  expect([list.size, list.cells[2]!.data]).toEqual([12, { label: 'row 2' }]);
});
