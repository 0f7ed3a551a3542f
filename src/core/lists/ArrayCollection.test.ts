/*
 * Checks the list by what it shows and by the events it raises. `make` prepares a list and records
 * its events, and each row of the table runs one step on such a list. The later tests cover a
 * batch under a lock, searches in a sorted view, items that get no place at first, empty numbers
 * and refused positions.
 */
import { describe, expect, it } from 'vitest';
import { ArrayCollection } from './ArrayCollection';
import { Sort } from './Sort';
import { SortField } from './SortField';

interface Row {
  n?: number;
  name?: string;
}

const row = (n: number): Row => ({ n });
const rows = (...numbers: number[]) => numbers.map(row);
const byField = (...names: string[]) =>
  Object.assign(new Sort(), { fields: names.map(name => new SortField(name)) });
const isOdd = (item: Row) => item.n! % 2 === 1;

/** Returns a refreshed list and the events that it raises from then on. */
function make(source: Row[], sort: Sort | null = null, filter: ((item: Row) => boolean) | null = null) {
  const list = new ArrayCollection<Row>(source);
  list.sort = sort;
  list.filterFunction = filter;
  // The sort and the filter take effect only here. The listeners are added afterwards, so the
  // events of this setup are not recorded.
  list.refresh();
  const events: string[] = [];
  for (const type of ['change', 'reset', 'sortChanged']) list.addEvent(type, () => void events.push(type));
  return { list, events, numbers: () => list.toArray().map(item => item.n) };
}

type Step = (list: ArrayCollection<Row>) => unknown;

describe('ArrayCollection', () => {
  // Each row has a name, source, sort, filter, step, the numbers shown afterwards and the joined
  // event names. Some steps raise "change" twice: setting an item in a sorted view raises it once
  // from the refresh and once from `setItemAt`. A new source with a sort raises "change" from the
  // refresh, then "reset", then "change" from the setter.
  it.each<[string, Row[], Sort | null, ((item: Row) => boolean) | null, Step, number[], string]>([
    [
      'adds in sort order',
      rows(1, 3, 5),
      byField('n'),
      null,
      list => list.addItem(row(4)),
      [1, 3, 4, 5],
      'change',
    ],
    [
      'hides items that the filter rejects',
      rows(1, 3),
      null,
      isOdd,
      list => list.addItem(row(4)),
      [1, 3],
      '',
    ],
    [
      'keeps the order of the source with a filter',
      rows(1, 2, 5),
      null,
      isOdd,
      list => list.addItemAt(row(3), 1),
      [1, 3, 5],
      'change',
    ],
    [
      'adds another list whose first item is rejected',
      rows(1),
      null,
      isOdd,
      list => list.addAll(new ArrayCollection(rows(2, 3))),
      [1, 3],
      'change,change',
    ],
    ['removes', rows(1, 2), null, null, list => list.removeItemAt(0), [2], 'change,change'],
    [
      'removes from a view',
      rows(2, 1),
      byField('n'),
      null,
      list => list.removeItemAt(0),
      [2],
      'change,change',
    ],
    [
      'does nothing when an equal item is set',
      rows(1, 2),
      null,
      null,
      list => list.setItemAt(row(2), 1),
      [1, 2],
      '',
    ],
    ['sets', rows(1, 2), null, null, list => list.setItemAt(row(3), 0), [3, 2], 'change'],
    [
      'sets in a sorted view',
      rows(1, 2),
      byField('n'),
      null,
      list => list.setItemAt(row(3), 0),
      [2, 3],
      'change,change',
    ],
    [
      'replaces an item without an event',
      rows(1, 2),
      null,
      null,
      list => list.replaceItemAt(row(3), 0),
      [3, 2],
      '',
    ],
    [
      'takes a new source',
      rows(1),
      byField('n'),
      null,
      list => (list.source = rows(3, 2)),
      [2, 3],
      'change,reset,change',
    ],
    [
      'sorts at the next refresh',
      rows(2, 1),
      null,
      null,
      list => (list.sort = byField('n')),
      [2, 1],
      'sortChanged',
    ],
    ['empties', rows(2, 1), byField('n'), null, list => list.removeAll(), [], 'change'],
  ])('%s', (_name, source, sort, filter, step, expected, raised) => {
    const { list, events, numbers } = make(source, sort, filter);
    step(list);
    expect([numbers(), events.join()]).toEqual([expected, raised]);
  });

  it('raises one "change" for a batch, when the list is unlocked', () => {
    const { list, events, numbers } = make(rows(9, 8), byField('n'));
    // From here each change only marks the list as changed. `unlock` then refreshes once, which
    // raises the single event.
    list.lock();
    list.removeAll();
    for (const n of [3, 1, 2]) list.addItem(row(n));
    // The copy matters: assigning the same array would return early and leave the reset under a
    // lock untested.
    list.source = list.source!.slice();
    expect(events).toEqual([]);
    list.unlock();
    expect([numbers(), events]).toEqual([[1, 2, 3], ['change']]);
  });

  it('finds and removes rows in a view sorted by character codes', () => {
    const people = ['carl', 'Zed', 'adam', 'Bob'].map(name => ({ name }));
    const { list } = make(people.slice(), byField('name'));
    // Capitals have lower codes than small letters, so the view is Bob, Zed, adam, carl.
    expect(people.map(person => list.getItemIndex(person))).toEqual([3, 1, 2, 0]);
    expect(list.removeItem(people[1]!)).toBe(true);
    // Zed is gone by now, so position 0 is Bob.
    list.removeItemAt(0);
    expect(list.toArray()).toEqual([{ name: 'adam' }, { name: 'carl' }]);
    expect(list.source).toHaveLength(2);
  });

  it('an item without the first sort field appears in the view after the next refresh', () => {
    const { list } = make(rows(1, 2), byField('n', 'name'));
    list.addItem({ name: 'x' });
    // The item is in the source, but the search for its place gives -1, so the view skips it. The
    // refresh below copies the whole source again and includes it.
    expect([list.length, list.source!.length]).toEqual([2, 3]);
    list.refresh();
    expect(list.length).toBe(3);
  });

  it('adds numbers in order to rows without a number', () => {
    const { list, numbers } = make([{ n: null }, { n: null }] as never, byField('n'));
    for (const n of [10, 9, 100]) list.addItem(row(n));
    // Compared as texts, "9" would come after "100". The empty rows stay last.
    expect(numbers()).toEqual([9, 10, 100, null, null]);
  });

  it('refuses positions outside the list', () => {
    const { list } = make(rows(1));
    expect(() => list.getItemAt(1)).toThrow('Out of bounds');
    expect(() => list.setItemAt(row(1), 1)).toThrow('out of bounds');
    // Position 1 would be allowed here, because adding at the end is valid. The other methods
    // already refuse 1.
    expect(() => list.addItemAt(row(1), 2)).toThrow('Out of bounds');
    expect(() => list.removeItemAt(1)).toThrow('Range error');
    // Without a sort there is no sorted view to search, so this throws instead of returning -1.
    expect(() => list.findItem(row(1), 'any')).toThrow('Not found');
  });
});
