/*
 * Tests which service gets an event and what exactly it receives. The fake `gtag` and the fake
 * push service record their calls, and the tests compare complete call lists, so an unexpected
 * extra event fails as well.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { AppInfo } from '../environment/AppInfo';
import { AnalyticsManager, type PushAnalytics } from './AnalyticsManager';
import { GATracker } from './GATracker';

const gtag = vi.fn();

beforeEach(() => {
  vi.spyOn(console, 'log').mockReturnValue();
  // `mockClear` returns the mock itself, so this line empties its call list and installs it at
  // once.
  vi.stubGlobal('gtag', gtag.mockClear());
  GATracker.created = true;
});

afterEach(() => {
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
  // These are plain static fields that restoring mocks doesn't reset. Left as they are, they would
  // change the route of events in the next test.
  GATracker.created = AppInfo.isContainer3D = false;
  AnalyticsManager.fcmService = undefined;
});

it('sends events to the page tag only while the tag is on', () => {
  AnalyticsManager.trackEventGA('Server Error', 'text', '');
  AnalyticsManager.trackEventGA('Table', 'text', 'label', 0);
  AnalyticsManager.trackTiming('site', 60_000, 'FPS');
  GATracker.created = false;
  AnalyticsManager.trackException('broken');
  // Drops the first argument, the command "event". The exception is missing from the list because
  // the tag was off by then.
  expect(gtag.mock.calls.map(([, ...event]) => event)).toEqual([
    ['event', { eventCategory: 'Server Error', eventAction: 'text' }],
    ['event', { eventCategory: 'Table', eventAction: 'text', eventLabel: 'label', eventValue: 0 }],
    ['timing', { timingCategory: 'site', timingValue: 60_000, timingVar: 'FPS' }],
  ]);
});

it('sends events to the push service inside the phone container', () => {
  const service = { track: vi.fn(), trackTiming: vi.fn() };
  AnalyticsManager.fcmService = service as unknown as PushAnalytics;
  AnalyticsManager.trackEventFB('page_action');
  // The push service is set but the container flag isn't, so the event is dropped.
  expect(service.track).not.toHaveBeenCalled();
  AppInfo.isContainer3D = true;
  AnalyticsManager.trackEventFB('page_action', { action: 'a' });
  AnalyticsManager.trackTiming('site', 1);
  expect(service.track.mock.calls).toEqual([['page_action', { action: 'a' }]]);
  // The page's tag is on in this test, yet it gets nothing, because the push service takes
  // precedence.
  expect([AnalyticsManager.version, gtag.mock.calls]).toEqual(['-', []]);
});

it('reads the campaign from the query of the page address, without the fragment', () => {
  GATracker.setCampaignParams('https://a.example/?x=1&utm_source=news&utm_id=5#top');
  // The `utm_source` behind "#" must not be read. The address on the next line has no query and
  // sends no event.
  GATracker.setDimensions('https://a.example/?utm_medium=mail#?utm_source=x');
  GATracker.setCampaignParams('https://a.example/');
  expect(gtag.mock.calls).toEqual([
    ['event', 'campaign', { hitType: 'pageview', campaignSource: 'news', campaignId: '5' }],
    ['event', 'dimensions', { hitType: 'pageview', dimension4: 'mail' }],
  ]);
});

// In the second row the code is cut to 9 characters, and the message loses its tags, "#" and "!".
it.each([
  ['1014', 'any', 'Number of unsuccessful logins has been exceeded'],
  ['1234567890', 'Not <b>enough</b> #chips!', '123456789][Not enough chips'],
  [null, 'Über 5', 'Über 5'],
  ['7', '', '7'],
  [undefined, undefined, ''],
])('labels the error %s %s', (code, message, label) => {
  expect(AnalyticsManager.formatError(code, message)).toBe(label);
});
