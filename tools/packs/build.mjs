// `npm run packs -- [pack …] [--into folder] [--gallery]`: makes the resource packs in build/packs/res, and
// the web fonts with their style sheet in build/packs/fonts.
// - `--into` also copies them into a folder, next to a page.
// - `--gallery` includes the gallery's own packs in that copy.
// Several builds can run at the same time. If a pack fails, its previous version stays, and the build ends
// with an error.
import {
  cpSync,
  existsSync,
  mkdirSync,
  readFileSync,
  readdirSync,
  renameSync,
  rmSync,
  writeFileSync,
} from 'node:fs';
import { dirname, join } from 'node:path';
import { parseArgs } from 'node:util';
import { count, hash, order, sweep } from './cache.mjs';
import { locked } from './lock.mjs';
import { clientPacks, entriesOf, foldersIn, galleryPacks, root } from './sources.mjs';
import { webFonts } from './webFonts.mjs';

const out = join(root, 'build/packs');
const res = join(out, 'res');

/**
 * Writes a file in one step, so that other processes never read a half-written file.
 * @type {(path: string, bytes: string | Buffer) => void}
 */
function write(path, bytes) {
  if (existsSync(path) && readFileSync(path).equals(Buffer.from(bytes))) return;
  mkdirSync(dirname(path), { recursive: true });
  writeFileSync(`${path}.part`, bytes);
  renameSync(`${path}.part`, path);
}

/**
 * Reads the sources of a pack, which needs no lock. Returns a function that makes and writes the pack.
 * @param {string} pack
 */
async function plan(pack) {
  const themes = await entriesOf(pack);
  // The client searches the last theme first. The common theme "com" must come first, because it is the
  // fallback.
  const names = Object.keys(themes).toSorted((a, b) => Number(a === 'com') - Number(b === 'com'));
  const orders = names.map(theme => themes[theme].map(entry => order(entry, theme)));
  const folder = join(res, pack);
  return async () => {
    /** @type {Record<string, unknown>} */
    const description = { platform: 'mobile', version: '', themes: names };
    const files = new Map();
    for (const [index, theme] of names.entries()) {
      const made = (await Promise.all(orders[index].map(get => get()))).flat();
      description[theme] = made.map(({ files: content, entry }) => {
        const size = Object.values(content).reduce((sum, bytes) => sum + bytes.length, 0);
        for (const [name, bytes] of Object.entries(content)) {
          const path = join(folder, 'resources', theme, name);
          if (files.has(path)) throw new Error(`There are two files ${theme}/${name}`);
          files.set(path, bytes);
        }
        return { ...entry, size };
      });
    }
    description['version'] = hash(JSON.stringify(description), ...files.values()).slice(0, 12);
    files.set(join(folder, 'resources.json'), JSON.stringify(description));
    for (const [path, bytes] of files) write(path, bytes);
    for (const entry of readdirSync(folder, { recursive: true, withFileTypes: true })) {
      const path = join(entry.parentPath, entry.name);
      if (entry.isFile() && !files.has(path)) rmSync(path);
    }
  };
}

/** @param {string[]} packs */
function versionsOf(packs) {
  const made = packs
    .map(pack => [pack, join(res, pack, 'resources.json')])
    .filter(([, file]) => existsSync(file));
  return Object.fromEntries(
    made.map(([pack, file]) => [pack, JSON.parse(readFileSync(file, 'utf8')).version]),
  );
}

/** @type {(packs: string[], page: string) => void} */
function copy(packs, page) {
  const versions = versionsOf(packs);
  for (const pack of Object.keys(versions))
    cpSync(join(res, pack), join(page, 'resources', pack), { recursive: true });
  write(join(page, 'resources/versions.json'), JSON.stringify(versions, null, 2));
  cpSync(join(out, 'fonts'), join(page, 'fonts'), { recursive: true });
}

/** @type {(pack: string) => (error: Error) => undefined} */
const failure = pack => error => {
  const place = /\/(?:art|gallery)\/[^\n)]*/.exec(error.stack ?? '')?.[0].slice(1);
  console.error(`Pack ${pack}: ${error.message}${place ? ` (${place})` : ''}`);
  process.exitCode = 1;
};

const start = Date.now();
const { values, positionals: only } = parseArgs({
  options: { into: { type: 'string' }, gallery: { type: 'boolean' } },
  allowPositionals: true,
});
const all = [...clientPacks, ...galleryPacks];
const wanted = values.into && !values.gallery ? clientPacks : all;
const packs = wanted.filter(name => only.length === 0 || only.includes(name));
const plans = await Promise.all(packs.map(pack => plan(pack).catch(failure(pack))));
const fonts = webFonts();

await locked(out, async () => {
  await Promise.all(plans.map((build, index) => build?.().catch(failure(packs[index]))));
  write(join(res, 'versions.json'), JSON.stringify(versionsOf(all), null, 2));
  for (const [name, bytes] of Object.entries(fonts)) write(join(out, 'fonts', name), bytes);
  for (const name of foldersIn(res)) if (!all.includes(name)) rmSync(join(res, name), { recursive: true });
  if (values.into) copy(wanted, values.into);
  if (count.made > 0) sweep();
});
const seconds = ((Date.now() - start) / 1000).toFixed(1);
console.log(`${packs.length} packs: ${count.made} resources made, ${count.kept} unchanged, in ${seconds} s`);
