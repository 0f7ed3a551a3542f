// The animation for bomb pots: a bomb falls and shakes the table. Below it is a plate for the client's text.
import sharp from 'sharp';
import { drawing, svg } from './drawings';
import { skeletonArchive } from './samples';

/**
 * The atlas states this size, so the PNG must match it and the regions must fit inside.
 */
const PAGE = { width: 512, height: 512 };
/** x, y, width and height in the picture. */
const REGIONS = {
  bomb: [0, 0, 256, 256],
  blast: [256, 0, 256, 256],
  plate: [0, 260, 400, 112],
  counter: [0, 380, 320, 72],
} as const;

/**
 * Each icon of 128 pixels grows to 240 and is moved by 8, which leaves a clear margin of 8 pixels
 * inside its 256-pixel region. Nothing is drawn in the counter region.
 */
const page = (): string =>
  svg(
    PAGE.width,
    PAGE.height,
    `<g transform="translate(8 8) scale(1.875)">${drawing('bomb')}</g>
     <g transform="translate(264 8) scale(1.875)">${drawing('collision')}</g>
     <rect x="4" y="264" width="392" height="104" rx="52" fill="#10161d" stroke="#ff9a56" stroke-width="5"/>`,
  );

/**
 * Scales both axes alike: [0.25, 1.2] becomes { time: 0.25, x: 1.2, y: 1.2 }. The result can be
 * spread into one bone together with turned().
 */
const sized = (...keys: [time: number, size: number][]) => ({
  scale: keys.map(([time, size]) => ({ time, x: size, y: size })),
});
const turned = (...keys: [time: number, degrees: number][]) => ({
  rotate: keys.map(([time, value]) => ({ time, value })),
});

/**
 * The swings shrink from 12 to 0 with keys from 0.25 to 0.55 seconds, starting when the bomb is
 * largest. The last key must be 0, or the bone would stay displaced.
 */
const QUAKE = { translate: [0, 12, -9, 6, -3, 0].map((y, step) => ({ time: 0.25 + step * 0.06, y })) };

/**
 * Spine draws slots in this order, so the blast lies behind the bomb and the counter above the
 * plate. Each value must name both a bone and a region.
 */
const SLOTS = { blast: 'blast', bomb: 'bomb', plate: 'plate', BombPot_Counter_Text: 'counter' } as const;

/**
 * The bones "quake" and "jolt" have no slot: they draw nothing and only carry movement for TRACKS.
 * The counter is a child of the plate and therefore scales with it. Animated scales multiply a
 * bone's own scale, so the blast rests at 256 × 1.5 = 384 units.
 */
const SKELETON = {
  skeleton: { spine: '4.3.0', x: -200, y: -200, width: 400, height: 400 },
  bones: [
    { name: 'root' },
    { name: 'blast', parent: 'root', y: 70, scaleX: 1.5, scaleY: 1.5 },
    { name: 'bomb', parent: 'root', y: 70 },
    { name: 'plate', parent: 'root', y: -110 },
    { name: 'counter', parent: 'plate' },
    { name: 'quake', parent: 'root' },
    { name: 'jolt', parent: 'root' },
  ],
  slots: Object.entries(SLOTS).map(([name, part]) => ({ name, bone: part, attachment: part })),
  skins: [
    {
      name: 'default',
      attachments: Object.fromEntries(
        Object.entries(SLOTS).map(([slot, part]) => [
          slot,
          { [part]: { width: REGIONS[part][2], height: REGIONS[part][3] } },
        ]),
      ),
    },
  ],
  animations: {
    appearance: {
      bones: {
        bomb: { ...sized([0, 0], [0.25, 1.2], [0.4, 1]), ...turned([0, -40], [0.4, 0]) },
        blast: sized([0, 0], [0.25, 0], [0.45, 1.15], [0.6, 1]),
        plate: sized([0, 0], [0.3, 0], [0.5, 1.1], [0.6, 1]),
        jolt: {
          ...QUAKE,
          ...sized([0.25, 1], [0.35, 1.04], [0.7, 1]),
          ...turned([0.25, 0], [0.32, 1.5], [0.42, -1], [0.55, 0]),
        },
        quake: QUAKE,
      },
    },
    static: {
      bones: {
        bomb: turned([0, 0], [0.1, 5], [0.3, -5], [0.4, 0]),
        blast: sized([0, 1], [0.2, 1.06], [0.4, 1]),
      },
    },
    disappearance: {
      bones: {
        bomb: sized([0, 1], [0.1, 1.2], [0.3, 0]),
        blast: sized([0, 1], [0.15, 1.4], [0.35, 0]),
        plate: sized([0, 1], [0.25, 0]),
      },
    },
  },
};

/** The buttons only move up and down, so that players can still tap them. */
const TRACKS = [
  { bone: 'jolt', target: 'tableArea' },
  { bone: 'jolt', target: 'seatsArea' },
  { bone: 'quake', target: 'controlsArea' },
];

/**
 * REGIONS becomes the atlas, and TRACKS goes into config.json.
 */
export const bombPot = async (): Promise<Buffer> =>
  skeletonArchive(SKELETON, await sharp(Buffer.from(page())).png().toBuffer(), PAGE, REGIONS, TRACKS);
