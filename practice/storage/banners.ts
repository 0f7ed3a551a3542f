import { readdirSync, readFileSync } from 'node:fs';
import sharp from 'sharp';

/** Drawn by tools/practiceBanners.ts. */
const FOLDER = new URL('banners/', import.meta.url);

/** One of the operator's banners as a PNG; `undefined` when there is none of that name. */
export const drawBanner = (id: string): Promise<Buffer> | undefined =>
  readdirSync(FOLDER).includes(`${id}.svg`)
    ? sharp(readFileSync(new URL(`${id}.svg`, FOLDER)))
        .png()
        .toBuffer()
    : undefined;
