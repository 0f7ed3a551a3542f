import { randomUUID } from 'node:crypto';
import sharp from 'sharp';
import { drawBanner } from './banners';
import { bombPot } from './bombPot';
import { bustedCross } from './bustedCross';
import { draw } from './drawings';
import { SAMPLES } from './samples';
import { drawTag } from './tags';

export interface Stored {
  /** The bare content type: clients tell the kinds apart by it. */
  type: string;
  body: Buffer;
}

/** Ids that fail or take their time, to see what a client makes of it. */
export const TROUBLE: Record<string, { status?: number; wait?: number }> = {
  'sample-missing': { status: 404 },
  'sample-unavailable': { status: 503 },
  'sample-slow': { wait: 16_000 },
};

/** The files behind "/storage/": pictures and animations, made when they are first asked for. */
export class Storage {
  private readonly files = new Map<string, Stored>();

  async get(id: string): Promise<Stored | undefined> {
    const file = this.files.get(id) ?? (await this.make(id));
    // Only what exists is kept, or any address would fill the memory.
    if (file) this.files.set(id, file);
    return file;
  }

  /** Keeps an uploaded picture as a square PNG and answers its id. Fails when the bytes are no picture. */
  async add(upload: Buffer): Promise<string> {
    const body = await sharp(upload, { limitInputPixels: 100_000_000 })
      .rotate()
      .resize(208, 208, { fit: 'cover' })
      .png()
      .toBuffer();
    const id = `upload-${randomUUID()}`;
    this.files.set(id, { type: 'image/png', body });
    return id;
  }

  private async make(id: string): Promise<Stored | undefined> {
    if (id === 'busted-cross') return { type: 'application/zip', body: await bustedCross() };
    if (id === 'bomb-pot') return { type: 'application/zip', body: await bombPot() };
    const banner = drawBanner(id);
    if (banner) return { type: 'image/png', body: await banner };
    const name = id === 'sample-slow' ? 'sample-png' : id;
    const sample = Object.hasOwn(SAMPLES, name) ? SAMPLES[name] : undefined;
    if (sample) return { type: sample.type, body: await sample.make() };
    const picture = drawTag(id) ?? draw(id);
    return picture === undefined ? undefined : { type: 'image/svg+xml', body: Buffer.from(picture) };
  }
}
