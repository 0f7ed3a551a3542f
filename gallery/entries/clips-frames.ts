/*
 * Plays four downloaded animations and one clip from an atlas, and hands them to browser tests
 * through window.movingImages. Each address is shown in four boxes, two of them with a scale type,
 * and the atlas clip stands alone in the fifth row. The clips are published after the skins have
 * become valid, and the returned function gives the skins back to SkinsManager.
 */
import { Graphics } from 'pixi.js';
import type { FrameClip } from '../../src/assets/clips/FrameClip';
import { LottieClip } from '../../src/assets/clips/LottieClip';
import { RasterClip } from '../../src/assets/clips/RasterClip';
import { SkinsManager } from '../../src/assets/skins/SkinsManager';
import { UrlNavigator, type NavigateController } from '../../src/core/addresses/UrlNavigator';
import type { SkinObject } from '../../src/display/skins/SkinObject';
import type { GalleryEntry } from '../GalleryEntry';
import { loadPacks } from '../loadPacks';
import halves from '../samples/halves.webp?url&no-inline';
import patchesGif from '../samples/patches.gif?url&no-inline';
import patchesPng from '../samples/patches.png?url&no-inline';
import turn from '../samples/turn.json?url&no-inline';

declare global {
  interface Window {
    /** The visible clips and the number of frames that they share, for the browser tests. */
    movingImages: { clips: FrameClip[]; counts(): (number | undefined)[] };
  }
}

/** Downloaded animations of all types, and one from an atlas. Their boxes have different proportions. */
export default {
  group: 'clips',
  title: 'Animated images, playing',
  async show({ root }) {
    await loadPacks();
    // The controller has just the host method here, hence the cast; it names the origin of the
    // page itself.
    UrlNavigator.setNavigateController({ host: () => location.origin } as NavigateController);
    const shown: SkinObject[] = [];
    const put = (skin: SkinObject, column: number, row: number) => {
      const [x, y] = [20 + column * 170, 20 + row * 110];
      root.addChild(new Graphics().rect(x, y, 150, 90).stroke({ color: 0x2a3a5c }), skin);
      skin.setPosition(x, y);
      skin.setSize(150, 90);
      shown.push(skin);
    };
    [patchesGif, patchesPng, halves, turn].forEach((url, row) => {
      // Resolves the imported path against the page, so that the skins get a full address.
      const address = new URL(url, location.href).href;
      put(SkinsManager.createSkin('unknownImage', address), 0, row);
      ['fit', 'proportional'].forEach((scaleType, index) =>
        put(SkinsManager.createSkin('unknownImage', address, { scaleType }), index + 1, row),
      );
      // This clip must always show the same frame as the first one.
      put(SkinsManager.createSkin('unknownImage', address), 3, row);
    });
    const clip = SkinsManager.getSkin('com', 'sampleClip') as unknown as FrameClip;
    clip.repeat = true;
    put(clip as unknown as SkinObject, 0, 4);
    // A skin that is valid already is not waited for, since its event may have passed; the others
    // resolve when they report valid.
    await Promise.all(shown.map(skin => skin.valid || new Promise(done => skin.addEvent('valid', done))));
    // The first child counts as the clip where a skin has one, otherwise the skin itself.
    window.movingImages = {
      clips: shown.map(skin => (skin.children[0] ?? skin) as FrameClip),
      // A function, so that a test reads the counts at the time of its call; a value is undefined
      // while a class has no frames.
      counts: () => [RasterClip.frames?.count, LottieClip.frames?.count],
    };
    return () => shown.forEach(skin => SkinsManager.storeSkin(skin));
  },
} satisfies GalleryEntry;
