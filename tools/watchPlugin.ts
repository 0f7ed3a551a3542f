import { execFile } from 'node:child_process';
import { join, sep } from 'node:path';
import type { Plugin } from 'vite';
import { root } from './install.mjs';
import type { PackSet } from './PackSet.ts';

const WATCHED = ['art', 'resources', 'gallery/packs'].map(folder => join(root, folder) + sep);
/** Editors save a file in several steps, so wait until they have finished. */
const SETTLE_MS = 50;

const contentFaults = () =>
  new Promise<string>(resolve => {
    const args = ['--import', 'tsx', 'tools/content/check.ts'];
    execFile(process.execPath, args, { cwd: root }, (error, faults) =>
      resolve(error ? faults || error.message : ''),
    );
  });

/**
 * Development plugin: when a drawing or configuration is saved, makes the packs again and reloads the page.
 * Errors appear on the page.
 */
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
      // Also tell pages that are opened later.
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
