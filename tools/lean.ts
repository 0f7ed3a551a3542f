// The last step of `npm run build`: puts compressed forms beside the texts of the built client, ".br" and ".gz", which a
// server sends to the browsers that read them.
import {
  existsSync,
  mkdirSync,
  readFileSync,
  readdirSync,
  renameSync,
  utimesSync,
  writeFileSync,
} from 'node:fs';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { promisify } from 'node:util';
import { brotliCompress, gzip } from 'node:zlib';
import { root } from './install.mjs';
import { hash, sweep } from './packs/cache.mjs';

const TEXT = /\.(css|fnt|js|json|otf|svg|txt|wasm|xml)$/;
const FORMS = { '.br': promisify(brotliCompress), '.gz': promisify<Buffer, Buffer>(gzip) };
const cache = join(root, 'build/lean');

async function kept(end: keyof typeof FORMS, bytes: Buffer): Promise<Buffer> {
  const file = join(cache, hash(end, bytes));
  if (!existsSync(file)) {
    const part = `${file}.${process.pid}`;
    writeFileSync(part, await FORMS[end](bytes));
    renameSync(part, file);
  }
  utimesSync(file, new Date(), new Date());
  return readFileSync(file);
}

/** A form that saves nothing is left out. */
export async function makeLean(folder: string): Promise<void> {
  mkdirSync(cache, { recursive: true });
  const make = async (file: string) => {
    const bytes = readFileSync(file);
    for (const end of ['.br', '.gz'] as const) {
      const lean = await kept(end, bytes);
      if (lean.length < bytes.length) writeFileSync(file + end, lean);
    }
  };
  const names = readdirSync(folder, { recursive: true, encoding: 'utf8' }).filter(name => TEXT.test(name));
  await Promise.all(names.map(name => make(join(folder, name))));
  sweep(cache);
}

if (import.meta.url === pathToFileURL(process.argv[1] ?? '').href) await makeLean(join(root, 'dist/client'));
