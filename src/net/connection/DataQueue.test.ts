/*
 * Checks that the queue hands out one item at a time and waits for process() before the next.
 * Items are single letters, so a released sequence reads as a word. The consumer can run code of
 * the test while it has an item, which covers calls that come back into the queue during a
 * release. Fake timers cover the pauses.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { INode } from '../../core/xml/INode';
import { Delay } from '../../core/time/Delay';
import { DataQueue } from './DataQueue';

const items = (names: string): INode[] => [...names].map(name => ({ '#name': name }));

/** Returns a queue and the items that it released. `during` runs while the consumer has an item. */
function newQueue(during: (queue: DataQueue, name: string) => void = () => undefined) {
  const released: string[] = [];
  const queue: DataQueue = new DataQueue(item => {
    released.push(item['#name']!);
    during(queue, item['#name']!);
  });
  // Empties the list on each call, so a check sees only what was released since the last one.
  return { queue, released: () => released.splice(0).join('') };
}

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

it('releases one item for each call, in the order of the batches', () => {
  const { queue, released } = newQueue();
  expect(queue.append(items('abc'))).toBe(true);
  expect([released(), queue.length, queue.executed]).toEqual(['a', 2, true]);
  // The queue is busy, so neither call starts a release. The inverse batch goes to the front but
  // keeps its own order: x, y, then b, c, d.
  expect([queue.append(items('d')), queue.append(items('xy'), true)]).toEqual([false, false]);
  for (let i = 0; i < 5; i++) queue.process();
  expect(released()).toBe('xybcd');
  queue.process();
  expect([queue.executed, queue.length]).toEqual([false, 0]);
  queue.process();
  queue.append(items('e'));
  expect(released()).toBe('e');
});

it('gives the consumer one item at a time, whatever the consumer does', () => {
  let depth = 0;
  const steps: Record<string, (queue: DataQueue) => void> = {
    // A second acknowledgement is ignored.
    a: queue => (queue.process(), queue.process()),
    // An item that is added in front is released next.
    b: queue => (queue.append(items('c'), true), queue.process()),
    // During a pause, the items return in another batch.
    c: queue => (queue.append([...queue.queueClear(), ...items('e')]), queue.process()),
    d: queue => queue.process(),
  };
  const { queue, released } = newQueue((queue, name) => {
    // Fails if an item arrives before the consumer has returned from the last one. The queue
    // passes the error on to append(), so it still reaches the test.
    expect(++depth).toBe(1);
    steps[name]?.(queue);
    depth--;
  });
  queue.append(items('abd'));
  // Nobody acknowledges e, so the queue still counts as busy.
  expect([released(), queue.executed]).toEqual(['abcde', true]);
});

it('releases a long backlog without nesting', () => {
  const { queue, released } = newQueue(queue => queue.process());
  // One nested call for each item would overflow the stack at this length.
  queue.append(items('a'.repeat(200_000)));
  expect(released()).toHaveLength(200_000);
  expect(queue.executed).toBe(false);
});

it('passes an error to the first caller, and continues with released items', () => {
  const { queue, released } = newQueue((queue, name) => {
    if (name !== 'c') queue.process();
    if (name === 'a') throw new Error('broken');
  });
  // The item a was acknowledged before the error, so b and c still follow. The queue stops at c,
  // which isn't acknowledged, and only then throws.
  expect(() => queue.append(items('abcd'))).toThrow('broken');
  expect(released()).toBe('abc');
  queue.process();
  expect(released()).toBe('d');
});

it('pauses before each release, for milliseconds or frames', () => {
  const { queue, released } = newQueue();
  queue.delay = 20;
  queue.useFrames = false;
  queue.append(items('abcd'));
  // Nothing has been released yet, so this call does nothing.
  queue.process();
  vi.advanceTimersByTime(19);
  expect(released()).toBe('');
  vi.advanceTimersByTime(1);
  expect(released()).toBe('a');

  queue.process();
  // Clearing also cancels the pause that was running for b, so nothing comes out later.
  expect(queue.queueClear().map(item => item['#name'])).toEqual(['b', 'c', 'd']);
  vi.advanceTimersByTime(100);
  expect(released()).toBe('');

  // Counts a frame as 16 ms, so a delay of 2 frames ends after 32 ms.
  const frames = vi.fn((count: number, ...rest: [() => void]) => Delay.wait(count * 16, ...rest));
  DataQueue.frames.fill(frames);
  queue.useFrames = true;
  queue.delay = 2;
  queue.append(items('ef'));
  vi.advanceTimersByTime(32);
  // Skips the pause, so f follows at once and the frame wait is used only for e.
  queue.process(true);
  expect([released(), frames.mock.calls.length]).toEqual(['ef', 1]);
  // The slot is static and shared by all queues, so it must be emptied again.
  DataQueue.frames.fill(undefined);
});
