import type { INode } from '../src/core/xml/INode';
import { DataQueue } from '../src/net/connection/DataQueue';
import type { FigureRow } from './measure';

const BACKLOG = 20_000;
const PARTS = 20;
const ROUNDS = 300;
/** The largest number of changes in one message of a table. */
const BATCH: INode[] = Array.from({ length: 5 }, () => ({ '#name': 'PlayerActionFold' }));

/**
 * Queues changes behind one that a view still shows. Returns the time to release them all, in microseconds.
 * Filling the queue is not included: with more than 15,000 entries, it mostly measures how the system
 * provides memory.
 */
function release(count: number): number {
  let released = 0;
  const queue = new DataQueue(() => {
    if (released++ > 0) queue.process();
  });
  while (queue.length < count) queue.append(BATCH);
  const start = performance.now();
  queue.process();
  const time = performance.now() - start;
  if (queue.length > 0 || released <= count) throw new Error(`${queue.length} changes are left`);
  return time * 1000;
}

export const figures: FigureRow[] = [
  {
    name: `releasing ${BACKLOG} queued table changes, against ${PARTS} times ${BACKLOG / PARTS}`,
    unit: 'µs',
    async figures() {
      let whole = Infinity;
      let inParts = Infinity;
      // Alternate between both sides, so that they have the same conditions. Only the best round counts.
      for (let round = 0; round < ROUNDS; round++) {
        whole = Math.min(whole, release(BACKLOG));
        let sum = 0;
        for (let part = 0; part < PARTS; part++) sum += release(BACKLOG / PARTS);
        inParts = Math.min(inParts, sum);
      }
      return [whole, inParts];
    },
    limit: 1.5,
  },
];
