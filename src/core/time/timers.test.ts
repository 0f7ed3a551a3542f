/*
 * Checks the delays, interval timers, frame ticker and alarms against a fake clock. Tests move
 * that clock by hand, and some also replace `performance.now`, so that the time a timer reads
 * differs from the moment its callback runs. The ticker is a single shared instance that keeps its
 * state from test to test. The tween engine reads the real clock, so its test has to block the
 * thread for real.
 */
import { gsap } from 'gsap';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { QVLog } from '../log/QVLog';
import type { IDelay } from './DeferredCall';
import { ringAlarms } from './alarms';
import { Delay } from './Delay';
import { QVTicker } from './QVTicker';
import { Timer } from './Timer';
import { UpdateTimer } from './UpdateTimer';

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(console, 'log').mockReturnValue();
  vi.spyOn(console, 'error').mockReturnValue();
});

afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

describe('Delay', () => {
  it('waits for the remaining time after a pause', () => {
    const func = vi.fn();
    const delay = Delay.wait(1000, func, null, [1, 2]);
    vi.advanceTimersByTime(400);
    delay.pause();
    vi.advanceTimersByTime(5000);
    // 1000 - 400 = 600. The 5000 ms spent in the pause don't count.
    expect(delay.remaining).toBe(600);
    delay.resume();
    vi.advanceTimersByTime(599);
    expect(func).not.toHaveBeenCalled();
    vi.advanceTimersByTime(1);
    expect(func.mock.calls).toEqual([[1, 2]]);
    expect(delay.running).toBe(false);
  });

  it('calls its function now if it is stopped while running, but not if it is paused or destroyed', () => {
    const func = vi.fn();
    const delays: IDelay[] = [];
    for (const state of ['running', 'paused', 'destroyed'])
      delays.push(Delay.wait(10, func, 0, [state], delays));
    // Take the references now, because the delays remove themselves from the list as they end.
    const [running, paused, destroyed] = delays as Delay[];
    running!.stop();
    paused!.pause();
    paused!.stop();
    destroyed!.destructor();
    vi.advanceTimersByTime(100);
    expect(func.mock.calls).toEqual([['running']]);
    expect(delays).toEqual([]);
  });

  it('calls its function immediately if the time is 0, and logs its errors', () => {
    // The pattern below is anchored at the start of the log, so earlier entries must be gone.
    QVLog.clearLogs();
    const delay = Delay.wait(0, () => {
      throw new Error('broken');
    });
    expect(delay.running).toBe(false);
    expect(QVLog.getLog('com')).toMatch(/^\[ERROR\].*\[- Delay -\] Error: broken\n/);
  });
});

describe('UpdateTimer', () => {
  it('ticks as often as asked, and keeps its rhythm when started again', () => {
    const handler = vi.fn();
    const timer = new UpdateTimer(1000, 3, handler, null, ['p']);
    timer.start();
    vi.advanceTimersByTime(900);
    // A second start only sets the count to 0. The tick still comes at 1000, not at 1900.
    timer.start();
    vi.advanceTimersByTime(100);
    expect(handler.mock.calls).toEqual([['p']]);
    timer.reset();
    vi.advanceTimersByTime(999);
    expect(handler).toHaveBeenCalledTimes(1);
    vi.advanceTimersByTime(5000);
    // One tick before the reset and three after it, because the reset also restarts the count.
    expect(handler).toHaveBeenCalledTimes(4);
    expect([timer.running, timer.currentRepeatCount]).toEqual([false, 3]);
  });

  it.each([
    ['skips but counts extra ticks that arrive together after a freeze', [9000, 9005, 10_000], 2],
    ['accepts a tick on time after a late one', [1000, 2900, 3000, 4000], 4],
    ['accepts a tick that is a little early', [990, 1990, 2990], 3],
    ['accepts every tick if the browser shortens the delay', [980, 1960, 2940, 3920], 4],
  ])('%s', (_name, times, handled) => {
    // In the first case, the tick at 9000 moves the due time to 10000. The one at 9005 is 995 ms
    // early and is skipped, and the one at 10000 is on time. In the last case, the due time
    // follows each early tick. With a fixed rhythm, the tick at 3920 would be 80 ms early and be
    // skipped.
    const handler = vi.fn();
    const timer = new UpdateTimer(1000, 0, handler);
    const now = vi.spyOn(performance, 'now').mockReturnValue(0);
    timer.start();
    for (const time of times) {
      now.mockReturnValue(time);
      // Fires the interval once, whatever time the mocked clock shows.
      vi.advanceTimersByTime(1000);
    }
    timer.destructor();
    expect(handler).toHaveBeenCalledTimes(handled);
    expect(timer.currentRepeatCount).toBe(times.length);
  });
});

describe('QVTicker', () => {
  it('passes engine ticks on, and creates frames itself while they are missing', () => {
    const ticker = QVTicker.instance;
    const deltas: number[] = [];
    const listener = (_type: string, _target: unknown, delta: number) => void deltas.push(delta);
    ticker.addEvent('tick', listener);
    expect(ticker.hasEvents('tick')).toBe(false);
    ticker.addEvent('frame', listener);
    // Stops the engine's own loop, so that frames come only from the explicit calls.
    gsap.ticker.sleep();
    gsap.ticker.tick();
    deltas.length = 0;
    vi.advanceTimersByTime(20);
    gsap.ticker.tick();
    expect(deltas.splice(0)).toEqual([20]);
    vi.advanceTimersByTime(1999);
    expect(deltas).toEqual([]);
    // The first millisecond completes the 2000 without a frame and starts the emulator. The other
    // 100 leave room for about six frames of 16.7 ms.
    vi.advanceTimersByTime(101);
    expect(deltas.length).toBeGreaterThanOrEqual(5);
    gsap.ticker.tick();
    deltas.length = 0;
    // Stays below 2000 ms, or the emulator would start again.
    vi.advanceTimersByTime(1000);
    expect(deltas).toEqual([]);
    ticker.removeEvent('frame', listener);
    gsap.ticker.tick();
    // Long enough to show that the watchdog has stopped too.
    vi.advanceTimersByTime(5000);
    expect(deltas).toEqual([]);
  });

  it('drives the engine with a timer while the page gives no animation frames', () => {
    const ticker = QVTicker.instance;
    ticker.useRAF = false;
    const frame = gsap.ticker.frame;
    vi.advanceTimersByTime(200);
    // About 12 timer ticks fit into 200 ms. The lower limit leaves room for a tick that is skipped
    // because the frame number has changed.
    expect(gsap.ticker.frame - frame).toBeGreaterThanOrEqual(10);
    // Browsers give a hidden page one tick a second, and the engine reads the real clock.
    const { time } = gsap.ticker;
    // Blocks the thread for 600 ms, as the value stays 0 and nobody wakes it. That is above the
    // 500 ms limit for lag, so the engine's time advances fully only with smoothing off.
    Atomics.wait(new Int32Array(new SharedArrayBuffer(4)), 0, 0, 600);
    vi.advanceTimersByTime(20);
    expect(gsap.ticker.time - time).toBeGreaterThan(0.5);
    // When the page is visible again, its next animation frame counts, even after many ticks of the timer.
    vi.advanceTimersByTime(2000);
    ticker.useRAF = true;
    const hidden = gsap.ticker.frame;
    // Longer than one frame at 60 per second, so the next frame is due.
    Atomics.wait(new Int32Array(new SharedArrayBuffer(4)), 0, 0, 20);
    gsap.ticker.wake();
    expect(gsap.ticker.frame).toBe(hidden + 1);
  });

  it('returns a time that is never behind either clock', () => {
    const real = performance.timeOrigin + performance.now();
    vi.setSystemTime(real - 60_000);
    expect(QVTicker.now).toBeGreaterThanOrEqual(real);
    vi.setSystemTime(real + 60_000);
    expect(QVTicker.now).toBeGreaterThanOrEqual(real + 60_000);
  });
});

it('triggers timers that the browser delays on time, and none of them twice', () => {
  const rung: string[] = [];
  const note = (name: string) => () => void rung.push(name);
  Delay.wait(200, note('delay'));
  Delay.wait(5000, note('later'));
  const updates = new UpdateTimer(300, 0, note('update'));
  const timer = new Timer(250);
  timer.addEvent('timerTick', note('tick'));
  updates.start();
  timer.start();
  const now = performance.now();
  // Only the clock reading jumps. The platform timers don't fire, so every call must come from
  // `ringAlarms`.
  vi.spyOn(performance, 'now').mockReturnValue(now + 1000);
  ringAlarms();
  ringAlarms();
  // Sorted by due time (200, 250, 300), not by order of creation. The second call adds nothing:
  // the delay has left the set, and the repeating timers are due again at 1250 and 1200.
  expect(rung).toEqual(['delay', 'tick', 'update']);
  updates.stop();
  timer.stop();
  vi.mocked(performance.now).mockReturnValue(now + 9000);
  ringAlarms();
  expect(rung.slice(3)).toEqual(['later']);
});
