// @vitest-environment happy-dom
import { gsap } from 'gsap';
import { expect, test, vi } from 'vitest';
import { EventCaller } from '../../core/events/EventCaller';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Padding } from '../../core/geometry/Padding';
import { useTestStage } from '../../framework/components/testStage';
import type { IApplication } from '../../shell/pages/IApplication';
import { FullscreenWebView } from '../../shell/web/FullscreenWebView';
import { showNews } from './showNews';

test('news stay open until the player closes them, even if they open while a login page slides in', () => {
  vi.useFakeTimers();
  useTestStage();
  const element = () => document.createElement('div');
  const web = new FullscreenWebView(element(), element(), element(), new Padding());
  const processSwitching = vi.fn();
  const application = Object.assign(new EventCaller(), { waitingToSwitch: false, processSwitching });

  // Fake timers let the login page reach its slide at a chosen moment: once TIME_TO_LOAD has
  // passed, it is still switching.
  web.navigate('https://site.test/login');
  vi.advanceTimersByTime(FullscreenWebView.TIME_TO_LOAD);
  expect(web.switching).toBe(true);
  web.navigate({ url: 'https://site.test/news', animation: 'manual', close: 'front' });
  // showNews() only subscribes here. waitingToSwitch is still false, so a page that stops loading
  // can't bring the lobby in yet.
  showNews(web, application as unknown as IApplication);
  // Finishes the running slide at once. What the login page left behind must not close the news
  // that replaced it.
  for (const animation of gsap.globalTimeline.getChildren()) animation.totalProgress(1);
  expect(web.opened).toBe(true);

  // The flag must be set before the event, because tryOpen() reads it and returns early if the
  // lobby isn't waiting.
  application.waitingToSwitch = true;
  application.callEvent(SimpleCall.WAITING);
  expect(processSwitching).toHaveBeenCalledExactlyOnceWith('instantly');
  expect([web.opened, web.active?.url]).toEqual([true, 'https://site.test/news']);
  web.close('instantly');
  vi.useRealTimers();
});
