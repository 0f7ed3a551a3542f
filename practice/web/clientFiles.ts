import { readFile, stat } from 'node:fs/promises';
import type { IncomingMessage } from 'node:http';
import { extname, join, sep } from 'node:path';
import type { Call, Reply } from './http';

const TYPES: Record<string, string> = {
  '.css': 'text/css; charset=utf-8',
  '.gif': 'image/gif',
  '.htm': 'text/html; charset=utf-8',
  '.html': 'text/html; charset=utf-8',
  '.ico': 'image/x-icon',
  '.jpg': 'image/jpeg',
  '.js': 'text/javascript; charset=utf-8',
  '.json': 'application/json',
  '.map': 'application/json',
  '.mp3': 'audio/mpeg',
  '.ogg': 'audio/ogg',
  '.otf': 'font/otf',
  '.png': 'image/png',
  '.svg': 'image/svg+xml',
  '.ttf': 'font/ttf',
  '.txt': 'text/plain; charset=utf-8',
  '.wasm': 'application/wasm',
  '.webmanifest': 'application/manifest+json',
  '.webp': 'image/webp',
  '.woff': 'font/woff',
  '.woff2': 'font/woff2',
  '.xml': 'application/xml',
  '.zip': 'application/zip',
};

/** Compressed versions of files, smallest first. Each has the request header of browsers that support it. */
const FORMS = [
  { end: '.br', header: 'accept-encoding', value: 'br', says: { 'Content-Encoding': 'br' } },
  { end: '.gz', header: 'accept-encoding', value: 'gzip', says: { 'Content-Encoding': 'gzip' } },
  { end: '.avif', header: 'accept', value: 'image/avif', says: { 'Content-Type': 'image/avif' } },
  { end: '.webp', header: 'accept', value: 'image/webp', says: { 'Content-Type': 'image/webp' } },
];

const look = (file: string) => stat(file).catch(() => undefined);

/** Returns the smallest version of a file that the browser supports. */
async function leanest(file: string, { headers }: IncomingMessage) {
  for (const { end, header, value, says } of FORMS) {
    const accepted = String(headers[header] ?? '').split(/[\s,;]+/);
    const found = accepted.includes(value) && (await look(file + end));
    if (found) return { file: file + end, found, says };
  }
  return { file, found: await look(file), says: {} };
}

/**
 * True if a file never changes. Bundles have a version in their file name, and packs have it in their URL.
 */
const isFixed = ({ pathname, searchParams }: URL): boolean =>
  pathname.startsWith('/assets/') ||
  (pathname.startsWith('/resources/') && /^[\da-f]{12}$/.test(searchParams.get('version') ?? ''));

/** Returns a file of the built client. Browsers must ask again for files that can change. */
export async function clientFile({ url, request }: Call, folder: string): Promise<Reply | undefined> {
  const path = pathOf(url);
  const whole = path && join(folder, path.endsWith('/') ? `${path}index.html` : path);
  if (!whole?.startsWith(folder + sep)) return undefined;
  const { file, found, says } = await leanest(whole, request);
  if (!found?.isFile()) return undefined;
  const tag = `"${found.size.toString(36)}-${Math.trunc(found.mtimeMs).toString(36)}"`;
  const headers = {
    'Content-Type': TYPES[extname(whole).toLowerCase()] ?? 'application/octet-stream',
    'Cache-Control': isFixed(url) ? 'public, max-age=31536000, immutable' : 'no-cache',
    ETag: tag,
    Vary: 'Accept, Accept-Encoding',
    ...says,
  };
  if (request.headers['if-none-match'] === tag) return { status: 304, headers };
  return { headers, body: await readFile(file) };
}

function pathOf({ pathname }: URL): string | undefined {
  try {
    const path = decodeURIComponent(pathname);
    return path.includes('\0') ? undefined : path;
  } catch {
    return undefined;
  }
}
