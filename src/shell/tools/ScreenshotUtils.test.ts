// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { CanvasUtils } from '../../assets/images/CanvasUtils';
import { AppInfo } from '../../core/environment/AppInfo';
import { EventCaller } from '../../core/events/EventCaller';
import { Resolution } from '../../display/stage/Resolution';
import { ScreenshotUtils } from './ScreenshotUtils';

/**
 * In page pixels. The stage below has a ratio of 2, so the picture must be twice this size.
 */
const AREA = { x: 10, y: 20, width: 300, height: 200 };
const ADDRESS = 'data:image/png;base64,AA';
/**
 * One log for drawn frames, copied areas and saved files, so that a test can check their order.
 */
const steps: unknown[] = [];

const share = (area = AREA) => ScreenshotUtils.shareScreenshot(area, 'Alpha 1.png');
/**
 * Returns a function, so that the promise is rejected only when the code under test calls it. The
 * name is set because `shareScreenshot` tells a cancelled share from a refused one by it.
 */
const failure = (name: string) => () => Promise.reject(Object.assign(new Error(name), { name }));

beforeEach(() => {
  const canvas = HTMLCanvasElement.prototype;
  const stage = {
    devicePixelRatio: 2,
    renderer: { canvas: 'stage' },
    requestRender: () => steps.push('drawn'),
  };
  // The array is shared by the tests, so it is emptied in place.
  steps.length = 0;
  // Saving a file starts a timer of a minute that revokes the address. With fake timers it doesn't
  // outlive the test.
  vi.useFakeTimers();
  vi.spyOn(Resolution, 'stage', 'get').mockReturnValue(stage as never);
  vi.spyOn(canvas, 'getContext').mockReturnValue({
    drawImage: (...all: unknown[]) => steps.push(all),
  } as never);
  vi.spyOn(CanvasUtils, 'readable', 'get').mockReturnValue(true);
  vi.spyOn(canvas, 'toDataURL').mockReturnValue(ADDRESS);
  // An empty canvas gives null, as in a browser. This needs a `function`, because `this` is the
  // canvas.
  vi.spyOn(canvas, 'toBlob').mockImplementation(function (this: HTMLCanvasElement, done) {
    done(this.width ? new Blob(['png']) : null);
  });
  vi.spyOn(URL, 'createObjectURL').mockReturnValue('blob:1');
  vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (this: HTMLAnchorElement) {
    steps.push(`saved ${this.download}`);
  });
  // `new Object(data)` returns `data` itself, which is enough for a clipboard that never reads the
  // item.
  vi.stubGlobal('ClipboardItem', Object);
});

afterEach(() => {
  // Set by plain assignment, so restoring the mocks wouldn't reset it.
  AppInfo.isContainer3D = false;
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

it('copies a new frame in device pixels', () => {
  expect(ScreenshotUtils.makeScreenshot(AREA)).toMatchObject({ width: 600, height: 400 });
  // The frame must come before the copy. The area 10, 20, 300, 200 becomes 20, 40, 600, 400 at the
  // ratio of 2.
  expect(steps).toEqual(['drawn', ['stage', 20, 40, 600, 400, 0, 0, 600, 400]]);
});

it('fails on an empty rectangle, and in a browser that would save noise', async () => {
  // A width of 0 makes `toBlob` give null. In the second case there is a blob, but the canvas
  // isn't readable.
  expect(await share({ ...AREA, width: 0 })).toBe(0);
  vi.spyOn(CanvasUtils, 'readable', 'get').mockReturnValue(false);
  expect(await share()).toBe(0);
});

it.each([
  ['succeeds', () => Promise.resolve(), 1],
  ['is cancelled', failure('AbortError'), 3],
  ['is refused', failure('NotAllowedError'), 0],
])("returns a result if the browser's share %s", async (_name, answer, result) => {
  const sheet = vi.fn((_data: ShareData) => answer());
  vi.spyOn(AppInfo, 'shareImageAvailable').mockReturnValue(true);
  vi.stubGlobal('navigator', { share: sheet });
  expect(await share()).toBe(result);
  expect(sheet.mock.lastCall![0].files).toMatchObject([{ name: 'Alpha 1.png', type: 'image/png' }]);
});

it.each([
  ['a clipboard', {}, { write: () => Promise.resolve() }, 2],
  ['a clipboard that refuses', {}, { write: failure('NotAllowedError') }, 1],
  ['no clipboard', {}, undefined, 1],
  ['a clipboard that accepts no pictures', { firefox: true }, { write: failure('TypeError') }, 1],
])("saves a file if the browser can't share, with %s", async (_name, browser, clipboard, result) => {
  vi.spyOn(AppInfo, 'shareImageAvailable').mockReturnValue(false);
  vi.spyOn(AppInfo, 'browser', 'get').mockReturnValue(browser as never);
  vi.stubGlobal('navigator', { clipboard });
  // The file is saved before the clipboard is tried, so a refusal lowers the result from 2 to 1
  // but not to 0. The null shows that the temporary link has left the document.
  expect([await share(), steps.at(-1), document.querySelector('a')]).toEqual([
    result,
    'saved Alpha 1.png',
    null,
  ]);
});

it.each([
  ['complete', 1],
  ['error', 0],
])("returns the result of %s from a phone's share sheet", async (event, result) => {
  const sheet = new EventCaller();
  // Raises the event inside the call itself, so the result arrives only if the listeners were
  // added before `socialShare`.
  const socialShare = vi.fn(() => sheet.callEvent(event));
  AppInfo.isContainer3D = true;
  vi.stubGlobal('Container3D', { socialSharingManager: Object.assign(sheet, { socialShare }) });
  expect([await share(), socialShare.mock.calls]).toEqual([result, [[ADDRESS]]]);
});
