/*
 * Checks that a write to one path of the data tree does not get slower when many unrelated paths
 * are watched. Both sides write the same path, and only the number of other watchers differs.
 */
import { DataService } from '../src/data/DataService';
import type { DataWatcher } from '../src/data/DataWatcher';
import type { BenchRow } from './measure';

/** A large number, so that adding and removing the other watchers does not matter. */
const WRITES = 50_000;

let others: DataWatcher[] = [];
let counter = 0;

function watchOthers(count: number): void {
  // Repeated calls from one side keep their watchers. Only a change of side pays for replacing
  // them.
  if (others.length === count) return;
  others.forEach(DataService.clearWatcher);
  others = Array.from({ length: count }, (_, i) => DataService.watchData(`table${i % 50}.details.field${i}`));
}

const own = DataService.watchData('table0.status.pot');

function write(count: number): void {
  watchOthers(count);
  // The counter goes on across calls, so each write brings a new value.
  for (let i = 0; i < WRITES; i++) DataService.setData('table0.status.pot', ++counter);
  own.release();
}

export const rows: readonly BenchRow[] = [
  {
    name: '50,000 writes to a path of the data tree while 1,000 others are watched, against none',
    ours: () => write(1000),
    theirs: () => write(0),
    limit: 1.5,
  },
];
