// `npm run packs`: makes the resource packs from art and resources into build/packs/res, and the web fonts with their
// style sheet into build/packs/fonts. What has not changed is taken from build/packs/cache.
import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readFileSync, readdirSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { fileURLToPath, pathToFileURL } from 'node:url';

process.env['UV_THREADPOOL_SIZE'] ??= '8';

const root = fileURLToPath(new URL('../..', import.meta.url));
const out = join(root, 'build/packs');
const cache = join(out, 'cache');
const hash = (...parts) => parts.reduce((sum, part) => sum.update(part), createHash('sha256')).digest('hex');

const { makers } = await import('./makers.mjs');
const { filesById, readConfig, readLocale } = await import('./config.mjs');
const { webFonts } = await import('./webFonts.mjs');

const toolFiles = folder =>
  readdirSync(join(root, folder))
    .filter(name => name.endsWith('.mjs'))
    .map(name => readFileSync(join(root, folder, name)));
const tools = hash(...toolFiles('tools/packs'), ...toolFiles('art/kit'));

const folders = path => (existsSync(path) ? readdirSync(path, { withFileTypes: true }) : []);
const foldersIn = path =>
  folders(path)
    .filter(entry => entry.isDirectory())
    .map(entry => entry.name);

/** What a pack holds: its drawings, its configuration by theme and its locale tables. */
async function entriesOf(pack) {
  const module = join(root, 'art', pack, 'pack.mjs');
  const themes = existsSync(module) ? { ...(await import(pathToFileURL(module))).default } : {};
  const resources = join(root, 'resources', pack);
  const add = (theme, entries) => (themes[theme] = [...(themes[theme] ?? []), ...entries]);
  for (const theme of foldersIn(resources)) {
    const files = Object.entries(filesById(join(resources, theme), '.xml'));
    add(
      theme,
      files.map(([id, parts]) => ({ kind: 'json', id, data: readConfig(parts) })),
    );
  }
  if (existsSync(resources)) {
    const files = Object.entries(filesById(resources, '.json'));
    if (files.length > 0) {
      add(
        'com',
        files.map(([id, parts]) => ({ kind: 'json', id: `locale_${id}`, data: readLocale(parts) })),
      );
    }
  }
  return themes;
}

const count = { made: 0, kept: 0 };

/** The files of an entry and how the pack lists it, `{ files: { name: bytes }, entry }`. */
async function make(entry, theme) {
  const folder = join(cache, hash(tools, theme, JSON.stringify(entry)));
  const list = join(folder, 'entries.json');
  if (!existsSync(list)) {
    count.made++;
    const made = await makers[entry.kind](entry, theme, join(cache, 'pictures'));
    const part = `${folder}.${process.pid}`;
    mkdirSync(part, { recursive: true });
    for (const { files } of made)
      for (const [name, bytes] of Object.entries(files)) writeFileSync(join(part, name), bytes);
    const entries = made.map(({ files, entry }) => ({ files: Object.keys(files), entry }));
    writeFileSync(join(part, 'entries.json'), JSON.stringify(entries));
    // Another build may have made the same in the meantime.
    if (existsSync(list)) rmSync(part, { recursive: true });
    else renameSync(part, folder);
  } else count.kept++;
  used.add(folder);
  return JSON.parse(readFileSync(list, 'utf8')).map(({ files, entry }) => ({
    files: Object.fromEntries(files.map(name => [name, readFileSync(join(folder, name))])),
    entry,
  }));
}
const used = new Set([join(cache, 'pictures')]);

const write = (path, bytes) => {
  if (existsSync(path) && readFileSync(path).equals(Buffer.from(bytes))) return;
  mkdirSync(dirname(path), { recursive: true });
  writeFileSync(`${path}.${process.pid}`, bytes);
  renameSync(`${path}.${process.pid}`, path);
};

async function buildPack(pack) {
  const themes = await entriesOf(pack);
  // The client takes the last theme first; the others fall back to "com", so that one comes first.
  const names = Object.keys(themes).toSorted((a, b) => Number(a === 'com') - Number(b === 'com'));
  const description = { platform: 'mobile', version: '', themes: names };
  const folder = join(out, 'res', pack);
  const files = new Map();
  for (const theme of names) {
    const made = (await Promise.all(themes[theme].map(entry => make(entry, theme)))).flat();
    description[theme] = made.map(({ files: content, entry }) => {
      const size = Object.values(content).reduce((sum, bytes) => sum + bytes.length, 0);
      for (const [name, bytes] of Object.entries(content)) {
        const path = join(folder, 'resources', theme, name);
        if (files.has(path)) throw new Error(`Pack ${pack} has two files ${theme}/${name}`);
        files.set(path, bytes);
      }
      return { ...entry, size };
    });
  }
  description.version = hash(JSON.stringify(description), ...files.values()).slice(0, 12);
  for (const [path, bytes] of files) write(path, bytes);
  write(join(folder, 'resources.json'), JSON.stringify(description));
  for (const entry of readdirSync(folder, { recursive: true, withFileTypes: true })) {
    const path = join(entry.parentPath, entry.name);
    const passing = entry.name === 'resources.json' || /\.\d+$/.test(entry.name);
    if (entry.isFile() && !passing && !files.has(path)) rmSync(path, { force: true });
  }
  return description.version;
}

const start = Date.now();
const only = process.argv.slice(2);
const all = [...new Set([...foldersIn(join(root, 'art')), ...foldersIn(join(root, 'resources'))])];
const packs = all.filter(name => name !== 'kit' && (only.length === 0 || only.includes(name))).toSorted();

const versionsFile = join(out, 'res/versions.json');
const versions = existsSync(versionsFile) ? JSON.parse(readFileSync(versionsFile, 'utf8')) : {};
for (const name of Object.keys(versions)) if (!all.includes(name)) delete versions[name];
for (const pack of packs) versions[pack] = await buildPack(pack);
write(versionsFile, JSON.stringify(versions, null, 2));
for (const [name, bytes] of Object.entries(webFonts())) write(join(out, 'fonts', name), bytes);

if (only.length === 0) {
  for (const name of readdirSync(cache)) {
    if (!used.has(join(cache, name)) && !name.includes('.'))
      rmSync(join(cache, name), { recursive: true, force: true });
  }
  for (const name of foldersIn(join(out, 'res'))) {
    if (!packs.includes(name)) rmSync(join(out, 'res', name), { recursive: true, force: true });
  }
}
const seconds = ((Date.now() - start) / 1000).toFixed(1);
console.log(`${packs.length} packs: ${count.made} resources made, ${count.kept} unchanged, in ${seconds} s`);
