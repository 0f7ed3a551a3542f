// @vitest-environment happy-dom
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { QVTicker } from '../../core/time/QVTicker';
import { Await } from './Await';
import { CanvasStage } from './CanvasStage';
import { Frame } from './Frame';
import { Resolution } from './Resolution';
import { settle } from './settle';
import { SpineAnimator } from './SpineAnimator';

beforeAll(() => {
  vi.spyOn(console, 'log').mockReturnValue();
  // The tests control the frames, not the page.
  vi.useFakeTimers({ toFake: ['performance', 'setTimeout', 'setInterval'] });
  // The tests below reach this stage through `Resolution.stage`, so it must be attached before
  // they run.
  Resolution.attach(new CanvasStage());
});

let calls: string[] = [];
/**
 * Reads `calls` only when the callback runs, so it writes to the array of the current test even
 * after `beforeEach` has replaced it.
 */
const call = (name: string) => () => void calls.push(name);
beforeEach(() => void (calls = []));

/**
 * The clock moves first, so that listeners of the frame already see the new time.
 */
const frame = (milliseconds = 16) => {
  vi.advanceTimersByTime(milliseconds);
  QVTicker.instance.callEvent('frame', milliseconds);
};

/**
 * Goes through the given times in turn: `repeat(3, 20, 110)` gives 20, 110, 20.
 */
const repeat = (count: number, ...times: number[]) =>
  Array.from({ length: count }, (_, i) => times[i % times.length]!);

// Both limits are exclusive, so 33 ms and 100 ms don't count as below. 16 frames of 120 ms make
// 1920 ms and still wait. The 110 ms frames break both runs, and 31 uneven frames take 1970 ms, so
// the count ends the wait before the time does.
test.each([
  ['smooth frames', [500, 16, 16], 'waiting'],
  ['smooth frames after a long first one', [500, 16, 16, 16], 'settled'],
  ['exactly 33 ms', repeat(4, 33), 'waiting'],
  ['acceptable frames', repeat(8, 50), 'waiting'],
  ['nine acceptable frames', repeat(9, 50), 'settled'],
  ['exactly 100 ms', repeat(9, 100), 'waiting'],
  ['slow frames', repeat(16, 120), 'waiting'],
  ['2040 ms', repeat(17, 120), 'too long'],
  ['uneven frames', repeat(30, 20, 110), 'waiting'],
  ['31 uneven frames', repeat(31, 20, 110), 'too many'],
])('%s', (_name, samples, expected) => {
  expect(settle(samples)).toBe(expected);
});

test('Frame counts frames, starting with the next one', () => {
  Frame.wait(0, call('at once'));
  Frame.wait(1, () => {
    calls.push('first');
    // Starts during the first frame, so its one frame is the second, where it comes after the
    // older wait.
    Frame.wait(1, call('from inside'));
  });
  const delays: Frame[] = [];
  delays.push(Frame.wait(2, call('second'), null, null, delays));
  const cancelled = Frame.wait(1, call('never'));
  cancelled.destructor();
  expect(calls).toEqual(['at once']);
  frame();
  expect(calls).toEqual(['at once', 'first']);
  frame();
  expect(calls).toEqual(['at once', 'first', 'second', 'from inside']);
  // A finished wait must also leave the list that it was given.
  expect(delays).toEqual([]);
  expect(Resolution.stage.hasEvents('enterFrame')).toBe(false);
});

test('Await calls all waiting functions when the frame rate is stable', () => {
  Await.wait(call('first'));
  frame();
  frame();
  // Joins after two frames but doesn't start a new measurement: it is called with the first one in
  // the fourth frame, the earliest that `settle` can accept. The stopped one doesn't wait for
  // that.
  Await.wait(call('second'));
  const stopped = Await.wait(call('stopped'));
  stopped.stop();
  frame();
  expect(calls).toEqual(['stopped']);
  frame();
  expect(calls).toEqual(['stopped', 'first', 'second']);
  frame();
  expect(calls).toHaveLength(3);
});

test('a stage listener for "frame" is called once, in the next frame', () => {
  const { stage } = Resolution;
  stage.addEvent('frame', () => {
    calls.push('first');
    stage.addEvent('frame', call('second'));
  });
  frame();
  expect(calls).toEqual(['first']);
  frame();
  frame();
  expect(calls).toEqual(['first', 'second']);
});

test('a clip plays while it is in a flow, and gets one more update after that', () => {
  const animator = SpineAnimator.instance;
  const clip = { state: {}, update: vi.fn() };
  animator.addEvent('update', call('update'));
  animator.addClip(clip);
  // The clip is now in two flows, the default one and "code", and must leave both before it stops
  // playing.
  animator.addClip(clip, 'code');
  frame(20);
  expect(clip.update).toHaveBeenLastCalledWith(0.02);
  animator.removeClip(clip);
  animator.removeClip(clip, 'unknown');
  frame();
  expect(animator.isPlaying(clip)).toBe(true);
  animator.removeClip(clip, 'code');
  expect(animator.isPlaying(clip)).toBe(false);
  frame();
  frame();
  // Two updates while it was playing and one after the last removal. The fourth frame adds none.
  expect(clip.update).toHaveBeenCalledTimes(3);
  expect(calls).toHaveLength(3);
});
