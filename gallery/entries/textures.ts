/*
 * Places skins from the loaded packs and from addresses next to each other, and adds buttons that
 * lose the drawing context or change the pixel ratio. Everything goes through put, which also
 * records the skin in a list; the end of show waits for that list and the cleanup returns it to
 * SkinsManager. The module also fills window.skins and sets a navigation controller as soon as it
 * is imported, before any scene is shown.
 */
import { Graphics, Text } from 'pixi.js';
import { SkinsResources } from '../../src/assets/atlas/SkinsResources';
import { ResourceManager } from '../../src/assets/packs/ResourceManager';
import { SkinsManager } from '../../src/assets/skins/SkinsManager';
import { UrlNavigator, type NavigateController } from '../../src/core/addresses/UrlNavigator';
import { ShapeStyle } from '../../src/core/geometry/ShapeStyle';
import type { SkinObject } from '../../src/display/skins/SkinObject';
import { Resolution } from '../../src/display/stage/Resolution';
import type { GalleryEntry } from '../GalleryEntry';
import { loadPacks } from '../loadPacks';
import { quarters } from '../quarters';
import { sharedStyle } from '../sharedStyle';

declare global {
  // This only declares the type; the value is assigned below, when the module loads.
  interface Window {
    /** The sources of the skins, for the browser tests. */
    skins: {
      manager: typeof SkinsManager;
      resources: typeof SkinsResources;
      packs: typeof ResourceManager;
    };
  }
}
window.skins = { manager: SkinsManager, resources: SkinsResources, packs: ResourceManager };
// Only host is supplied, and the cast hides the absence of the rest. Code that calls another
// method of the controller would fail in this scene.
UrlNavigator.setNavigateController({ host: () => location.origin } as NavigateController);

/**
 * Skins from all kinds of sources. Nothing may look different after a lost drawing context or a new pixel
 * ratio.
 */
export default {
  group: 'skins',
  title: 'Textures: lost context, pixel ratio',
  async show({ root }) {
    await loadPacks();
    const shown: SkinObject[] = [];
    // A skin that is not found would make this throw at once, so a wrong name does not go
    // unnoticed. A skin added without put would be neither awaited nor stored.
    const put = (skin: SkinObject | undefined, x: number, y: number, width: number, height: number) => {
      root.addChild(skin!);
      skin!.setPosition(x, y);
      skin!.setSize(width, height);
      shown.push(skin!);
    };
    const local = ['sampleSimple', 'sampleSliced', 'samplePattern', 'sampleBounds', 'sampleQuality'];
    // Four to a row: index 3 is at x 530 and y 20, and index 4 begins the next row at x 20 and y
    // 120.
    [...local, 'sampleScalable', 'sampleImage'].forEach((name, index) =>
      put(
        SkinsManager.getSkin('com', name),
        20 + (index % 4) * 170,
        20 + Math.floor(index / 4) * 100,
        150,
        80,
      ),
    );
    // One skin in three states, passed as the third argument.
    ['up', 'down', 'disabled'].forEach((state, index) =>
      put(SkinsManager.getSkin('com', 'sampleStates', state), 20 + index * 170, 240, 150, 80),
    );

    const vector = new URL('resources/samples/resources/com/sampleVector.svg', location.href).href;
    // A picture from a server that is not a vector image.
    const picture = quarters(160, 80).toDataURL();
    // Two of the skins below share this mask, one with a plain image and one with a multi-scale
    // image.
    const sourceMask = new ShapeStyle('ellipse');
    put(SkinsManager.createSkin('unknownImage', vector), 20, 360, 150, 75);
    put(SkinsManager.createSkin('image', picture), 190, 360, 150, 75);
    put(SkinsManager.createSkin('image', picture, { sourceMask }), 360, 360, 150, 75);
    put(SkinsManager.createSkin('unknownImage', picture, { dynamicAtlasId: 'icons' }), 20, 460, 150, 75);
    const resized = { isMultiScaleImage: true, scaleType: 'proportional' };
    // The picture is 160 by 80, the same 2:1 shape as this box. The next skin puts it into a
    // square, where the proportions no longer match.
    put(SkinsManager.createSkin('image', picture, resized), 190, 460, 300, 150);
    put(SkinsManager.createSkin('image', picture, { ...resized, sourceMask }), 510, 460, 150, 150);
    // scaleType comes after the spread, so 'none' replaces 'proportional' and only
    // isMultiScaleImage is kept.
    put(SkinsManager.createSkin('image', picture, { ...resized, scaleType: 'none' }), 540, 360, 120, 75);

    const buttons: [string, () => void][] = [
      ['Lose context', () => Resolution.stage.renderer.context.forceContextLoss()],
      // Only the desktop client reacts to this. Use "?client=desktop".
      ['Ratio 1', () => void (Resolution.stage.devicePixelRatio = 1)],
      ['Ratio 2', () => void (Resolution.stage.devicePixelRatio = 2)],
    ];
    buttons.forEach(([text, act], index) => {
      const button = new Graphics().roundRect(20 + index * 230, 660, 210, 80, 12).fill(0x2f6fa3);
      // Pixi sends pointer events only to objects with an interactive event mode, and a Graphics
      // has none by default. The label on top keeps the default and so does not take the taps.
      button.eventMode = 'static';
      button.on('pointertap', act);
      const style = sharedStyle({ fontFamily: 'sans-serif', fontSize: 27, fill: 0xffffff });
      const label = new Text({ text, style });
      label.position.set(40 + index * 230, 684);
      root.addChild(button, label);
    });
    // Skins that are already valid count as done; the others finish with their valid event. If one
    // never becomes valid, show does not end.
    await Promise.all(shown.map(skin => skin.valid || new Promise(done => skin.addEvent('valid', done))));
    return () => shown.forEach(skin => SkinsManager.storeSkin(skin));
  },
} satisfies GalleryEntry;
