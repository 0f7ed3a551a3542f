import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Browser, BrowserContext } from 'playwright-core';
import { WALLETS } from '../../../practice/accounts/wallets';
import { welcome } from '../../../practice/promotions/bonuses';
import { startPractice, type PracticeOptions } from '../../../practice/startPractice';
import { buildSite } from '../../../tools/buildSite';
import { root } from '../../../tools/install.mjs';
import { runFirst, switchDrawingOff } from '../../browser/drawing';
import { launchBrowser, launchShell } from '../../browser/launchBrowser';
import { installProbe } from '../../browser/probe';
import { screenOf, type Shape } from '../../browser/shapes';
import { Finger } from './Finger';
import { Player } from './Player';

export interface PlayOptions {
  shape?: Shape;
  locale?: string;
  practice?: PracticeOptions;
  /** An entry of the gallery to show instead of the client. */
  gallery?: string;
  /** The folder of the built client. By default, it is built now. */
  site?: string;
  /** The folder for pictures. */
  pictures?: string;
  takesPictures?: boolean;
  /** Prints errors of the page instead of failing. */
  lenient?: boolean;
  /** Prints every line of the client's log. */
  log?: boolean;
  /** The player has no data from an earlier visit, and can claim the welcome bonuses. */
  newcomer?: boolean;
  /** The player is already logged in, so the client opens with the lobby. */
  loggedIn?: boolean;
  /** Slows the page down by this factor. */
  slow?: number;
  /** Starts the whole browser, for tests that need more than a page. */
  wholeBrowser?: boolean;
  /** Keeps the service worker. Tests can then not intercept the page's requests. */
  serviceWorker?: boolean;
  /** Replaces the usual way to open the client. */
  open?: (player: Player) => Promise<unknown>;
  /** Command-line flags for the browser. */
  flags?: string[];
  /** A browser that is already open, and stays open. By default, the player gets a new one. */
  browser?: Browser;
  /** Runs before the client is opened. */
  before?: (player: Player) => unknown;
}

/** Settings of a player who has already seen the hint about bonuses, which only appears once. */
const EARLIER_VISIT = { version: '1', checkBonuses: '0' };

const { siteId } = JSON.parse(readFileSync(join(root, 'src/container/build.json'), 'utf8'));

/** Opens the client with its own practice server, runs `act`, and closes everything. */
export async function play(
  act: (player: Player) => Promise<unknown>,
  options: PlayOptions = {},
): Promise<void> {
  const { shape = 'phone', locale = 'en', gallery, takesPictures = true } = options;
  const { pictures = join(root, 'build/pictures') } = options;
  const what = gallery ? { gallery: true, entries: [gallery] } : {};
  const clientFolder = options.site ?? (await buildSite({ ...what, lenient: true, minify: false }));
  const practice = await startPractice({ seed: 'journey', ...options.practice, clientFolder });
  if (options.newcomer) for (const account of practice.world.accounts.all) welcome(practice.world, account);
  const launch = options.wholeBrowser ? launchBrowser : launchShell;
  const browser = options.browser ?? (await launch(...(options.flags ?? [])));
  const logs = new Map<Player, string[]>();
  const contexts: BrowserContext[] = [];

  /** Adds a player in a new browser window that shares no data with the others. */
  async function arrive(name: string, isFirst: boolean): Promise<Player> {
    const { origin } = new URL(practice.url);
    const stored = { ...EARLIER_VISIT, ...(options.locale && { 'client/@locale': locale }) };
    const localStorage = Object.entries(stored).map(([record, value]) => ({
      name: `${siteId}/mobile/${record}`,
      value,
    }));
    const context = await browser.newContext({
      ...screenOf(shape),
      locale,
      storageState: { cookies: [], origins: options.newcomer ? [] : [{ origin, localStorage }] },
    });
    contexts.push(context);
    await switchDrawingOff(context);
    await runFirst(context, installProbe);
    await runFirst(context, () => globalThis.probe.watchTexts());
    // Without a service worker, tests can see and intercept every request.
    if (!options.serviceWorker)
      await runFirst(context, () => void Reflect.deleteProperty(Navigator.prototype, 'serviceWorker'));
    const page = await context.newPage();
    const session = await context.newCDPSession(page);
    const player = new Player(name, page, practice, new Finger(session), {
      locale,
      pictures: isFirst ? pictures : join(pictures, name),
      takesPictures,
      invite: other => arrive(other, false),
    });
    const log: string[] = [];
    logs.set(player, log);
    page.on('console', message => (options.log ? console.log(message.text()) : log.push(message.text())));
    if (options.slow) await session.send('Emulation.setCPUThrottlingRate', { rate: options.slow });
    if (options.lenient) player.onFaults = faults => console.log(faults.join('\n'));
    const data = { username: name, password: practice.player.password };
    if (!isFirst) {
      const account = practice.world.accounts.add(name, data.password);
      account.avatar = 'avatar-fox';
      for (const { code, start } of WALLETS) account.cash[code] = start;
    }
    if (options.loggedIn || !isFirst)
      await context.request.post(new URL('/client/login', practice.url).href, { data });
    if (isFirst) await options.before?.(player);
    await (options.open?.(player) ?? player.open(gallery ? `?locale=${locale}#${gallery}` : ''));
    if (gallery) await page.evaluate(() => window.gallery.ready);
    return player;
  }

  try {
    await act(await arrive(practice.player.name, true));
    for (const player of logs.keys()) await player.check();
  } catch (error) {
    for (const [player, log] of logs) {
      const picture = await player.shoot('failed').catch(() => '');
      if (!picture) continue;
      writeFileSync(picture.replace(/png$/, 'log'), log.join('\n'));
      console.error(`Picture of the screen, with the client's log next to it: ${picture}`);
    }
    throw error;
  } finally {
    // A shared browser stays open, but without the windows of this journey.
    if (options.browser) await Promise.all(contexts.map(context => context.close()));
    else await browser.close();
    await practice.close();
  }
}
