import { join } from 'node:path';
import type { Browser } from 'playwright-core';
import { inject, test } from 'vitest';
import { root } from '../../../tools/install.mjs';
import { launchShell } from '../../browser/launchBrowser';
import { SHAPES, toShape } from '../../browser/shapes';
import { play, type PlayOptions } from './play';
import type { Player } from './Player';

/** Set by the tour, which runs every journey on several screen sizes. */
const { TOUR_FOLDER, TOUR_SHAPES = '', TOUR_LOCALE } = process.env;
/** Simulates a slow phone: `SLOW=4 npm run journeys`. */
const slow = Number(process.env['SLOW'] ?? 0);

/**
 * All journeys share one browser, because a new one would take time to prepare drawing. Their windows share
 * no data. The browser ends with this process.
 */
let browser: Browser | undefined;
async function openBrowser(): Promise<Browser> {
  if (!browser?.isConnected()) browser = await launchShell();
  return browser;
}

interface JourneyOptions extends PlayOptions {
  /** True if the journey only works in portrait. The tour then skips landscape screens. */
  upright?: boolean;
}

/** A test in which a player uses the built client. It also fails if the client reports an error. */
export function journey(
  name: string,
  act: (player: Player) => Promise<unknown>,
  options: JourneyOptions = {},
): void {
  const folder = name.replace(/[^\w]+/g, '-');
  const walk = (more: PlayOptions) =>
    play(act, { slow, ...(!options.gallery && { site: inject('client') }), ...options, ...more });
  if (!TOUR_FOLDER) {
    const pictures = join(root, 'build/pictures', folder);
    const hasOwn = options.wholeBrowser || options.flags;
    return test(name, async () =>
      walk({ pictures, takesPictures: false, ...(!hasOwn && { browser: await openBrowser() }) }),
    );
  }
  for (const shape of TOUR_SHAPES.split(',').map(toShape)) {
    if (options.upright && SHAPES[shape].width > SHAPES[shape].height) continue;
    const pictures = join(TOUR_FOLDER, folder, shape);
    test.concurrent(`${name} (${shape})`, () =>
      walk({ shape, pictures, ...(TOUR_LOCALE && { locale: TOUR_LOCALE }) }),
    );
  }
}
