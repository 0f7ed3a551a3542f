// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import { QVTicker } from '../../core/time/QVTicker';
import { ResolutionCall } from '../../display/stage/ResolutionCall';
import { useTestStage } from '../../framework/components/testStage';
import { Pacing } from './Pacing';

it('shows a change early in a frame, after three frames at the latest, and immediately if no frames come', () => {
  const stage = useTestStage();
  const age = vi.spyOn(QVTicker.instance, 'frameAge', 'get');
  const framesUntilShown = (...ages: number[]) => {
    const pacing = new Pacing();
    const show = vi.fn();
    // Each call of waitForRoom reads the age once, so the values are used up one per attempt.
    ages.forEach(milliseconds => age.mockReturnValueOnce(milliseconds));
    pacing.waitForRoom(show);
    let frames = 0;
    // The bound ends the loop even if the change is never shown.
    for (; !show.mock.calls.length && frames < 9; frames++) stage.callEvent(ResolutionCall.ENTER_FRAME);
    age.mockReset();
    return frames;
  };
  expect([framesUntilShown(2), framesUntilShown(12, 3), framesUntilShown(12, 8, 4)]).toEqual([0, 1, 2]);
  // After three waits no frames are left, so the step runs although the frame is still 12 ms old.
  // An age of 2000 is beyond the standstill bound and needs no wait.
  expect([framesUntilShown(12, 12, 12, 12), framesUntilShown(2000)]).toEqual([3, 0]);
});

it('shows the next change if a later step of the last one fails', () => {
  vi.useFakeTimers();
  vi.spyOn(console, 'error').mockReturnValue();
  const [pacing, queue, item] = [new Pacing(), { release: vi.fn() }, { '#name': 'EndHand' }];
  // The hold has to come before the wait, which captures the release held at that moment.
  pacing.hold(queue, item as never);
  pacing.wait(50, () => {
    throw new Error('No such seat');
  });
  vi.advanceTimersByTime(50);
  vi.useRealTimers();
  expect(queue.release).toHaveBeenCalledWith(item);
});
