// Cache for the resources of packs. The file names depend on the entry and on the code that makes it.
import { createHash } from 'node:crypto';
import * as fs from 'node:fs';
import { join } from 'node:path';
import { paint } from '../../art/kit/palette.mjs';
import { slices } from '../../art/kit/skins.mjs';
import { root } from './sources.mjs';
import { make } from './workshop.mjs';

/** @typedef {import('./sources.mjs').Entry} Entry */
/** @typedef {{ files: Record<string, Buffer>, entry: Record<string, unknown> }} Made */

const cache = join(root, 'build/packs/cache');
const KEPT_MS = 3 * 24 * 3600_000;

/** @param {(string | Buffer)[]} parts */
export const hash = (...parts) =>
  parts.reduce((sum, part) => sum.update(part), createHash('sha256')).digest('hex');

/** @param {string[]} names */
const code = (...names) =>
  hash(...names.map(name => fs.readFileSync(join(root, 'tools/packs', `${name}.mjs`))));

const drawing = hash(code('makers', 'atlas', 'svg'), String(slices));
const lettering = code('glyphs', 'svg', '../../art/kit/fonts');
/** @type {Record<string, string>} */
const MADE_BY = { atlas: drawing, image: drawing, vector: drawing, sound: code('sound'), json: '' };

/** @type {(entry: Entry, theme: string) => string} */
function folderOf(entry, theme) {
  const maker = MADE_BY[entry.kind] ?? lettering;
  // Fill in the colours first. Otherwise, every change of the palette would affect all drawings.
  const text = JSON.stringify(entry, (key, value) =>
    key === 'body' && maker === drawing && typeof value === 'string' ? paint(value) : value,
  );
  // Keep quickly compressed files apart, because they must never be in a release.
  const haste = (maker === drawing && process.env['PACKS_IN_HASTE']) || '';
  return join(cache, hash(maker, theme, text, haste));
}

export const count = { made: 0, kept: 0 };

/**
 * Returns a function that makes or reads the files of an entry. Call it only while the packs are locked.
 * @type {(entry: Entry, theme: string) => () => Promise<Made[]>}
 */
export function order(entry, theme) {
  const folder = folderOf(entry, theme);
  const list = join(folder, 'entries.json');
  return async () => {
    if (fs.existsSync(list)) count.kept++;
    else {
      count.made++;
      await make({ entry, theme, folder });
    }
    fs.utimesSync(folder, new Date(), new Date());
    /** @type {{ files: string[], entry: Made['entry'] }[]} */
    const listed = JSON.parse(fs.readFileSync(list, 'utf8'));
    return listed.map(({ files, entry }) => ({
      files: Object.fromEntries(files.map(name => [name, fs.readFileSync(join(folder, name))])),
      entry,
    }));
  };
}

/** Deletes files that no build has used for some days. */
export function sweep(folder = cache) {
  for (const path of fs.readdirSync(folder).map(name => join(folder, name))) {
    if (Date.now() - fs.statSync(path).mtimeMs > KEPT_MS) fs.rmSync(path, { recursive: true, force: true });
  }
}
