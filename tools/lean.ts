// The last step of `npm run build`: adds compressed versions of the client's files. The web server sends them
// to browsers that support them: ".avif" or ".webp" for pictures, ".br" and ".gz" for texts.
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
import sharp from 'sharp';
import { root } from './install.mjs';
import { hash, sweep } from './packs/cache.mjs';

type Make = (bytes: Buffer) => Promise<Buffer>;

const TEXT = /\.(css|fnt|js|json|otf|svg|txt|wasm|xml)$/;
const PICTURE = /\/resources\/.*\.(png|webp)$/;
/** Smaller files stay unchanged. Among them are wide gradients, which would show steps after compression. */
const LEAST_PICTURE = 20_000;
const WORKERS = 4;

const cache = join(root, 'build/lean');

const avif = (bytes: Buffer, quality: number) =>
  sharp(bytes).avif({ quality, effort: 5, tune: 'iq' }).toBuffer();

const makers = {
  brotli: promisify(brotliCompress) as Make,
  gzip: promisify(gzip) as Make,
  exact: bytes => sharp(bytes).webp({ lossless: true }).toBuffer(),
  fine: bytes => avif(bytes, 55),
  plain: bytes => avif(bytes, 45),
} satisfies Record<string, Make>;

function formsOf(file: string, bytes: Buffer): Record<string, keyof typeof makers> {
  if (TEXT.test(file)) return { '.br': 'brotli', '.gz': 'gzip' };
  if (!PICTURE.test(file) || bytes.length < LEAST_PICTURE) return {};
  // Use a higher quality for table backgrounds, because players see them all the time.
  if (file.endsWith('.webp')) return { '.avif': 'fine' };
  // These pictures contain data (distance fields and colour samples), so they need lossless compression.
  if (existsSync(file.replace(/png$/, 'fnt'))) return { '.webp': 'exact' };
  const atlas = file.replace(/(_\d+)?\.png$/, '.json');
  if (!existsSync(atlas)) return {};
  return readFileSync(atlas, 'utf8').includes('"type":"color"') ? { '.webp': 'exact' } : { '.avif': 'plain' };
}

async function kept(maker: keyof typeof makers, bytes: Buffer): Promise<Buffer> {
  const file = join(cache, hash(maker, String(makers[maker]), String(avif), bytes));
  if (!existsSync(file)) {
    const part = `${file}.${process.pid}`;
    writeFileSync(part, await makers[maker](bytes));
    renameSync(part, file);
  }
  utimesSync(file, new Date(), new Date());
  return readFileSync(file);
}

/** Adds the compressed versions, unless they are larger than the original. */
export async function makeLean(folder: string): Promise<void> {
  mkdirSync(cache, { recursive: true });
  const files = readdirSync(folder, { recursive: true, encoding: 'utf8', withFileTypes: true })
    .filter(entry => entry.isFile())
    .map(entry => join(entry.parentPath, entry.name));
  const work = async () => {
    for (let file = files.pop(); file; file = files.pop()) {
      const bytes = readFileSync(file);
      for (const [end, maker] of Object.entries(formsOf(file, bytes))) {
        const lean = await kept(maker, bytes);
        if (lean.length < bytes.length) writeFileSync(file + end, lean);
      }
    }
  };
  await Promise.all(Array.from({ length: WORKERS }, work));
  sweep(cache);
}

if (import.meta.url === pathToFileURL(process.argv[1] ?? '').href) await makeLean(join(root, 'dist/client'));
