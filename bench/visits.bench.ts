import { once } from 'node:events';
import { connect, createServer, type AddressInfo } from 'node:net';
import { play } from '../tests/journeys/driver/play';
import type { Player } from '../tests/journeys/driver/Player';
import { buildSite } from '../tools/buildSite';
import { makeLean } from '../tools/lean';
import type { FigureRow } from './measure';

const KB = 1000;

/**
 * Returns the amount of data that a new phone loads until it shows the login form, and the amount at its next
 * visit.
 */
async function visit(): Promise<readonly number[]> {
  const site = await buildSite();
  await makeLean(site);
  const found: number[] = [];
  const walk = async (player: Player) => {
    const { page, practice } = player;
    let bytes = 0;
    const wire = createServer(socket => {
      const server = connect(practice.port, '127.0.0.1');
      server.on('data', data => (bytes += data.length));
      for (const end of [socket, server]) end.on('error', () => (socket.destroy(), server.destroy()));
      socket.pipe(server).pipe(socket);
    }).listen(0, '127.0.0.1');
    await once(wire, 'listening');
    for (const _ of ['first', 'second']) {
      bytes = 0;
      await page.goto('about:blank');
      await page.goto(`http://127.0.0.1:${(wire.address() as AddressInfo).port}/`);
      await player.see('Log in');
      // Wait until the service worker has filled its cache.
      await page.waitForLoadState('networkidle');
      found.push(bytes / KB);
    }
    wire.close();
  };
  await play(walk, {
    site,
    open: async () => {},
    serviceWorker: true,
    // This browser caches files like a phone.
    wholeBrowser: true,
    takesPictures: false,
  });
  return found;
}

let measured: ReturnType<typeof visit> | undefined;

const row = (name: string, index: number, most: number): FigureRow => ({
  name: `${name} visit to the login form, against the allowed size`,
  unit: 'kB',
  limit: 1,
  figures: async () => [(await (measured ??= visit()))[index]!, most],
});

export const figures: readonly FigureRow[] = [row('first', 0, 5000), row('second', 1, 100)];
