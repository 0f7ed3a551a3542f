import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { INode } from '../../core/xml/INode';
import { Delay } from '../../core/time/Delay';
import { DataQueue } from './DataQueue';

const items = (names: string): INode[] => [...names].map(name => ({ '#name': name }));

/** A queue that notes what it releases; `during` runs while the consumer has the item. */
function newQueue(during: (queue: DataQueue, name: string) => void = () => undefined) {
  const released: string[] = [];
  const queue: DataQueue = new DataQueue(item => {
    released.push(item['#name']!);
    during(queue, item['#name']!);
  });
  return { queue, released: () => released.splice(0).join('') };
}

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

it('releases one item a call, the batches in their order', () => {
  const { queue, released } = newQueue();
  expect(queue.append(items('abc'))).toBe(true);
  expect([released(), queue.length, queue.executed]).toEqual(['a', 2, true]);
  expect([queue.append(items('d')), queue.append(items('xy'), true)]).toEqual([false, false]);
  for (let i = 0; i < 5; i++) queue.process();
  expect(released()).toBe('xybcd');
  queue.process();
  expect([queue.executed, queue.length]).toEqual([false, 0]);
  queue.process();
  queue.append(items('e'));
  expect(released()).toBe('e');
});

it('has one item at a time in the hands of a consumer, whatever the consumer does', () => {
  let depth = 0;
  const steps: Record<string, (queue: DataQueue) => void> = {
    // Acknowledging twice counts once.
    a: queue => (queue.process(), queue.process()),
    // Something put in front comes next.
    b: queue => (queue.append(items('c'), true), queue.process()),
    // A pause in the middle: the items come back in another batch.
    c: queue => (queue.append([...queue.queueClear(), ...items('e')]), queue.process()),
    d: queue => queue.process(),
  };
  const { queue, released } = newQueue((queue, name) => {
    expect(++depth).toBe(1);
    steps[name]?.(queue);
    depth--;
  });
  queue.append(items('abd'));
  expect([released(), queue.executed]).toEqual(['abcde', true]);
});

it('releases a long backlog without nesting', () => {
  const { queue, released } = newQueue(queue => queue.process());
  queue.append(items('a'.repeat(200_000)));
  expect(released()).toHaveLength(200_000);
  expect(queue.executed).toBe(false);
});

it('hands an error to whoever began, and goes on with what was already released', () => {
  const { queue, released } = newQueue((queue, name) => {
    if (name !== 'c') queue.process();
    if (name === 'a') throw new Error('broken');
  });
  expect(() => queue.append(items('abcd'))).toThrow('broken');
  expect(released()).toBe('abc');
  queue.process();
  expect(released()).toBe('d');
});

it('pauses before each release, in milliseconds or in frames', () => {
  const { queue, released } = newQueue();
  queue.delay = 20;
  queue.useFrames = false;
  queue.append(items('abcd'));
  // Nothing is released yet, so there is nothing to acknowledge.
  queue.process();
  vi.advanceTimersByTime(19);
  expect(released()).toBe('');
  vi.advanceTimersByTime(1);
  expect(released()).toBe('a');

  queue.process();
  expect(queue.queueClear().map(item => item['#name'])).toEqual(['b', 'c', 'd']);
  vi.advanceTimersByTime(100);
  expect(released()).toBe('');

  const frames = vi.fn((count: number, ...rest: [() => void]) => Delay.wait(count * 16, ...rest));
  DataQueue.frames.fill(frames);
  queue.useFrames = true;
  queue.delay = 2;
  queue.append(items('ef'));
  vi.advanceTimersByTime(32);
  queue.process(true);
  expect([released(), frames.mock.calls.length]).toEqual(['ef', 1]);
  DataQueue.frames.fill(undefined);
});
