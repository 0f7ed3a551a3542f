import { readdirSync, readFileSync } from 'node:fs';
import sharp from 'sharp';

/** Created by tools/practiceBanners.ts. */
const FOLDER = new URL('banners/', import.meta.url);

/** Cache for all servers in this process, because drawing a banner takes up to half a second. */
const drawn = new Map<string, Promise<Buffer>>();

/** Returns one of the operator's banners as a PNG, or `undefined` if there is none with this name. */
export function drawBanner(id: string): Promise<Buffer> | undefined {
  if (!drawn.has(id) && readdirSync(FOLDER).includes(`${id}.svg`)) {
    const picture = readFileSync(new URL(`${id}.svg`, FOLDER));
    drawn.set(id, sharp(picture).png().toBuffer());
  }
  return drawn.get(id);
}
