import { cpSync, createReadStream, existsSync, statSync } from 'node:fs';
import { extname, join } from 'node:path';
import type { Plugin } from 'vite';
import type { PackSet } from './PackSet.ts';

/**
 * Makes the resource packs and the fonts and puts them under "resources/" and "fonts/", beside the page. A pack that
 * can't be made fails the build, unless it is `lenient`: then the pack goes in as it last was.
 */
export function packsPlugin(packs: PackSet, lenient: boolean): Plugin {
  return {
    name: 'packs',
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
      const faults = await packs.made;
      if (faults && !lenient) throw new Error(`The packs can not be made:\n${faults}`);
      if (faults) console.error(`These packs stay as they last were:\n${faults}`);
    },
    writeBundle: ({ dir }) => cpSync(packs.folder, dir!, { recursive: true }),
    async closeBundle() {
      await packs.made;
      packs.remove();
    },
  };
}
