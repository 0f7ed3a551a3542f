// The animation for eliminated players: a cross that is stamped on the seat.
import sharp from 'sharp';
import { svg } from './drawings';
import { skeletonArchive } from './samples';

const PAGE = { width: 256, height: 256 };
/**
 * The ends stay 48 from the edges, because the round caps of the wider stroke reach 34 further.
 */
const STROKES = 'M48 48L208 208M208 48L48 208';
const SIZE = 104;

/**
 * The dark stroke comes first, so that 12 units of it remain visible on each side of the lighter
 * one: (68 - 44) / 2.
 */
const PICTURE = `<path d="${STROKES}" stroke="#3f1d26" stroke-width="68" stroke-linecap="round"/>
  <path d="${STROKES}" stroke="#ff6f61" stroke-width="44" stroke-linecap="round"/>`;

const sized = (...keys: [time: number, size: number][]) => ({
  bones: { cross: { scale: keys.map(([time, size]) => ({ time, x: size, y: size })) } },
});

/**
 * The origin at minus half the size centres the cross on the root. It appears at about 250 units,
 * shrinks to 88 and settles at 104.
 */
const SKELETON = {
  skeleton: { spine: '4.3.0', x: -SIZE / 2, y: -SIZE / 2, width: SIZE, height: SIZE },
  bones: [{ name: 'root' }, { name: 'cross', parent: 'root' }],
  slots: [{ name: 'cross', bone: 'cross', attachment: 'cross' }],
  skins: [{ name: 'default', attachments: { cross: { cross: { width: SIZE, height: SIZE } } } }],
  animations: {
    appearance: sized([0, 2.4], [0.18, 0.85], [0.3, 1]),
    static: sized([0, 1], [1, 1]),
    disappearance: sized([0, 1], [0.2, 0]),
  },
};

export async function bustedCross(): Promise<Buffer> {
  const page = await sharp(Buffer.from(svg(PAGE.width, PAGE.height, PICTURE)))
    .png()
    .toBuffer();
  // The single region covers the whole page, and without track bones the animation moves nothing
  // but the cross.
  return skeletonArchive(SKELETON, page, PAGE, { cross: [0, 0, PAGE.width, PAGE.height] });
}
