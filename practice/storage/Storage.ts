import { randomUUID } from 'node:crypto';
import sharp from 'sharp';
import { drawBanner } from './banners';
import { bombPot } from './bombPot';
import { bustedCross } from './bustedCross';
import { draw } from './drawings';
import { SAMPLES } from './samples';
import { drawTag } from './tags';

export interface Stored {
  /** The content type without parameters. Clients use it to recognise the kind of file. */
  type: string;
  body: Buffer;
}

/** Ids that fail or answer slowly, for tests of the client. */
export const TROUBLE: Record<string, { status?: number; wait?: number }> = {
  'sample-missing': { status: 404 },
  'sample-unavailable': { status: 503 },
  'sample-slow': { wait: 16_000 },
};

/** The files in "/storage/": pictures and animations. Each is created at the first request. */
export class Storage {
  private readonly files = new Map<string, Stored>();

  async get(id: string): Promise<Stored | undefined> {
    const file = this.files.get(id) ?? (await this.make(id));
    // Keep only existing files. Otherwise, requests for random ids would fill the memory.
    if (file) this.files.set(id, file);
    return file;
  }

  /** Saves an uploaded picture as a square PNG and returns its id. Fails if the file is not a picture. */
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
