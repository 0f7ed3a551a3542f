/*
 * Checks the stage in a real browser: its size and canvases, the events that touches and the mouse
 * cause, and that it rests while nothing changes. Typically, a test opens a gallery entry,
 * attaches listeners with `record`, sends input through Playwright or the DevTools protocol, and
 * reads the log with `recorded`. The log lives on the page's `window`, because functions given to
 * `evaluate` run there and can't reach variables of the test. Reading also empties it, so an
 * expectation covers what has happened since the last reading. Where the visible result counts,
 * the tests compare pixel colours.
 */
import type { Container } from 'pixi.js';
import type { Browser, CDPSession, Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { ClickData } from '../../src/display/objects/ClickData';
import type { InteractiveContainer } from '../../src/display/objects/InteractiveContainer';
import { colorAt, colorsAt, openBrowser, openGallery, PHONE, retirePage } from './browser';

let browser: Browser;
beforeAll(async () => void (browser = await openBrowser()));
afterAll(() => browser.close());

/** Records events of the stage, or of the entry's first object, on the page. */
const record = (page: Page, target: 'stage' | 'object', types: string[]) =>
  page.evaluate(
    ([target, types]) => {
      const { stage } = window.gallery;
      // Each call of `record` starts a new log. Listeners of an earlier call keep their old array,
      // which `recorded` no longer reads.
      const log: string[] = ((window as { log?: string[] }).log = []);
      const caller =
        target === 'stage' ? stage : (stage.getContainer().children[0]!.children[0] as typeof stage);
      for (const type of types) {
        caller.addEvent(
          type,
          (_type: string, _target: unknown, data: { stageX?: number; stageY?: number }) => {
            // Events without a position are logged by name alone, such as `mouseClickClamp` or
            // `orientation`.
            log.push(data?.stageX === undefined ? type : `${type} ${data.stageX} ${data.stageY}`);
          },
        );
      }
    },
    [target, types] as const,
  );

/**
 * Empties the array in place instead of replacing it, because the listeners hold a reference to
 * this array and continue to write to it.
 */
const recorded = (page: Page) => page.evaluate(() => (window as { log?: string[] }).log!.splice(0));

/**
 * Changes size and orientation in one command, as a real rotation does. 844 x 390 becomes
 * landscape with an angle of 90 degrees.
 */
const turn = (session: CDPSession, width: number, height: number) =>
  session.send('Emulation.setDeviceMetricsOverride', {
    width,
    height,
    screenWidth: width,
    screenHeight: height,
    deviceScaleFactor: 1,
    mobile: true,
    screenOrientation:
      width > height ? { type: 'landscapePrimary', angle: 90 } : { type: 'portraitPrimary', angle: 0 },
  });

test('a phone shows the scene in its own proportions, even after a rotation', async () => {
  const page = await openGallery(browser, '', {
    viewport: { width: 390, height: 844 },
    screen: { width: 390, height: 844 },
    isMobile: true,
    hasTouch: true,
  });
  const scene = () =>
    page.evaluate(() => {
      const { width, height, orientation } = window.gallery.resolution;
      return [width, height, orientation];
    });
  // The short side has 720 units. The long side follows from the proportions of the screen: 844 *
  // 720 / 390 = 1558.2, rounded to 1558.
  expect(await scene()).toEqual([720, 1558, 'Portrait']);
  const surfaces = await page.$$eval('canvas', all =>
    all.map(({ id, style }) => [id, style.zIndex, style.display]),
  );
  expect(surfaces).toEqual([
    ['main', '10', ''],
    ['web', '110', 'none'],
    ['overlay', '210', 'none'],
  ]);

  await record(page, 'stage', [
    'realOrientation',
    'orientation',
    'rAlign',
    'rResizeStop',
    'rScale',
    'rStageResize',
  ]);
  await turn(await page.context().newCDPSession(page), 844, 390);
  await page.waitForFunction(() => window.gallery.resolution.orientation === 'Landscape');
  // The order counts too. `rScale` is recorded but must not appear: the short side has 390 pixels
  // before and after the turn, so the scale stays the same.
  expect(await recorded(page)).toEqual([
    'realOrientation',
    'orientation',
    'rAlign',
    'rResizeStop',
    'rStageResize',
  ]);
  expect(await scene()).toEqual([1558, 720, 'Landscape']);
});

test('classes keep their names in the built client, because styles use them', async () => {
  const page = await openGallery(browser, 'stage-pointer');
  const names = await page.evaluate(() => {
    const { stage } = window.gallery;
    return [String(stage), stage.constructor.name, stage.getContainer().children[0]!.label];
  });
  expect(names).toEqual([
    '[- CanvasStage -]',
    'CanvasStage',
    expect.stringMatching(/^InteractiveContainer#C\d+$/),
  ]);
});

// If the page is slow for a moment, a tap looks like a long press. Therefore, there are retries.
test('touches press, click and hold', { retry: 2 }, async () => {
  const page = await openGallery(browser, 'stage-pointer');
  const session = await page.context().newCDPSession(page);
  /** Taps with the given times in seconds. Only these times count, even if the page is slow. */
  const tap = async (from: number, to: number) => {
    const touchPoints = [{ x: 195, y: 422 }];
    await session.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints, timestamp: from });
    // The timestamps decide how long the touch lasts, but the page also needs this real time,
    // because a long press is reported while the finger is still down.
    await page.waitForTimeout((to - from) * 1000);
    await session.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [], timestamp: to });
  };
  await record(page, 'object', [
    'mouseDown',
    'mouseUp',
    'mouseClick',
    'mouseClickDouble',
    'mouseClickClamp',
    'mouseMove',
  ]);
  // The tap in page pixels, (195, 422), converted to layout units. The values fit a scale of 390 /
  // 720 rounded to 0.542: 195 / 0.542 = 359.78 and 422 / 0.542 = 778.6.
  const at = '359.78 778.6';
  const click = [`mouseDown ${at}`, `mouseUp ${at}`, `mouseClick ${at}`];

  const now = Date.now() / 1000;
  await tap(now, now + 0.01);
  // Starts 0.09 seconds after the first tap ended, close enough for a double click. Both taps
  // still count as clicks of their own, and the double click comes last.
  await tap(now + 0.1, now + 0.11);
  expect(await recorded(page)).toEqual([...click, ...click, `mouseClickDouble ${at}`]);

  // Starts 0.89 seconds after the previous tap ended, so the two don't form a double click. It
  // lasts 0.6 seconds, which is long enough for `mouseClickClamp` to come before `mouseUp`. A
  // normal click still follows.
  await tap(now + 1, now + 1.6);
  expect(await recorded(page)).toEqual([click[0], 'mouseClickClamp', click[1], click[2]]);
});

test.each([1, 2.625])('upper layers only take input where something is visible, at ratio %d', async ratio => {
  const page = await openGallery(browser, 'stage-layers', { ...PHONE, deviceScaleFactor: ratio });
  const frames = () => page.evaluate(() => window.gallery.frames(3));
  // Shows or removes the web page between the layers. False is stored as null. The frames
  // afterwards let the stage apply the change before a test reads colours or taps.
  const web = (active: boolean) =>
    page.evaluate(active => void (window.gallery.web.active = active || null), active).then(frames);
  const overlay = { x: 120, y: 280 };
  const main = { x: 120, y: 80 };
  const colors = () => colorsAt(page, main, overlay);
  const before = await colors();

  // A web page is between the layers, so each layer has its own canvas.
  await web(true);
  // Splitting the layers into several canvases must not change the picture.
  expect(await colors()).toEqual(before);
  // The overlay's canvas lies higher, but shows nothing at this point, so the browser has to find
  // the main canvas through it.
  expect(await page.evaluate(() => document.elementFromPoint(120, 80)!.id)).toBe('main');
  await page.touchscreen.tap(overlay.x, overlay.y);
  await page.touchscreen.tap(main.x, main.y);
  await frames();
  const faded = await colors();
  expect(faded[0]).not.toBe(before[0]);
  expect(faded[1]).not.toBe(before[1]);

  await web(false);
  // The colours that the taps have changed must survive the return to a single canvas.
  expect(await colors()).toEqual(faded);
  await page.touchscreen.tap(overlay.x, overlay.y);
  await frames();
  // The second tap on the overlay's object restores its first colour. The object in the main layer
  // wasn't touched again and stays faded.
  expect(await colors()).toEqual([faded[0], before[1]]);
});

test('a listener can stop an event from reaching the parents', async () => {
  const page = await openGallery(browser, 'stage-pointer');
  await record(page, 'stage', ['mouseDown', 'mouseUp']);
  await page.evaluate(() => {
    const { stage } = window.gallery;
    const field = stage.getContainer().children[0]!.children[0] as typeof stage;
    // Only `mouseDown` is stopped, and only at the field. The stage listens to both events, so the
    // `mouseUp` events show that the input did arrive.
    field.addEvent('mouseDown', (_type: string, _target: unknown, data: ClickData) => data.stopPropagation());
  });
  await page.touchscreen.tap(195, 422);
  await page.mouse.click(195, 422);
  // One entry comes from the touch and one from the mouse, so stopping works for both kinds of
  // input.
  expect(await recorded(page)).toEqual(['mouseUp 359.78 778.6', 'mouseUp 359.78 778.6']);
});

test('the pointer leaves the stage at the edge of the window, but not between layers', async () => {
  const page = await openGallery(browser, 'stage-layers');
  await record(page, 'stage', ['mouseLeave']);
  // Moves down across the layers and back, without leaving the window.
  for (const y of [80, 180, 280, 80]) await page.mouse.move(120, y);
  expect(await recorded(page)).toEqual([]);
  await page.mouse.move(120, -10);
  expect(await recorded(page)).toEqual([expect.stringContaining('mouseLeave')]);
});

test('an object that listens to a resting pointer receives the state of the mouse button', async () => {
  const page = await openGallery(browser, 'stage-pointer');
  // The empty list attaches no listener. The call is needed because it creates the log that the
  // listener below writes to.
  await record(page, 'object', []);
  await page.evaluate(() => {
    const { stage } = window.gallery;
    const { log } = window as { log?: string[] };
    const field = stage.getContainer().children[0]!.children[0] as InteractiveContainer;
    field.addEvent('mouseMove', (_type: string, _target: unknown, data: ClickData) => {
      log!.push(data.buttonDown ? 'down' : 'up');
    });
    field.checkEventMode();
  });
  const resting = async () => {
    // Drops the entries from before, which may contain the previous state of the button.
    await recorded(page);
    // The pointer doesn't move during this wait, so the new entries come from repeated events of a
    // resting pointer. Two of them show that the events go on.
    await page.waitForFunction(() => (window as { log?: string[] }).log!.length > 1);
    return [...new Set(await recorded(page))];
  };
  await page.mouse.move(195, 422);
  expect(await resting()).toEqual(['up']);
  await page.mouse.down();
  expect(await resting()).toEqual(['down']);
  // No step releases the mouse button, so the page is left with the button down.
  retirePage();
});

test('an object that moves away from a resting pointer gets a "mouseOut"', async () => {
  const page = await openGallery(browser, 'stage-pointer');
  await record(page, 'object', ['mouseOver', 'mouseOut']);
  await page.mouse.move(195, 422);
  // Moves the object far below the visible area while the pointer stays where it is. The stage has
  // to notice this without any input from the mouse.
  await page.evaluate(() => void (window.gallery.stage.getContainer().children[0]!.children[0]!.y = 9000));
  await page.waitForFunction(() => (window as { log?: string[] }).log!.length > 1);
  expect(await recorded(page)).toEqual([
    expect.stringContaining('mouseOver'),
    expect.stringContaining('mouseOut'),
  ]);
});

test('a tap requests fullscreen once, a swipe never does', async () => {
  const page = await openGallery(browser, 'stage-pointer', { ...PHONE, isMobile: true });
  await record(page, 'object', ['mouseUp']);
  await page.evaluate(() => {
    const { log } = window as { log?: string[] };
    // A phone needs some time to respond.
    document.documentElement.requestFullscreen = () => new Promise(() => void log!.push('asked'));
    window.gallery.resolution.setupFullScreenAndroid();
  });
  // Waits some frames, so that a late second request would be counted as well. Reading empties the
  // log, so each call counts from zero.
  const asked = async () => {
    await page.evaluate(() => window.gallery.frames(5));
    return (await recorded(page)).filter(line => line === 'asked').length;
  };
  await page.touchscreen.tap(195, 422);
  expect(await asked()).toBe(1);

  const session = await page.context().newCDPSession(page);
  await session.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x: 195, y: 422 }] });
  // The finger moves up by 222 pixels before it leaves the screen, so this is a swipe and not a
  // tap.
  await session.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: [{ x: 195, y: 200 }] });
  await session.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
  expect(await asked()).toBe(0);
});

test('without a change, nothing is laid out or drawn again', async () => {
  const page = await openGallery(browser);
  /** Makes every object on the stage record its hooks. */
  const watch = () =>
    page.evaluate(async () => {
      const { stage, still } = window.gallery;
      // Work that is left from showing the entry has to end before the hooks are replaced.
      // Otherwise it would be logged as a needless redraw.
      await still();
      const log: string[] = ((window as { log?: string[] }).log = []);
      const visit = (object: Container): void => {
        const hooks = object as unknown as Record<string, ((...args: unknown[]) => void) | undefined>;
        for (const name of ['redraw', 'drawSize', 'drawPosition', 'drawVisibility']) {
          const hook = hooks[name];
          if (!hook) continue;
          // Sets the wrapper on the object itself, where it hides the method of the class. Other
          // objects stay as they are, and an object that is created after this visit isn't
          // watched.
          hooks[name] = (...args) => {
            log.push(`${object.constructor.name}.${name}`);
            // Calls the original with the object as `this`, so the object still works normally
            // while it is watched.
            hook.apply(object, args);
          };
        }
        object.children.forEach(visit);
      };
      visit(stage);
    });
  const worked = async () => {
    await page.evaluate(() => window.gallery.frames(10));
    // Removes repetitions, so that a failure lists each class and hook once instead of once per
    // frame.
    return [...new Set(await recorded(page))];
  };
  // One of the screens has a countdown. A fixed date stops its text from changing.
  await page.evaluate(now => void (Date.now = () => now), Date.now());
  for (const name of ['screen-table', 'screen-xml']) {
    await page.evaluate(name => window.gallery.show(name), name);
    await watch();
    // Longer than a second, so that work which a timer does once per second would also be noticed.
    await page.waitForTimeout(1200);
    expect(await worked(), name).toEqual([]);
  }
  // The check of the check: a new window size has to cause a redraw. If the hooks didn't record
  // anything, the empty lists above would prove nothing.
  await page.setViewportSize({ width: 844, height: 390 });
  await expect.poll(worked).toContainEqual(expect.stringMatching(/redraw$/));
});

test('a desktop window shows its background colour in empty areas, and nothing outside the used area', async () => {
  const page = await openGallery(browser, 'stage-layers', PHONE, '?client=desktop');
  const MAIN = 0x2f6fa3;
  const COLOR = 0x0b1015;
  expect(await colorsAt(page, { x: 80, y: 60 }, { x: 80, y: 400 })).toEqual([MAIN, COLOR]);
  await page.evaluate(() => {
    const { resolution, frames } = window.gallery;
    // The used area is now 234 pixels high and centred: it begins at (844 - 234) / 2 = 305 and
    // ends at 539. Therefore, 500 is inside and 550 is below it, although the button would reach
    // that far.
    resolution.scaleType = resolution.SCALE_TYPE_CONSTRAIN;
    return frames(3);
  });
  // The used area is 390 x 234 in the middle of 390 x 844. The button begins inside and ends below it.
  expect(await colorsAt(page, { x: 120, y: 500 }, { x: 120, y: 550 })).toEqual([MAIN, COLOR]);
  // The area has moved down, so the click also shows that the stage converts positions with the
  // new offset. The button must change its colour.
  await page.mouse.click(120, 450);
  await page.evaluate(() => window.gallery.frames(3));
  expect(await colorAt(page, 120, 450)).not.toBe(MAIN);
});
