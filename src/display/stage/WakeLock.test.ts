// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest';
import { AppInfo } from '../../core/environment/AppInfo';
import { QVLog } from '../../core/log/QVLog';
import { WakeLock } from './WakeLock';

test('if the browser refuses the lock at the start, it is requested again with each touch until it succeeds', async () => {
  vi.spyOn(QVLog, 'info').mockReturnValue();
  vi.spyOn(AppInfo, 'handheld', 'get').mockReturnValue(true);
  const ask = vi.fn(() => Promise.resolve(new EventTarget()));
  // Queues two refusals, one for the request at the start and one for the first touch. Later calls
  // fall back to the default and succeed.
  for (const _time of ['at the start', 'after a scroll']) ask.mockRejectedValueOnce(new Error('not allowed'));
  vi.stubGlobal('navigator', { wakeLock: { request: ask } });
  await new WakeLock().request();
  const asked: number[] = [];
  for (const _touch of [1, 2, 3]) {
    document.dispatchEvent(new Event('touchend'));
    // Lets the rejected promise settle, so that the touch listener is registered again before the
    // next touch.
    await new Promise(resolve => setTimeout(resolve));
    asked.push(ask.mock.calls.length);
  }
  // The counts are cumulative, and the third touch adds none because the lock is held.
  expect(asked).toEqual([2, 3, 3]);
});
