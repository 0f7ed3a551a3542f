import { spawnSync } from 'node:child_process';
import { cpSync, createReadStream, existsSync, statSync } from 'node:fs';
import { join, resolve } from 'node:path';
import { fileURLToPath } from 'node:url';
import type { Plugin } from 'vite';

const root = fileURLToPath(new URL('..', import.meta.url));
const packs = join(root, 'build/packs/res');

/** Makes the resource packs and puts them under "resources/", beside the page. */
export function packsPlugin(): Plugin {
  let outDir = '';
  return {
    name: 'packs',
    configResolved: config => void (outDir = resolve(config.root, config.build.outDir)),
    buildStart() {
      const made = spawnSync(process.execPath, [join(root, 'tools/packs/build.mjs')], { encoding: 'utf8' });
      if (made.status !== 0) throw new Error(`The packs can not be made:\n${made.stderr}`);
    },
    configureServer({ middlewares }) {
      middlewares.use('/resources/', (request, response, next) => {
        const file = join(
          packs,
          decodeURIComponent(new URL(request.url ?? '/', 'http://localhost').pathname),
        );
        if (!file.startsWith(packs) || !existsSync(file) || !statSync(file).isFile()) return next();
        if (file.endsWith('.svg')) response.setHeader('Content-Type', 'image/svg+xml');
        createReadStream(file).pipe(response);
      });
    },
    closeBundle: () => cpSync(packs, join(outDir, 'resources'), { recursive: true }),
  };
}
