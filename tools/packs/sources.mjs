// Finds the sources of packs: drawings in art/<pack>/pack.mjs, configuration and texts in resources/<pack>.
// The gallery's own packs have both in gallery/packs/<pack> and are never released.
import { existsSync, readdirSync } from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath, pathToFileURL } from 'node:url';
import { filesById, readConfig, readLocale } from './config.mjs';

/**
 * @typedef {{ kind: string, id: string, [setting: string]: any }} Entry
 * @typedef {Record<string, Entry[]>} Themes
 */

export const root = fileURLToPath(new URL('../..', import.meta.url));

/**
 * Themes that inherit all configuration of another theme.
 * @type {Readonly<Record<string, string>>}
 */
export const BASE_THEMES = { 'move#chinese': 'move#poker' };

/** @param {string} path */
export const foldersIn = path =>
  (existsSync(path) ? readdirSync(path, { withFileTypes: true }) : [])
    .filter(entry => entry.isDirectory())
    .map(entry => entry.name);

export const clientPacks = [...new Set(['art', 'resources'].flatMap(top => foldersIn(join(root, top))))]
  .filter(name => name !== 'kit')
  .toSorted();
export const galleryPacks = foldersIn(join(root, 'gallery/packs'));

/** @type {(pack: string, top: string) => string} */
const folderOf = (pack, top) => join(root, galleryPacks.includes(pack) ? 'gallery/packs' : top, pack);

/**
 * @param {string} pack
 * @returns {Promise<Themes>}
 */
export async function drawingsOf(pack) {
  const module = join(folderOf(pack, 'art'), 'pack.mjs');
  return existsSync(module) ? { ...(await import(pathToFileURL(module).href)).default } : {};
}

/**
 * Returns the entries of a pack by theme: drawings, configuration and texts.
 * @param {string} pack
 */
export async function entriesOf(pack) {
  const themes = await drawingsOf(pack);
  const folder = folderOf(pack, 'resources');
  /** @type {(theme: string, id: string, data: unknown) => unknown} */
  const add = (theme, id, data) => (themes[theme] = [...(themes[theme] ?? []), { kind: 'json', id, data }]);
  for (const theme of foldersIn(folder)) {
    for (const [id, parts] of Object.entries(filesById(join(folder, theme), '.xml'))) {
      const written = (themes[theme] ?? []).filter(entry => entry.kind === 'part' && entry.id === id);
      themes[theme] = (themes[theme] ?? []).filter(entry => !written.includes(entry));
      const base = BASE_THEMES[theme];
      const inherited = (base && filesById(join(folder, base), '.xml')[id]) || [];
      add(theme, id, readConfig([...inherited, ...parts, ...written]));
    }
  }
  for (const [id, parts] of Object.entries(existsSync(folder) ? filesById(folder, '.json') : {})) {
    add('com', `locale_${id}`, readLocale(parts));
  }
  return themes;
}
