// @vitest-environment happy-dom
import { expect, test } from 'vitest';
import { AutosizeList } from '../../controls/lists/AutosizeList';
import { List } from '../../controls/lists/List';
import { provider, useScene } from '../../controls/lists/testLists';
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import { XPath } from '../../core/xml/XPath';
import { describeComponents, heard, make, pointer, type Described } from '../testComposite';
import { CompositeAutosizeCell } from './CompositeAutosizeCell';

/** Cell with the height that its row sets. */
class TallCell extends CompositeAutosizeCell {
  /**
   * Takes the height from the item, so the tests know each row height in advance. Without data the
   * height is 0.
   */
  override drawLayout(): void {
    this.takeOwnSize(this.minWidth, this.data?.size ?? 0);
  }

  override drawData(data: unknown): void {
    super.drawData(data);
    // The layout reads the size from the data. Without this call, a cell that gets another item
    // would keep its former height.
    this.drawLayout();
  }

  grow(by: number): void {
    this.takeOwnSize(this.width, this.height + by);
  }
}

/**
 * All three params become properties of the cell. The default "open" is the action that the tests
 * expect from a plain tap.
 */
const BODY = `<params>
    <data type="object" property="true" optional="true"/><action type="string" property="true" default="open"/>
    <enabled type="boolean" property="true" default="true"/>
  </params><layout empty="true"/>`;
describeComponents(`<c id="row" class="CompositeCell">${BODY}</c><c id="tall" class="TallCell">${BODY}</c>`, {
  TallCell,
});

const scene = useScene('<control class="List" cellHeight="20"/><control class="AutosizeList"/>');
const BOX = { width: 300, height: 200 };
const cellOf = (id: string) => XPath.XMLStringToJSON(`<cell id="${id}"/>`, true)!;
const send = (cell: Described<object>, ...types: string[]) =>
  types.forEach(type => cell.callEvent(type, pointer([cell])));

/**
 * Clicks are processed in async methods, so an action is raised some promise turns after its
 * event. Lets 20 turns pass without a timer.
 */
async function arrive(): Promise<void> {
  for (let turn = 0; turn < 20; turn++) await Promise.resolve();
}

test('a list with composite cells can scroll, and a tap returns the original item of the provider', async () => {
  const rows = provider(100);
  const list = scene.put(new List<any>(), { ...BOX, cellComponent: cellOf('row'), dataProvider: rows });
  const actions = heard(list, 'action');
  // With rows 20 high, row 20 is now at the top, and row 23 is among the ten in view.
  list.scroller!.vPosition = -400;
  const cell = list.getCellByDataIndex(23);
  list.startScrolling();
  send(cell, 'mouseDown', 'mouseUp', 'mouseClick');
  list.stopScrolling();
  send(cell, 'mouseDown', 'mouseUp', 'mouseClick');
  await arrive();
  // Two taps were sent, but only the one after the scrolling may raise an action.
  expect(actions).toMatchObject([{ action: 'open', cell: { label: 'row 23' } }]);
  expect(list.selectedItem).toBe(rows.getItemAt(23));
});

test('composite cells of different heights keep the top row in place, and report when they grow', () => {
  const rows = new ArrayCollection<any>(Array.from({ length: 30 }, (_, id) => ({ id, size: 40 + id })));
  const list = scene.put(new AutosizeList(), { ...BOX, cellComponent: cellOf('tall'), dataProvider: rows });
  const top = () => [list.cells[0]!.data.id, list.cells[0]!.y + list.scroller!.vPosition];
  list.scroller!.vPosition = -130;
  // Rows 0 to 2 take 40 + 41 + 42 = 123, so at position -130 row 3 starts 7 above the top edge.
  expect(top()).toEqual([3, -7]);
  rows.addItemAt({ id: 'new', size: 77 }, 0);
  scene.stage.pass();
  expect(top()).toEqual([3, -7]);
  (list.cells[0] as unknown as TallCell).grow(10);
  // The insertion has moved row 3 to index 4. Its height was 43, and the growth by 10 must show on
  // the item.
  expect(rows.getItemAt(4).height).toBe(53);
  list.dataProvider = null;
  expect(list.cells).toEqual([]);
});

test.each([
  ['is held long enough', 500, false, ['held']],
  ['is released earlier', 499, false, ['open']],
  ['is held while its list starts to scroll', 500, true, []],
])('a cell with a long press that %s', async (_, time, scrolls, expected) => {
  const cell = scene.put(
    make('row', { data: {}, mixins: 'ClampClick', clampAction: 'held', clampTime: 500 }),
  );
  const actions = heard(cell, 'action');
  send(cell, 'mouseDown');
  if (scrolls) cell.startScrolling();
  scene.wait(time);
  send(cell, 'mouseUp', 'mouseClick');
  // Gives a long press that is still pending the time to fire, which would add an unexpected
  // action.
  scene.wait(1000);
  await arrive();
  expect([actions.map(({ action }) => action), cell.state]).toEqual([expected, 'up']);
  cell.destructor();
  // A press also listens for the release on the stage. That listener must not outlive the cell.
  expect(scene.stage.hasEvents('mouseUp')).toBe(false);
});
