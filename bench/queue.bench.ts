import type { INode } from '../src/core/xml/INode';
import { DataQueue } from '../src/net/connection/DataQueue';
import type { BenchRow } from './measure';

const BACKLOG = 20_000;
const PARTS = 20;
/** What one message of a table brings at most. */
const BATCH: INode[] = Array.from({ length: 5 }, () => ({ '#name': 'PlayerActionFold' }));

/** Lets changes pile up behind one that a view still shows, then releases them all. */
function release(count: number): void {
  let released = 0;
  const queue = new DataQueue(() => {
    if (released++ > 0) queue.process();
  });
  while (queue.length < count) queue.append(BATCH);
  queue.process();
  if (queue.length > 0 || released <= count) throw new Error(`${queue.length} changes are left`);
}

export const rows: BenchRow[] = [
  {
    name: `releasing ${BACKLOG} queued table changes, against ${PARTS} times ${BACKLOG / PARTS}`,
    ours: () => release(BACKLOG),
    theirs: () => {
      for (let part = 0; part < PARTS; part++) release(BACKLOG / PARTS);
    },
    limit: 1.5,
  },
];
