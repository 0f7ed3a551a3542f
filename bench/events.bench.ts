/*
 * Compares the time to raise an event in our controller and in eventemitter3. Both call the same
 * listener ten times, each time with its own context.
 */
import { EventEmitter } from 'eventemitter3';
import { EventsController } from '../src/core/events/EventsController';
import type { BenchRow } from './measure';

const LISTENERS = 10;

let sum = 0;
const listener = (_type: string, _target: unknown, data: number) => void (sum += data);

const ours = new EventsController();
const theirs = new EventEmitter();
for (let i = 0; i < LISTENERS; i++) {
  const context = { i };
  ours.addEvent('change', listener, context);
  theirs.on('change', listener, context);
}

export const rows: BenchRow[] = [
  {
    name: `raising an event with ${LISTENERS} listeners, against eventemitter3`,
    ours: () => ours.callEvent('change', ours, 1),
    // The emitter does not pass the event name to its listeners, so the second 'change' fills
    // `_type` and the number stays third.
    theirs: () => void theirs.emit('change', 'change', theirs, 1),
    limit: 2,
  },
];
