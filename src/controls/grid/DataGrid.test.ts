// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { AppInfo } from '../../core/environment/AppInfo';
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import { LoadingArrayCollection } from '../../core/lists/LoadingArrayCollection';
import { QVLog } from '../../core/log/QVLog';
import { AppSettings } from '../../core/settings/AppSettings';
import { XPath } from '../../core/xml/XPath';
import type { InteractiveContainer } from '../../display/objects/InteractiveContainer';
import { Resolution } from '../../display/stage/Resolution';
import type { ListCell } from '../lists/ListCell';
import { useScene } from '../lists/testLists';
import { DataGrid } from './DataGrid';
import { DataGridColumnResizer } from './DataGridColumnResizer';

const scene = useScene('<control class="DataGrid"/>');
const records = new Map<string, string>();

beforeEach(() => {
  records.clear();
  // Settings are written to a map that is emptied before each test, so stored widths and sortings
  // pass from one grid to the next within a test, but not between tests.
  vi.spyOn(AppSettings, 'setRecord').mockImplementation((key, value) => void records.set(key, String(value)));
  vi.spyOn(AppSettings, 'string').mockImplementation((key: string) => records.get(key) ?? '');
  for (const level of ['warn', 'error'] as const) vi.spyOn(QVLog, level).mockReturnValue();
});

afterEach(() => scene.stage.pass());

const COLUMNS = `<column dataFields="id" percentWidth="40" resizable="true" comparator="int"/>
  <column dataFields="nick" percentWidth="60" resizable="true"/>`;

const players = (length: number) => Array.from({ length }, (_, id) => ({ id: id + 1, nick: `p${id + 1}` }));

/** Creates a grid that is 500 wide. Its body is 100 high. */
function makeGrid(settings: Partial<DataGrid> = {}, columns = COLUMNS) {
  // The name and the store id become part of the keys of stored settings, as in
  // "players/t1/sorting". Grids made with the same two values therefore share their settings.
  const grid = Object.assign(new DataGrid(), { name: 'players', cellSkin: 'cell', headerSkin: 'cell' });
  grid.config = XPath.XMLStringToJSON(`<wrap><columns>${columns}</columns></wrap>`, true);
  grid.setStoreId('t1');
  grid.setSize(500, 118);
  scene.put(grid, { dataProvider: new ArrayCollection(players(200)), ...settings });
  scene.stage.pass();
  const heard: string[] = [];
  grid.addEvent('select', () => heard.push('select'));
  grid.addEvent('action', (_type, _grid, data) => heard.push(`action ${data.action}`));
  const cells = () => grid.scroller!.content!.children as ListCell[];
  const row = (index: number) => cells().filter(cell => cell.rowIndex === index);
  const touch = (type: string, index: number) => {
    const [cell] = row(index);
    // A pointer event reaches the cell first and then the grid, with the cell as current target,
    // as if it came up from the cell.
    for (const target of [cell!, grid] as InteractiveContainer[])
      scene.pointer(target, type, 0, { currentTarget: cell });
  };
  return {
    grid,
    heard,
    cells,
    row,
    touch,
    widths: () => grid.getVisibleHeaders().map(header => header.width),
  };
}

test('scrolling reuses the cells, and requests the visible rows of a loading list', () => {
  const rows = new LoadingArrayCollection(players(200));
  const asked = vi.spyOn(rows, 'requestUpdate').mockReturnValue();
  const { grid, cells, row } = makeGrid({ dataProvider: rows });
  const made = [...cells()];
  // Seven rows of two cells cover the body of 100, although only five rows fit. Rows start every
  // 20 pixels and the last one has no gap of 2 below it, so the content is 200 * 20 - 2 = 3998
  // high.
  expect([grid.size, grid.rowsNum, grid.scroller!.content!.height]).toEqual([14, 2, 3998]);
  // The steps are a single row, a long jump, a short way back and a return to the top.
  for (const first of [1, 150, 148, 0]) {
    grid.scroller!.vPosition = -20 * first;
    expect(asked).toHaveBeenLastCalledWith(first, first + 7, 1000);
    expect(grid.startCell).toBe(2 * first);
    // Checks the last row of the window. For `first` = 150 it is row 156, at y = 3120 and with id
    // 157. The columns meet at 200, and each cell gives up one pixel there for the gap.
    const last = row(first + 6).map(cell => [cell.x, cell.y, cell.width, cell.data.id, cell.dataFields]);
    const [y, id] = [20 * (first + 6), first + 7];
    expect(last).toEqual([
      [0, y, 199, id, 'id'],
      [201, y, 299, id, 'nick'],
    ]);
  }
  expect(cells()).toEqual(made);
});

test('a header sorts, reverses the order and is remembered, and a click with Ctrl restores the default order', () => {
  const columns = COLUMNS.replace('comparator', 'defaultSelected="descending" comparator');
  // Called without a grid, this creates a new one, which shows what was stored by the grids before
  // it.
  const state = ({ grid } = makeGrid({}, columns)) => [
    grid.dataProvider!.getItemAt(0).nick,
    ...grid.getVisibleHeaders().map(header => header.icon),
  ];
  const made = makeGrid({}, columns);
  const nick = made.grid.getVisibleHeaders()[1]!;
  expect(state(made)).toEqual(['p200', 'cell_sortdown', '']);
  scene.pointer(nick, 'mouseClick');
  // Nicks are compared as text, so "p99" comes before "p200" in descending order. The first click
  // on another column starts with descending.
  expect(state(made)).toEqual(['p99', '', 'cell_sortdown']);
  scene.pointer(nick, 'mouseClick');
  expect(records.get('players/t1/sorting')).toBe('nick|false');
  expect(state()).toEqual(['p1', '', 'cell_sortup']);
  // The header belongs to the older grid. The next grid also starts with the default order, so the
  // reset reaches the stored settings too.
  scene.pointer(nick, 'mouseClick', 0, { ctrlKey: true });
  expect(state()).toEqual(['p200', 'cell_sortdown', '']);
});

test('the selection follows its row when the row is sorted, removed and added again', () => {
  const { grid, heard, row, touch } = makeGrid({ selectable: true });
  row(2)[0]!.action = 'open';
  touch('mouseClick', 2);
  touch('mouseClick', 2);
  // The first click selects the row, which adds "action select". The second finds it selected
  // already and raises only the click and the cell's own action.
  expect(heard.splice(0)).toEqual(['action select', 'select', 'action open', 'select', 'action open']);
  expect(row(2).map(cell => cell.selected)).toEqual([true, true]);
  scene.pointer(grid.getVisibleHeaders()[0]!, 'mouseClick');
  // Sorted by descending id, the row with id 3 has 197 rows before it.
  expect(grid.selectedIndex).toBe(197);
  const rows = grid.dataProvider!;
  rows.removeItemAt(197);
  // The index is lost with the row, but the grid still remembers the item, and raises nothing.
  expect([grid.selectedIndex, grid.selectedItem.id, heard]).toEqual([-1, 3, []]);
  // The id is a text this time and still counts as the same row, so the selection comes back with
  // one event.
  rows.addItem({ id: '3', nick: 'back' });
  expect([grid.selectedIndex, heard]).toEqual([197, ['action select']]);
  grid.dataProvider = null;
  // Taking the provider away from the grid also empties it.
  expect([rows.length, grid.selectedIndex]).toEqual([0, -1]);
});

test('a click toggles each of several rows, and they stay selected after a change of the data', () => {
  const { grid, touch } = makeGrid({ selectable: true, multiSelect: true });
  // The second click on row 3 takes it out again, which leaves rows 1 and 2 with the ids 2 and 3.
  // Removing row 0 moves both up by one.
  for (const index of [1, 3, 2, 3]) touch('mouseClick', index);
  grid.dataProvider!.removeItemAt(0);
  expect([grid.selectedIndices, grid.selectedItems.map(item => item.id)]).toEqual([
    [0, 1],
    [2, 3],
  ]);
});

test.each(['scrolling', 'a cancelled touch'])('%s leaves no row pressed', end => {
  const { grid, row, touch } = makeGrid({ selectable: true });
  touch('mouseDown', 1);
  expect(row(1).map(cell => cell.state)).toEqual(['down', 'down']);
  if (end === 'scrolling') grid.startScrolling();
  else scene.stage.callEvent('mouseLeave');
  expect(row(1).map(cell => cell.state)).toEqual(['up', 'up']);
});

test('keys move the selection and scroll no further than needed', () => {
  Object.assign(AppInfo, { mobile: false, desktop: true });
  const { grid, heard } = makeGrid({ selectable: true, mainAction: 'open' });
  grid.selectedIndex = 4;
  Resolution.focus.add(grid);
  for (const action of ['coreDown', 'coreMainAction', 'coreMinorAction'])
    grid.callEvent('hotkey', { action });
  scene.wait(500);
  // Row 5 reaches from 100 to 118 and the body shows 100 pixels, so 18 are enough.
  expect([grid.selectedIndex, grid.scroller!.vPosition]).toEqual([5, -18]);
  // Setting the index and pressing down select a row each. No row was clicked, so "select" is
  // missing, and the minor action has nothing to raise.
  expect(heard).toEqual(['action select', 'action select', 'action open']);
});

test('a dragged boundary stops at the limits, and its percentages are stored', () => {
  const { grid, widths, row } = makeGrid();
  const resizer = grid.children.find(child => child instanceof DataGridColumnResizer)!;
  scene.pointer(resizer, 'mouseDown', 0, { stageX: 200 });
  scene.pointer(scene.stage, 'mouseMove', 0, { stageX: 900 });
  // The pointer is far outside the grid, but the second column keeps a width of 15.
  expect(widths()).toEqual([485, 15]);
  scene.pointer(scene.stage, 'mouseMove', 0, { stageX: 250 });
  // Leaving the stage ends the drag like a release.
  scene.pointer(scene.stage, 'mouseLeave');
  // Half of 500 is 250, and the second cell starts one pixel later because of the gap.
  expect([records.get('players/t1/size2'), row(0)[1]!.x]).toEqual(['50|50', 251]);
  expect(makeGrid().widths()).toEqual([250, 250]);
});

test.each(['visible="false"', 'permission="nobodyHasThis"'])(
  'a column with %s shifts no percentages',
  absent => {
    // If the absent column counted, its 90 percent would squeeze the other two. They must still
    // share 500 pixels as 40 to 60.
    expect(makeGrid({}, `<column dataFields="x" percentWidth="90" ${absent}/>${COLUMNS}`).widths()).toEqual([
      200, 300,
    ]);
  },
);

test('an auto-sized grid fits its rows, and shows a message if it has none', () => {
  const rows = new ArrayCollection(players(2));
  const { grid } = makeGrid({
    isAutoSize: true,
    maxHeight: 200,
    dataProvider: rows,
    messageWhenEmpty: 'Nobody',
  });
  const seen: unknown[] = [];
  grid.addEvent('resize', () => seen.push([grid.height, grid.getElementByName('messageWhenEmpty')!.visible]));
  for (const length of [3, 50, 60, 0]) {
    rows.source = players(length);
    scene.stage.pass();
  }
  // Three rows take 58 pixels and the frame 18, together 76. Both 50 and 60 rows end at the limit
  // of 200, so the step between them raises no event.
  expect(seen).toEqual([
    [76, false],
    [200, false],
    [16, true],
  ]);
});

test('rows that exactly fill the view need no mask and no spare rows below', () => {
  const rows = new ArrayCollection(players(5));
  const { grid, cells } = makeGrid({ dataProvider: rows, height: 116 });
  const seen = [5, 6, 4].map(length => {
    rows.source = players(length);
    scene.stage.pass();
    return [!!grid.scroller!.mask, cells().filter(cell => cell.renderable).length / 2];
  });
  // The frame takes 18 of 116, and five rows need exactly the other 98. With six rows the mask
  // returns, and with it the spare row. Four rows leave the fifth one empty but drawn.
  expect(seen).toEqual([
    [false, 5],
    [true, 6],
    [false, 5],
  ]);
});

test('a grid may be destroyed by the click that selects a row', () => {
  const { grid, touch } = makeGrid({ selectable: true });
  // The handler destroys the grid while it is still handling the click, so the steps after the
  // event run on a destroyed grid.
  grid.addEvent('action', () => grid.destructor());
  touch('mouseDown', 1);
  touch('mouseClick', 1);
  scene.wait(100);
  // No listener may be left on the stage, and no error may have been logged, even by work that was
  // delayed.
  expect([scene.stage.hasEvents('mouseUp'), vi.mocked(QVLog.error).mock.calls]).toEqual([false, []]);
});
