// A worker process that makes the resources of packs. It writes the files of each entry into a folder of the
// cache.
import { mkdirSync, renameSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { makers } from './makers.mjs';

/** @param {import('./workshop.mjs').Job} job */
async function make({ entry, theme, folder }) {
  /** @type {import('./cache.mjs').Made[]} */
  const made = await makers[entry.kind](entry, theme, join(dirname(folder), 'pictures'));
  mkdirSync(folder, { recursive: true });
  for (const { files } of made) {
    for (const [name, bytes] of Object.entries(files)) writeFileSync(join(folder, name), bytes);
  }
  // Write the list last, because a folder without it counts as incomplete.
  const entries = made.map(({ files, entry }) => ({ files: Object.keys(files), entry }));
  writeFileSync(join(folder, 'entries.part'), JSON.stringify(entries));
  renameSync(join(folder, 'entries.part'), join(folder, 'entries.json'));
}

process.on('message', job => {
  make(/** @type {import('./workshop.mjs').Job} */ (job)).then(
    () => process.send?.({}),
    error => process.send?.({ error }),
  );
});
