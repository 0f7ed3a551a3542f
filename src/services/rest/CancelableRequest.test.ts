/*
 * Checks the stepwise time limit of `CancelableRequest` with real timers.
 */
import { expect, test } from 'vitest';
import { CancelableRequest } from './CancelableRequest';

const answerAfter = (ms: number) =>
  new CancelableRequest<string>(() => new Promise(answer => setTimeout(answer, ms, 'answer')));

test('a time limit cancels a late answer, but not an answer that arrived while the page was frozen', async () => {
  const read = answerAfter(1200).setTimeout(1000);
  // Blocks the thread for 1300 ms, so the 1200 ms answer and the first 500 ms step are both
  // overdue on waking. The second step still has 500 ms to run, which lets the answer in first.
  Atomics.wait(new Int32Array(new SharedArrayBuffer(4)), 0, 0, 1300);
  expect(await read).toBe('answer');
  // Runs as two steps, 500 ms and 100 ms.
  const never = new CancelableRequest(() => new Promise(() => {})).setTimeout(600);
  await expect(never).rejects.toMatchObject({ name: 'CancelError' });
});
