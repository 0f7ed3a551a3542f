import { readdirSync, readFileSync } from 'node:fs';
import sharp from 'sharp';

/** Drawn by tools/practiceBanners.ts. */
const FOLDER = new URL('banners/', import.meta.url);

/** Drawing one takes a processor up to half a second, and many servers may run in one process. */
const drawn = new Map<string, Promise<Buffer>>();

/** One of the operator's banners as a PNG; `undefined` when there is none of that name. */
export function drawBanner(id: string): Promise<Buffer> | undefined {
  if (!drawn.has(id) && readdirSync(FOLDER).includes(`${id}.svg`)) {
    const picture = readFileSync(new URL(`${id}.svg`, FOLDER));
    drawn.set(id, sharp(picture).png().toBuffer());
  }
  return drawn.get(id);
}
