// Packs the pictures of an atlas into pages, and writes the description that the client needs to find them.
import { createHash } from 'node:crypto';
import { MaxRectsPacker } from 'maxrects-packer/dist/maxrects-packer.mjs';
import sharp from 'sharp';
import { slices } from '../../art/kit/skins.mjs';
import { toPixels } from './svg.mjs';

const PAGE = 2048;

/**
 * Returns the visible part of a picture, with one transparent pixel around it if possible. This pixel smooths
 * the edges of rotated pictures. The part is never empty, because the format does not support that.
 */
function visiblePart({ data, width, height }) {
  let [left, top, right, bottom] = [width, height, -1, -1];
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) {
      if (data[(y * width + x) * 4 + 3] === 0) continue;
      if (x < left) left = x;
      if (x > right) right = x;
      if (y < top) top = y;
      bottom = y;
    }
  }
  if (right < 0) return { x: 0, y: 0, w: 1, h: 1 };
  const [x, y] = [Math.max(left - 1, 0), Math.max(top - 1, 0)];
  return { x, y, w: Math.min(right + 2, width) - x, h: Math.min(bottom + 2, height) - y };
}

/**
 * Copies a part of a picture to a page. Repeats its outermost pixels around it, so that neighbours don't
 * shine through.
 */
function copy(from, part, page, x, y) {
  for (let row = -1; row <= part.h; row++) {
    const sourceRow = part.y + Math.min(Math.max(row, 0), part.h - 1);
    const source = (sourceRow * from.width + part.x) * 4;
    const target = ((y + row) * page.width + x) * 4;
    from.data.copy(page.data, target, source, source + part.w * 4);
    from.data.copy(page.data, target - 4, source, source + 4);
    from.data.copy(page.data, target + part.w * 4, source + (part.w - 1) * 4, source + part.w * 4);
  }
}

const scaled = (lines, ratio) => lines?.map(line => line * ratio);

/**
 * Collects the pictures of an atlas. Returns a frame record for each one, and completes it when all are
 * packed.
 */
class Frames {
  pictures = new Map();
  waiting = [];

  constructor(ratio, folder) {
    this.ratio = ratio;
    this.folder = folder;
  }

  add(picture, ratio = this.ratio) {
    const frame = {};
    this.waiting.push(this.load(picture, frame, ratio));
    return frame;
  }

  async load(picture, frame, ratio) {
    const { type, w, h, bounds, fill, scale } = picture;
    if (!Number.isInteger(w * ratio) || !Number.isInteger(h * ratio)) {
      throw new Error(`A picture of ${w} by ${h} has no whole size at ratio ${ratio}`);
    }
    const pixels = await toPixels(picture, ratio, this.folder);
    const full = { x: 0, y: 0, w: pixels.width, h: pixels.height };
    const part = type === 'color' || fill === 'repeat' ? full : visiblePart(pixels);
    const hash = createHash('sha1').update(pixels.data).update(JSON.stringify(part)).digest('hex');
    if (!this.pictures.has(hash)) this.pictures.set(hash, { pixels, part, frames: [] });
    this.pictures.get(hash).frames.push(frame);

    frame.f = { x: 0, y: 0, w: part.w, h: part.h };
    if (part.w !== full.w || part.h !== full.h) {
      frame.s = { w: full.w, h: full.h };
      frame.t = part;
    }
    const lines = slices(picture.slice, w, h);
    if (lines) {
      frame.l = {};
      if (lines.x) frame.l.x = scaled(lines.x, ratio);
      if (lines.y) frame.l.y = scaled(lines.y, ratio);
    }
    // Margins are in layout units, at every ratio.
    if (bounds) frame.ob = { t: 0, r: 0, b: 0, l: 0, ...bounds };
    if (fill) frame.fillType = fill;
    if (scale) frame.scaleType = scale;
  }

  async pack() {
    await Promise.all(this.waiting);
    // Keep the last row empty, because the client draws cut-off parts with the last pixel of the page.
    const packer = new MaxRectsPacker(PAGE, PAGE - 1, 0, { smart: true, pot: false, square: false });
    const pictures = [...this.pictures.entries()]
      .toSorted(([a], [b]) => (a < b ? -1 : 1))
      .map(([, value]) => value);
    packer.addArray(pictures.map(data => ({ width: data.part.w + 2, height: data.part.h + 2, data })));
    return Promise.all(
      packer.bins.map(({ width, height: used, rects }, index) => {
        const height = used + 1;
        const page = { width, height, data: Buffer.alloc(width * height * 4) };
        for (const { x, y, data } of rects) {
          copy(data.pixels, data.part, page, x + 1, y + 1);
          for (const frame of data.frames) {
            frame.f.x = x + 1;
            frame.f.y = y + 1;
            if (index > 0) frame.i = index;
          }
        }
        const raw = { width, height, channels: /** @type {const} */ (4) };
        const hasty = !!process.env['PACKS_IN_HASTE'];
        return sharp(page.data, { raw })
          .png({ compressionLevel: hasty ? 1 : 9, adaptiveFiltering: !hasty })
          .toBuffer();
      }),
    );
  }
}

const each = (record, make) =>
  Object.fromEntries(Object.entries(record).map(([key, value]) => [key, make(value)]));

const sources = {
  simple: (skin, frames) => ({ frame: frames.add(skin) }),
  color: (skin, frames) => ({ frame: frames.add(skin) }),
  quality: ({ picture, scales }, frames) => ({
    frame: frames.add(picture),
    ...Object.fromEntries(scales.map(scale => [`frame@${scale}`, frames.add(picture, scale)])),
  }),
  scalable: (skin, frames) => ({
    frames: skin.frames.map(frame => frames.add(frame)),
    default: skin.default,
  }),
  clip: (skin, frames) => ({
    size: { w: skin.w * frames.ratio, h: skin.h * frames.ratio },
    frames: skin.frames.map(frame => frames.add(frame)),
  }),
  spine: (skin, frames) => ({
    size: { w: skin.w, h: skin.h },
    frames: each(skin.frames, frame => frames.add(frame)),
    skelet: skin.skelet,
  }),
};
sources.spine3d = sources.spine;

const sourceEntry = (skin, frames) => ({ type: skin.type, ...sources[skin.type](skin, frames) });

const skinEntry = (skin, frames) => {
  if (skin.group === 'matrix') {
    return { group: 'matrix', skins: skin.skins.map(row => row.map(cell => sourceEntry(cell, frames))) };
  }
  if (skin.group !== 'states') return sourceEntry(skin, frames);
  const entry = { group: 'states', skins: skin.skins.map(state => sourceEntry(state, frames)) };
  return skin.states ? { ...entry, states: skin.states } : entry;
};

/** Returns the pages and the description of an atlas. `ratio` is the number of pixels per layout unit. */
export async function makeAtlas({ id, theme, skins, ratio = 1, upload = false }, folder) {
  const frames = new Frames(ratio, folder);
  const skinsInfo = each(skins, skin => skinEntry(skin, frames));
  const pages = await frames.pack();
  const description = { id, theme, skinsIds: Object.keys(skinsInfo), skinsInfo };
  if (upload) description.uploadToGPU = true;
  return { pages, description };
}
