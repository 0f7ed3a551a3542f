/*
 * Compares adding a row to a sorted, filtered ArrayCollection and removing it with filtering and
 * sorting a plain array again. Both sides take the row out again, so each call starts with the
 * same 10,000 rows.
 */
import { ArrayCollection } from '../src/core/lists/ArrayCollection';
import { Sort } from '../src/core/lists/Sort';
import { SortField } from '../src/core/lists/SortField';
import type { BenchRow } from './measure';

interface Row {
  stake: number;
  name: string;
  full: boolean;
}

const ROWS = 10_000;

/**
 * There are only 1009 different stakes for 10,000 rows, so the name often decides the order.
 */
const makeRow = (i: number): Row => ({
  stake: (i * 7919) % 1009,
  name: `table ${(i * 104_729) % ROWS}`,
  full: i % 10 === 0,
});
const source = Array.from({ length: ROWS }, (_, i) => makeRow(i));
const isOpen = (row: Row) => !row.full;
const compareText = (a: string, b: string) => (a < b ? -1 : Number(a > b));

const list = new ArrayCollection<Row>(source.slice());
list.sort = Object.assign(new Sort(), { fields: [new SortField('stake'), new SortField('name')] });
list.filterFunction = isOpen;
list.refresh();

const plain = source.slice();
/**
 * Its index 10,001 is not a multiple of 10, so the row passes the filter.
 */
const added = makeRow(ROWS + 1);

export let shown: readonly Row[] = [];

export const rows: BenchRow[] = [
  {
    name: `inserting into a sorted, filtered list of ${ROWS} rows and taking out again, against sorting again`,
    ours: () => {
      list.addItem(added);
      list.removeItem(added);
    },
    theirs: () => {
      plain.push(added);
      shown = plain.filter(isOpen).toSorted((a, b) => a.stake - b.stake || compareText(a.name, b.name));
      plain.pop();
    },
    limit: 0.1,
  },
];
