import { spawnSync } from 'node:child_process';
import { cpSync, createReadStream, existsSync, statSync } from 'node:fs';
import { extname, join, resolve } from 'node:path';
import { fileURLToPath } from 'node:url';
import type { Plugin } from 'vite';

const root = fileURLToPath(new URL('..', import.meta.url));
const made = join(root, 'build/packs');
/** Folder beside the page to what it holds. */
const FOLDERS = { resources: join(made, 'res'), fonts: join(made, 'fonts') };

/** Makes the resource packs and the fonts and puts them under "resources/" and "fonts/", beside the page. */
export function packsPlugin(): Plugin {
  let outDir = '';
  return {
    name: 'packs',
    configResolved: config => void (outDir = resolve(config.root, config.build.outDir)),
    buildStart() {
      const done = spawnSync(process.execPath, [join(root, 'tools/packs/build.mjs')], { encoding: 'utf8' });
      if (done.status !== 0) throw new Error(`The packs can not be made:\n${done.stderr}`);
    },
    configureServer({ middlewares }) {
      for (const [name, folder] of Object.entries(FOLDERS)) {
        middlewares.use(`/${name}/`, (request, response, next) => {
          const { pathname } = new URL(request.url ?? '/', 'http://localhost');
          const file = join(folder, decodeURIComponent(pathname));
          if (!file.startsWith(folder) || !existsSync(file) || !statSync(file).isFile()) return next();
          const type = { '.svg': 'image/svg+xml', '.css': 'text/css' }[extname(file)];
          if (type) response.setHeader('Content-Type', type);
          createReadStream(file).pipe(response);
        });
      }
    },
    closeBundle() {
      for (const [name, folder] of Object.entries(FOLDERS)) {
        if (existsSync(folder)) cpSync(folder, join(outDir, name), { recursive: true });
      }
    },
  };
}
