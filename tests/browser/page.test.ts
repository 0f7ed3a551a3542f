/*
 * Runs the built client in Chromium against a local server, and checks that it starts, that it
 * starts again without its server, and that the player sees an error if something essential fails.
 * The tests share one browser, but each opens its own context, so stored data and service workers
 * don't pass from one test to the next. Faults come from outside the client: routes that abort or
 * replace answers, and scripts that change the page's globals. Both must be in place before
 * `goto`, or the client could already have passed the point that they change.
 */
import type { Browser, Page, Route } from 'playwright-core';
import { afterAll, afterEach, beforeAll, expect, test } from 'vitest';
import type { Practice } from '../../practice/startPractice';
import { colorAt, openBrowser, PHONE } from './browser';
import { runFirst, switchDrawingOff } from './drawing';
import { faultsOf } from './faults';
import { serveClient } from './serve';

let browser: Browser;
let server: Practice;
beforeAll(async () => {
  browser = await openBrowser();
  server = await serveClient();
});
// Open pages continue to draw, which is slow without a graphics card.
afterEach(async () => void (await Promise.all(browser.contexts().map(context => context.close()))));
afterAll(async () => {
  await browser.close();
  await server.close();
});

/**
 * By default, Playwright waits until an element is visible. With `attached`, it is enough that the
 * canvas is in the document.
 */
const started = (page: Page) => page.waitForSelector('#application canvas#main', { state: 'attached' });

test('the page starts the client, and can do it again without a network', async () => {
  // This test stops its server, so it can't use the shared one, which later tests still need.
  const { url, close } = await serveClient();
  const context = await browser.newContext(PHONE);
  const page = await context.newPage();
  const lines: string[] = [];
  page.on('console', message => lines.push(message.text()));
  await page.goto(url);
  await started(page);
  expect(lines.filter(line => line.includes('Content Security Policy'))).toEqual([]);
  // The client's log contains the page's messages.
  expect(lines.join('\n')).toMatch(
    /Add script launcher\.js[^]*loading js app\.js\?version=\d+_\d+_\d+[^]*\[INFO\].*Scripts are loaded/,
  );

  // The server still answers during this reload. Only the reload after `close` has to manage
  // without it.
  await page.reload();
  await started(page);
  await close();
  await page.reload();
  await started(page);
});

test('the client loads all packs without an error, and can play sounds after the first touch', async () => {
  const context = await browser.newContext(PHONE);
  await switchDrawingOff(context);
  await runFirst(context, () => {
    const { resume } = AudioContext.prototype;
    AudioContext.prototype.resume = function () {
      // The browser sets `isActive` for a short time after a real touch or click. A call to
      // `resume` at any other moment logs nothing, so the wait for this message at the end would
      // time out.
      if (navigator.userActivation.isActive) console.log('Sound resumes in a touch');
      return resume.call(this);
    };
  });
  const page = await context.newPage();
  const complaints = faultsOf(page);
  // The wait begins together with the navigation. If it began after `goto`, the message could
  // already be gone.
  await Promise.all([
    page.waitForEvent('console', message => message.text().includes('Poker application created')),
    page.goto(server.url),
  ]);
  expect(complaints).toEqual([]);
  // The launcher screen covers the page's own spinner.
  expect(await page.$('#launcher')).toBeNull();
  expect(await colorAt(page, 10, 800)).not.toBe(0);
  // Not awaited yet, because the message only comes after the tap below. Listening has to start
  // first.
  const sounds = page.waitForEvent('console', message => message.text().includes('in a touch'));
  await page.touchscreen.tap(10, 10);
  await sounds;
});

test('classes keep their names in the built client, because styles and layouts use them', async () => {
  const page = await (await browser.newContext({ ...PHONE, serviceWorkers: 'block' })).newPage();
  // The renderer reports itself to developer tools.
  await page.addInitScript(() => {
    const renderers: unknown[] = [];
    // PixiJS calls this hook with a renderer that it creates. The hook therefore has to exist
    // before the client's scripts run.
    Object.assign(globalThis, { renderers, __PIXI_RENDERER_INIT__: (made: unknown) => renderers.push(made) });
  });
  await page.goto(server.url);
  await page.waitForSelector('#launcher', { state: 'detached' });
  const names = await page.evaluate(() => {
    type Shown = { children: Shown[]; toClassName?: () => string };
    const { renderers } = globalThis as unknown as { renderers: { lastObjectRendered?: Shown }[] };
    const shown = renderers.flatMap(({ lastObjectRendered }) => lastObjectRendered ?? []);
    // The loop also reaches the children that it appends, because an array's iterator checks the
    // length at each step. One pass thus visits the whole tree, level by level.
    for (const { children } of shown) shown.push(...children);
    return shown.map(object => object.toClassName?.());
  });
  expect(names).toEqual(expect.arrayContaining(['PokerLauncher', 'CompositeText']));
});

test('with an analytics id, the client reports the campaign in the address, and the frame rate each hour', async () => {
  const page = await (await browser.newContext({ ...PHONE, serviceWorkers: 'block' })).newPage();
  // Replaces the page's timers before the client sets any, so that `fastForward` can move them
  // later.
  await page.clock.install();
  await page.addInitScript(() => {
    let data: object;
    // Whatever assigns `BuildData` on the page ends up in this setter, which keeps the given
    // members and adds the id.
    const set = (built: object) => void (data = { ...built, gtag: 'G-1' });
    Object.defineProperty(globalThis, 'BuildData', { get: () => data, set });
    globalThis.gtag = (...command) => console.log(JSON.stringify(command));
  });
  const lines: string[] = [];
  page.on('console', message => lines.push(message.text()));
  // The fragment after the campaign must not become part of its name: the event below contains
  // exactly `mail`.
  await page.goto(`${server.url}?utm_source=mail#top`);
  await expect.poll(() => lines.join('\n')).toContain('[application] Gtag active « 4.0 »');
  expect(lines).toContain('["event","campaign",{"hitType":"pageview","campaignSource":"mail"}]');
  await started(page);
  // One hour and one second, so that an hourly timer is due without a real wait.
  await page.clock.fastForward('01:00:01');
  await expect.poll(() => lines.join('\n')).toMatch(/\["event","timing",\{.*"timingVar":"FPS"/);
});

test("the client starts even if a font can't be loaded", async () => {
  // Playwright's routes don't see requests that a service worker answers. Without the block, the
  // font could arrive in spite of the route.
  const page = await (await browser.newContext({ ...PHONE, serviceWorkers: 'block' })).newPage();
  await page.route(/\.woff2/, route => route.abort());
  await page.goto(server.url);
  await started(page);
});

test("the player sees an error if a script can't be loaded", async () => {
  const page = await (await browser.newContext({ ...PHONE, serviceWorkers: 'block' })).newPage();
  await page.route(/app\.js/, route => route.abort());
  await page.goto(server.url);
  await page.waitForSelector('text=Please check connection');
  expect(await page.$('#launcher')).toBeNull();
});

test.each([
  ["can't be loaded", (route: Route) => route.abort()],
  ['is empty', (route: Route) => route.fulfill({ json: { config: {} } })],
])('the player sees an error if a configuration %s', async (_name, answer) => {
  const page = await (await browser.newContext({ ...PHONE, serviceWorkers: 'block' })).newPage();
  await page.route('**/com/config.json*', answer);
  await page.goto(server.url);
  await page.waitForSelector('text=Application initialization fail!');
  expect(await page.$('#launcher')).toBeNull();
});

test("the player sees an error if the browser can't draw", async () => {
  const page = await (await browser.newContext({ ...PHONE, serviceWorkers: 'block' })).newPage();
  // A browser also returns null from `getContext` if it doesn't support the requested kind of
  // drawing.
  await page.addInitScript(() => void (HTMLCanvasElement.prototype.getContext = () => null));
  await page.goto(server.url);
  await page.waitForSelector('text=turn on WebGL');
});
