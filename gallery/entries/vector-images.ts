/*
 * Draws a few small pictures as SVG text, makes vector skins from them and puts each in a framed
 * box of a different size, next to one skin from the packs. The packs are loaded first, because
 * SkinsManager supplies that skin. The skins made here stay in a map for the next visit, and the
 * function that show returns takes them out of the scene.
 */
import { Graphics } from 'pixi.js';
import { AsyncImageResource } from '../../src/assets/atlas/AsyncImageResource';
import type { VectorSkin } from '../../src/assets/atlas/SkinConfig';
import { VectorImage2D } from '../../src/assets/clips/VectorImage2D';
import { SkinsManager } from '../../src/assets/skins/SkinsManager';
import type { SkinObject } from '../../src/display/skins/SkinObject';
import type { GalleryEntry } from '../GalleryEntry';
import { loadPacks } from '../loadPacks';

const svg = (width: number, height: number, body: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}">${body}</svg>`;

const glow = svg(
  100,
  50,
  '<rect width="100" height="50" rx="10" fill="#7a5c1e"/><rect x="5" y="5" width="90" height="40" fill="#f0c040"/>',
);
/**
 * Three stripes of 20 units start at 0, 20 and 40, so the cuts at 20 and 40 further down fall
 * exactly on the borders between the colours.
 */
const beam = (sideways: boolean) => {
  const parts = ['#2050c0', '#30a0a0', '#c03030'].map((fill, index) => {
    const place = sideways
      ? `x="${index * 20}" width="20" height="40"`
      : `y="${index * 20}" width="40" height="20"`;
    return `<rect ${place} fill="${fill}"/>`;
  });
  return sideways ? svg(60, 40, parts.join('')) : svg(40, 60, parts.join(''));
};
const panel = svg(
  60,
  60,
  '<rect x="1" y="1" width="58" height="58" rx="18" fill="#183058" stroke="#5aa9ff"/>',
);

/** Vector images can't be destroyed, so this page always uses the same ones. */
const known = new Map<string, VectorImage2D>();

/**
 * The id alone is the key: once it is known, source and svgConfig are ignored, so another drawing
 * or configuration needs another id.
 */
async function load(id: string, source: string, svgConfig: VectorSkin): Promise<VectorImage2D> {
  let skin = known.get(id);
  if (skin) return skin;
  const image = new Image();
  // The colours contain '#', which would start the fragment of the address if it were not encoded.
  image.src = `data:image/svg+xml,${encodeURIComponent(source)}`;
  await image.decode();
  skin = new VectorImage2D(new AsyncImageResource(id, image, { dynamicAtlasId: 'svg', svgConfig }));
  known.set(id, skin);
  return skin;
}

/** Complete and sliced vector images in different sizes. The frames show the boxes that they fill. */
export default {
  group: 'skins',
  title: 'Vector images',
  async show({ root }) {
    await loadPacks();
    const put = (skin: SkinObject, x: number, y: number, width: number, height: number) => {
      root.addChild(skin, new Graphics().rect(x, y, width, height).stroke({ color: 0xffffff, alpha: 0.3 }));
      skin.setPosition(x, y);
      skin.setSize(width, height);
    };
    const ob = { t: 5, r: 5, b: 5, l: 5 };
    put(await load('glow', glow, { ob }), 20, 20, 180, 80);
    put(await load('smallGlow', glow, { ob }), 240, 20, 180, 40);
    const shipped = SkinsManager.getSkin('com', 'sampleVector')!;
    put(shipped, 460, 20, 240, 120);
    put(await load('row', beam(true), { slice: { x: [20, 40], y: [] } }), 20, 160, 300, 80);
    put(await load('column', beam(false), { slice: { x: [], y: [20, 40] } }), 360, 160, 80, 300);
    put(await load('panel', panel, { slice: { x: [20, 40], y: [20, 40] } }), 20, 260, 300, 200);
    // Runs before the page destroys its root, so that the kept skins are no longer in it. The skin
    // from the packs is not in the map and goes back to SkinsManager.
    return () => {
      known.forEach(skin => skin.removeFromParent());
      SkinsManager.storeSkin(shipped);
    };
  },
} satisfies GalleryEntry;
