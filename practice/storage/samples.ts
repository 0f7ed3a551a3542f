import { BlobReader, BlobWriter, TextReader, ZipWriter } from '@zip.js/zip.js';
import sharp from 'sharp';
import UPNG from 'upng-js';
import { chip } from './drawings';

/** Sample files with a turning chip, one for each file type that the storage supports. */

const SIZE = 128;
const FRAMES = 12;
/** The time between two frames, in milliseconds. */
const DELAY = 80;
const ANIMATED = { delay: Array.from({ length: FRAMES }, () => DELAY), loop: 0 };

const picture = (degrees = 0) => sharp(Buffer.from(chip(degrees)));
const pixels = (degrees: number) => picture(degrees).ensureAlpha().raw().toBuffer();

const frames = () =>
  // After 60 degrees, the chip looks the same as at the start.
  Promise.all(Array.from({ length: FRAMES }, (_, at) => pixels((at * 60) / FRAMES)));

/** Returns all frames in one tall picture, as the GIF and WebP encoders need them. */
const film = async () =>
  sharp(Buffer.concat(await frames()), {
    raw: { width: SIZE, height: SIZE * FRAMES, channels: 4, pageHeight: SIZE },
  });

interface Encoder {
  encode(
    frames: ArrayBuffer[],
    width: number,
    height: number,
    colours: number,
    delays: number[],
  ): ArrayBuffer;
}

async function apng(): Promise<Buffer> {
  const parts = (await frames()).map(frame => new Uint8Array(frame).buffer);
  return Buffer.from((UPNG as unknown as Encoder).encode(parts, SIZE, SIZE, 0, ANIMATED.delay));
}

/** Returns a Lottie animation with one layer: a chip with a mark that moves around its edge. */
function lottie(): string {
  const fixed = (k: number | number[]) => ({ a: 0, k });
  const place = {
    ty: 'tr',
    p: fixed([0, 0]),
    a: fixed([0, 0]),
    s: fixed([100, 100]),
    r: fixed(0),
    o: fixed(100),
  };
  const circle = (size: number, colour: number[]) => ({
    ty: 'gr',
    it: [
      { ty: 'el', p: fixed([0, 0]), s: fixed([size, size]) },
      { ty: 'fl', c: fixed(colour), o: fixed(100), r: 1 },
      place,
    ],
  });
  const mark = {
    ty: 'gr',
    it: [
      { ty: 'rc', p: fixed([0, -50]), s: fixed([16, 20]), r: fixed(0) },
      { ty: 'fl', c: fixed([1, 1, 1, 1]), o: fixed(100), r: 1 },
      place,
    ],
  };
  const turn = {
    a: 1,
    k: [
      { t: 0, s: [0], i: { x: [1], y: [1] }, o: { x: [0], y: [0] } },
      { t: 60, s: [360] },
    ],
  };
  const layer = {
    ddd: 0,
    ind: 1,
    ty: 4,
    nm: 'chip',
    sr: 1,
    ks: { o: fixed(100), r: turn, p: fixed([64, 64, 0]), a: fixed([0, 0, 0]), s: fixed([100, 100, 100]) },
    ao: 0,
    shapes: [mark, circle(80, [0.56, 0.11, 0.18, 1]), circle(120, [0.7, 0.15, 0.23, 1])],
    ip: 0,
    op: 60,
    st: 0,
    bm: 0,
  };
  const film = {
    v: '5.7.0',
    fr: 30,
    ip: 0,
    op: 60,
    w: SIZE,
    h: SIZE,
    nm: 'chip',
    ddd: 0,
    assets: [],
    layers: [layer],
  };
  return JSON.stringify(film);
}

/** Returns a Spine animation with one bone, which turns the chip. */
async function spine(): Promise<Buffer> {
  const turn = { bones: { chip: { rotate: [{}, { time: 1, value: 180 }, { time: 2, value: 360 }] } } };
  const skeleton = {
    skeleton: { spine: '4.3.0', x: -64, y: -64, width: SIZE, height: SIZE },
    bones: [{ name: 'root' }, { name: 'chip', parent: 'root' }],
    slots: [{ name: 'chip', bone: 'chip', attachment: 'chip' }],
    skins: [{ name: 'default', attachments: { chip: { chip: { width: SIZE, height: SIZE } } } }],
    animations: { idle: turn, animation: turn },
  };
  const size = { width: SIZE, height: SIZE };
  return skeletonArchive(skeleton, await picture().png().toBuffer(), size, { chip: [0, 0, SIZE, SIZE] });
}

/**
 * Returns a ZIP archive with a skeleton, its picture and its atlas. `regions` has the position of each part
 * in the picture.
 */
export async function skeletonArchive(
  skeleton: object,
  png: Buffer,
  { width, height }: { width: number; height: number },
  regions: Record<string, readonly number[]>,
  trackBones: readonly { bone: string; target: string }[] = [],
): Promise<Buffer> {
  const parts = Object.entries(regions).map(([name, bounds]) => `${name}\nbounds:${bounds.join()}\n`);
  const atlas = `main.png\nsize:${width},${height}\nfilter:Linear,Linear\n${parts.join('')}`;
  const zip = new ZipWriter(new BlobWriter('application/zip'));
  await zip.add('config.json', new TextReader(JSON.stringify({ name: 'main', atlas: 'main', trackBones })));
  await zip.add('main.json', new TextReader(JSON.stringify(skeleton)));
  await zip.add('main.atlas', new TextReader(atlas));
  await zip.add('main.png', new BlobReader(new Blob([new Uint8Array(png)])));
  return Buffer.from(await (await zip.close()).arrayBuffer());
}

export const SAMPLES: Record<string, { type: string; make: () => Promise<Buffer> | Buffer }> = {
  'sample-png': { type: 'image/png', make: () => picture().png().toBuffer() },
  'sample-jpeg': {
    type: 'image/jpeg',
    make: () => picture().flatten({ background: '#fff' }).jpeg().toBuffer(),
  },
  'sample-svg': { type: 'image/svg+xml', make: () => Buffer.from(chip(0)) },
  'sample-gif': { type: 'image/gif', make: async () => (await film()).gif(ANIMATED).toBuffer() },
  'sample-apng': { type: 'image/png', make: apng },
  'sample-webp': { type: 'image/webp', make: async () => (await film()).webp(ANIMATED).toBuffer() },
  'sample-lottie': { type: 'application/json', make: () => Buffer.from(lottie()) },
  'sample-spine': { type: 'application/zip', make: spine },
};
