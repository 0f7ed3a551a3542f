// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest';
import { AppInfo } from '../../core/environment/AppInfo';
import { CoreClientType } from '../../core/environment/CoreClientType';
import { EventCaller } from '../../core/events/EventCaller';
import { QVLog } from '../../core/log/QVLog';
import type { CanvasStage } from './CanvasStage';
import { FullScreen } from './FullScreen';
import { newSizingState } from './sizing';

test('if a request is refused, the page does not change and the player is not asked again', async () => {
  vi.spyOn(console, 'log').mockReturnValue();
  const error = vi.spyOn(QVLog, 'error').mockReturnValue();
  // The client type matters, because a refusal only withdraws the mode if `AppInfo.mobile` is
  // true.
  AppInfo.construct(CoreClientType.MOBILE, 's1', 'Test');
  const ask = vi.fn(() => Promise.reject(new TypeError('denied')));
  document.documentElement.requestFullscreen = ask;
  const application = document.createElement('div');
  const stage = Object.assign(new EventCaller(), { application, fullscreenAvailable: false });
  const screen = new FullScreen(stage as unknown as CanvasStage, newSizingState());
  screen.setupAndroid();
  expect(stage.fullscreenAvailable).toBe(true);
  application.click();
  // The click listener doesn't hand out its promise, so the test polls until the caught rejection
  // is logged.
  await expect.poll(() => error).toHaveBeenCalled();
  expect([screen.active, screen.withdrawn, stage.fullscreenAvailable]).toEqual([false, true, false]);
  // The refusal has removed the click listener, and the direct call returns early because of
  // `withdrawn`. Neither way may ask the browser again, so the count stays at one.
  application.click();
  await screen.switch(true);
  expect(ask).toHaveBeenCalledOnce();
});
