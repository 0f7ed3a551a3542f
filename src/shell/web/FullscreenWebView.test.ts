// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Padding } from '../../core/geometry/Padding';
import { useTestStage } from '../../framework/components/testStage';
import { FullscreenWebView } from './FullscreenWebView';
import { WebCall } from './WebCall';

let web: FullscreenWebView;
let events: string[];
/** The element is not in the document, so that its frames load nothing. */
let page: HTMLElement;

const frames = () => [...page.querySelectorAll('iframe')];
/**
 * "instantly" opens the page without a timeline, so the events follow in the same call.
 */
const show = (name: string, animation: 'instantly' | 'manual' = 'instantly') =>
  web.navigate({ url: `https://site.test/${name}`, animation });
/**
 * No frame loads here. When the limit passes, the view treats the page as loaded.
 */
const passLimit = () => vi.advanceTimersByTime(FullscreenWebView.TIME_TO_LOAD);

beforeEach(() => {
  vi.useFakeTimers();
  useTestStage();
  const element = () => document.createElement('div');
  page = element();
  web = new FullscreenWebView(page, element(), element(), new Padding());
  events = [];
  for (const type of Object.values(WebCall)) web.addEvent(type, () => events.push(type));
});

afterEach(() => {
  // Closing ends a pending load limit while the timers are still fake.
  web.close('instantly');
  vi.useRealTimers();
});

test.each([
  ['has failed', () => (show('first'), frames()[0]!.dispatchEvent(new Event('error')))],
  ['waits for `open`', () => (show('first', 'manual'), passLimit())],
])('a page replaces one that %s, and is shown', (_name, leaveFirst) => {
  // The first page ends as failed or held, not open, so the next one removes its frame instead of
  // keeping it below.
  leaveFirst();
  expect(web.opened).toBe(false);
  events = [];
  show('second');
  passLimit();
  expect(events).toEqual(['startLoading', 'prepare', 'stopLoading', 'opened', 'stopSwitching']);
  expect(frames().map(frame => frame.src)).toEqual(['https://site.test/second']);
});

test('a page that replaces one during its loading is not locked', () => {
  show('logIn');
  web.lock();
  // During loading the view reuses the frame and changes only its address. That is why there is
  // one `startLoading` and one frame, and why the lock has to be lifted.
  show('news');
  expect(events).toEqual(['startLoading', 'prepare']);
  expect(frames().map(({ src, style }) => [src, style.pointerEvents])).toEqual([
    ['https://site.test/news', ''],
  ]);
});

test('closing during the switch to the next page removes both pages', () => {
  show('first');
  passLimit();
  show('second');
  // The open page stays until the next one has opened.
  expect(frames()).toHaveLength(2);
  events = [];
  web.close();
  // The second page is still loading, so closing takes the cancelling path: no animation and no
  // `stopSwitching`.
  expect(events).toEqual(['stopLoading', 'closed']);
  expect(frames()).toEqual([]);
});
