/*
 * Makes gallery entries that show the contents of one atlas on a single sheet. An entry picks the
 * normal or the sharp resource, collects one image per frame together with its display size, and
 * then arranges the images again and again at smaller scales until the sheet fits. The atlases
 * stay in a map between visits, while the images are made anew.
 */
import { Container } from 'pixi.js';
import { ClientAtlas } from '../src/assets/atlas/ClientAtlas';
import type { ImageResource } from '../src/assets/packs/ImageResource';
import { ResourceManager } from '../src/assets/packs/ResourceManager';
import type { AtlasFrame } from '../src/display/skins/atlasFrames';
import { BitmapImage2D } from '../src/display/skins/BitmapImage2D';
import type { SkinSource } from '../src/display/skins/skinEntries';
import { Resolution } from '../src/display/stage/Resolution';
import type { GalleryEntry } from './GalleryEntry';
import { loadPacks } from './loadPacks';
import { plate } from './plate';

const GAP = 12;
const SHARP = '-x2';

/** The atlases by resource. Each one cuts out its pictures only once. */
const atlases = new Map<ImageResource, ClientAtlas>();

/** Returns a larger size for sliced skins, to show how they are stretched. */
const shownSize = (frame: AtlasFrame, image: BitmapImage2D): [number, number] => {
  // The two directions are independent: a 24 x 24 picture that is sliced only horizontally is
  // shown at 150 x 24.
  const { width, height } = image.getCoreSize();
  return [frame.l?.x ? Math.max(width, 150) : width, frame.l?.y ? Math.max(height, 84) : height];
};

/** Shows all pictures of an atlas in rows, and scales them down if they do not fit. */
export const packAtlas = (title: string, id: string, theme = 'com'): GalleryEntry => ({
  group: 'skins',
  title,
  async show({ root, width, height }) {
    await loadPacks();
    // The sharp atlas needs both a dense screen and a source in the theme; otherwise the normal
    // one is used.
    const retina = Resolution.stage.devicePixelRatio >= 2 && ResourceManager.hasSource(theme, id + SHARP);
    const resource = ResourceManager.getItem(theme, retina ? id + SHARP : id) as ImageResource;
    let atlas = atlases.get(resource);
    if (!atlas) atlases.set(resource, (atlas = new ClientAtlas(resource)));
    const { skinsIds, skinsInfo } = resource.data as unknown as {
      skinsIds: string[];
      skinsInfo: Record<string, { type?: string }>;
    };
    const images: [BitmapImage2D, number, number][] = [];
    for (const name of skinsIds) {
      if (skinsInfo[name]!.type === 'color') continue;
      // A skin with several pictures has them in skins, possibly in nested lists, which flat
      // joins. Without skins, the info itself describes the one picture.
      const { skins, ...info } = atlas.getData(name, retina)!.info;
      for (const { frame } of (skins?.flat() ?? [info]) as SkinSource[]) {
        if (!frame) continue;
        const image = new BitmapImage2D(frame);
        images.push([image, ...shownSize(frame, image)]);
      }
    }

    // Places the images in rows of the given width and returns the height used. With room for 400
    // and three images 150 wide, two start at 12 and 174; the third would end at 486 and moves to
    // the next row. The test x > GAP keeps an image that is too wide from leaving an empty row
    // before it.
    const arrange = (room: number): number => {
      let [x, y, row] = [GAP, GAP, 0];
      for (const [image, w, h] of images) {
        if (x > GAP && x + w + GAP > room) [x, y, row] = [GAP, y + row + GAP, 0];
        image.setSize(w, h);
        image.setPosition(x, y);
        x += w + GAP;
        row = Math.max(row, h);
      }
      return y + row + GAP;
    };
    // A smaller scale also makes the rows longer: at 0.5, a scene 1200 wide has room for 2400.
    // Each check arranges the images, so the last one leaves them placed for the final scale. Near
    // 0.1 the search ends even if the sheet is still too high.
    let scale = 1;
    while (arrange(width / scale) * scale > height && scale > 0.1) scale -= 0.05;
    const sheet = new Container({ scale });
    sheet.addChild(...images.map(([image]) => image));
    // Dark panels and white icons are both visible on this colour.
    root.addChild(plate(0, 0, width, height, 0x3d5078), sheet);
  },
});
