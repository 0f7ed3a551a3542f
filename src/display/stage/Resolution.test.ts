// @vitest-environment happy-dom
import { beforeAll, expect, test, vi } from 'vitest';
import { AppInfo } from '../../core/environment/AppInfo';
import { CoreClientType } from '../../core/environment/CoreClientType';
import { CanvasStage } from './CanvasStage';
import { Resolution } from './Resolution';

/**
 * All tests share this stage, so settings such as `multiWindowRender` carry over to the tests
 * below.
 */
const stage = new CanvasStage();
const drawn = vi.spyOn(stage, 'requestRender');

beforeAll(() => {
  vi.spyOn(console, 'log').mockReturnValue();
  AppInfo.construct(CoreClientType.DESKTOP, 's1', 'Test');
  // `attach` registers no ticker and no page listeners, so frames only pass when a test calls
  // `render`.
  Resolution.attach(stage);
  Resolution.render();
});

const frames = (count: number) => {
  for (let i = 0; i < count; i++) Resolution.render();
};

test('a desktop window is not drawn while the player resizes it', () => {
  // Lets the countdowns of the first sizing run out before the log starts.
  frames(20);
  drawn.mockClear();
  const log: string[] = [];
  for (const type of ['rResizeStart', 'rResizing', 'rResizeStop', 'fixWindowSize']) {
    stage.addEvent(type, () => void log.push(type));
  }
  for (let i = 1; i <= 10; i++) {
    vi.stubGlobal('innerWidth', 1000 + i);
    Resolution.eventListenerWindowResize();
    frames(1);
  }
  expect(log.splice(0)).toEqual(['rResizeStart', ...Array.from({ length: 10 }, () => 'rResizing')]);
  expect(drawn).not.toHaveBeenCalled();
  frames(2);
  expect([log.splice(0), Resolution.width]).toEqual([['rResizeStop'], 1010]);
  // Together with the two frames above and the one below, "fixWindowSize" comes 14 frames after
  // the last change.
  frames(11);
  expect(log).toEqual([]);
  frames(1);
  expect(log).toEqual(['fixWindowSize']);
});

test('if there are several windows, an idle one is only drawn on some frames, unless it has an animation', () => {
  stage.multiWindowRender = true;
  stage.active = false;
  const drawnOf = (count: number) => {
    drawn.mockClear();
    frames(count);
    return drawn.mock.calls.length;
  };
  // The idle counter starts at 0, so this frame is drawn and sets it to 30. Of the next 60 frames,
  // only the 30th and the 60th are drawn.
  frames(1);
  expect(drawnOf(60)).toBe(2);
  let playing = true;
  Resolution.registerAnimation(Object.assign({ isPlaying: () => playing }, { IIsPlaying: true }));
  expect(drawnOf(10)).toBe(10);
  playing = false;
  // A duration of -1 puts the computed end time 1.5 seconds into the past, so the tween counts as
  // finished although its progress is 0.
  const tween = { totalProgress: () => 0, totalDuration: () => -1, delay: () => 0 };
  Resolution.registerAnimation(tween);
  // 10 FPS means each sixth frame, thus 60 / 6 = 10 drawn frames. The 30 frames before the
  // measurement let the old counter run out.
  Resolution.setFPSWhenInactive(10);
  frames(30);
  expect(drawnOf(60)).toBe(10);
  stage.active = true;
  expect(drawnOf(10)).toBe(10);
});

test('the stage adapts when the page moves to a screen with another pixel ratio', () => {
  const ratios: number[] = [];
  stage.addEvent('dpiChanged', () => void ratios.push(stage.devicePixelRatio));
  // The repeated 2 must not raise a second event, and 1.23456 comes back from the stage rounded to
  // four digits.
  for (const ratio of [2, 2, 1.23456, 1]) {
    vi.stubGlobal('devicePixelRatio', ratio);
    frames(2);
  }
  expect(ratios).toEqual([2, 1.2346, 1]);
});
