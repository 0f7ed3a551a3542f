import { cpSync, createReadStream, existsSync, statSync } from 'node:fs';
import { extname, join } from 'node:path';
import type { Logger, Plugin } from 'vite';
import type { PackSet } from './PackSet.ts';

const TELL_MS = 3000;

/** Waits for the packs. Logs the progress if it takes long. */
async function follow(packs: PackSet, { info }: Logger): Promise<string> {
  const timer = setInterval(() => {
    const { left, now } = packs.work;
    if (left > 0) info(`Drawing ${now.slice(-3).join(', ')} … ${left} pictures, fonts and sounds are left.`);
  }, TELL_MS);
  return packs.made.finally(() => clearInterval(timer));
}

/**
 * Makes the resource packs and fonts, and adds them to the page's folder as "resources" and "fonts". If a
 * pack fails, the build fails, too. With `lenient`, it uses the previous version of the pack.
 */
export function packsPlugin(packs: PackSet, lenient: boolean): Plugin {
  let logger: Logger;
  return {
    name: 'packs',
    configResolved: config => void ({ logger } = config),
    buildStart: () => void packs.make(),
    configureServer({ middlewares }) {
      middlewares.use((request, response, next) => {
        const { pathname } = new URL(request.url ?? '/', 'http://localhost');
        if (!/^\/(resources|fonts)\//.test(pathname)) return next();
        void packs.made.then(() => {
          const file = join(packs.folder, decodeURIComponent(pathname));
          if (!file.startsWith(packs.folder) || !existsSync(file) || !statSync(file).isFile()) return next();
          const type = { '.svg': 'image/svg+xml', '.css': 'text/css' }[extname(file)];
          if (type) response.setHeader('Content-Type', type);
          createReadStream(file).pipe(response);
        });
      });
    },
    async renderStart() {
      const faults = await follow(packs, logger);
      if (faults && !lenient) throw new Error(`The packs could not be made:\n${faults}`);
      if (faults) console.error(`The previous versions of these packs are used:\n${faults}`);
    },
    writeBundle: ({ dir }) => cpSync(packs.folder, dir!, { recursive: true }),
    async closeBundle() {
      await packs.made;
      packs.remove();
    },
  };
}
