import { execFile } from 'node:child_process';
import { join, sep } from 'node:path';
import type { Plugin } from 'vite';
import { root } from './install.mjs';
import type { PackSet } from './PackSet.ts';

const WATCHED = ['art', 'resources', 'gallery/packs'].map(folder => join(root, folder) + sep);
/** Editors save in several steps. */
const SETTLE_MS = 50;

const contentFaults = () =>
  new Promise<string>(resolve => {
    const args = ['--import', 'tsx', 'tools/content/check.ts'];
    execFile(process.execPath, args, { cwd: root }, (error, faults) =>
      resolve(error ? faults || error.message : ''),
    );
  });

/** While developing: a saved drawing or configuration is packed and shown at once, its faults in the page's overlay. */
export function watchPlugin(packs: PackSet): Plugin {
  return {
    name: 'watch-content',
    configureServer({ watcher, ws, config }) {
      let faults = Promise.resolve('');
      let timer: NodeJS.Timeout | undefined;
      let isStale = false;
      const check = () => {
        faults = Promise.all([packs.made, contentFaults()]).then(texts => texts.join('').trim());
        void faults.then(text => text && config.logger.error(text));
      };
      // Each page that opens, or opens again, is told.
      ws.on('connection', async () => {
        const message = await faults;
        if (message) ws.send({ type: 'error', err: { message, stack: '', plugin: 'content' } });
      });
      watcher.add(WATCHED).on('all', (_event, file) => {
        const isContent = WATCHED.some(folder => file.startsWith(folder));
        if (!isContent && !file.startsWith(join(root, 'src'))) return;
        clearTimeout(timer);
        if (isContent) isStale = true;
        timer = setTimeout(() => {
          if (isStale) void packs.make().then(() => ws.send({ type: 'full-reload' }));
          isStale = false;
          check();
        }, SETTLE_MS);
      });
      check();
    },
  };
}
