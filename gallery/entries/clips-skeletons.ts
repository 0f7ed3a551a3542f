/*
 * Shows twelve skeleton clips in a grid of four columns and publishes them by name in
 * window.clips. Clips 0 to 3 share one flat skeleton, 4 is an emoji with a smile in its slot, and
 * 5 to 11 try different options for content in the slot heart. The local function put places and
 * sizes a clip and returns it, so that content and animation can be added in the same statement.
 */
import { Graphics, Texture } from 'pixi.js';
import { SpineClip } from '../../src/assets/clips/SpineClip';
import { SpineClip3D } from '../../src/assets/clips/SpineClip3D';
import { SkinsManager } from '../../src/assets/skins/SkinsManager';
import type { SkinObject } from '../../src/display/skins/SkinObject';
import { QVTextField } from '../../src/text/field/QVTextField';
import type { GalleryEntry } from '../GalleryEntry';
import { loadClient } from '../loadClient';
import { quarters } from '../quarters';

declare global {
  interface Window {
    /** The clips by name, for the browser tests. */
    clips: Record<string, SpineClip | SpineClip3D>;
  }
}

function text(label: string): QVTextField {
  const field = new QVTextField();
  Object.assign(field, { format: 'title.text', isAutoSize: true, wordWrap: false, label });
  return field;
}

/**
 * Made at the first show and kept for later ones; the function that show returns leaves it alone.
 */
let sheet: Texture | undefined;

/** Skeletons with and without an animation, and content in their slots. */
export default {
  group: 'clips',
  title: 'Skeletons and their slots',
  async show({ root }) {
    await loadClient();
    const shown: SkinObject[] = [];
    // The position is the middle of the box. Index 5, for example, falls in the second column and
    // second row, at x 270 and y 320. One scale applies to both sides of the core size, so the
    // proportions stay.
    const put = <T extends SkinObject>(skin: T, name: string, index: number, scale = 1): T => {
      const [x, y] = [100 + (index % 4) * 170, 110 + Math.floor(index / 4) * 210];
      root.addChild(new Graphics().rect(x - 80, y - 90, 160, 180).stroke({ color: 0x2a3a5c }), skin);
      skin.setPosition(x, y);
      const { width, height } = skin.getCoreSize()!;
      skin.setSize(width * scale, height * scale);
      shown.push(skin);
      window.clips[name] = skin as unknown as SpineClip;
      return skin;
    };
    // Must come before the first put, which writes into this object. A new object also drops the
    // names from an earlier show.
    window.clips = {};
    // A function, because each cell asks for a skeleton of its own.
    const flat = () => SkinsManager.getSkin('com', 'sampleSpine') as unknown as SpineClip;
    const sized = () => SkinsManager.getSkin('com', 'sampleSpine3d') as unknown as SpineClip3D;

    put(flat(), 'still', 0).reset();
    put(flat(), 'playing', 1, 1.3).play('animation', true);
    const labelled = put(flat(), 'labelled', 2);
    labelled.injectElement('text', text('Label'));
    labelled.reset();
    const adaptive = put(flat(), 'adaptive', 3, 0.6);
    adaptive.injectElement('text', text('Label'), null, 'center', true);
    adaptive.reset();

    const emoji = put(SkinsManager.getSkin('com', 'emoji_item') as unknown as SpineClip, 'emoji', 4);
    const smile = SkinsManager.getSkin('com', 'smileSunglasses')!;
    const { width, height } = smile.getCoreSize()!;
    smile.setSize(width, height);
    // The offset is half the size of the smile: one of 40 by 40 would get 20 and 20.
    emoji.injectElement('Smiles', smile, { x: width / 2, y: height / 2 });
    emoji.reset();

    const slotName = 'heart';
    const picture = (sheet ??= Texture.from(quarters(80, 40)));
    put(sized(), 'picture', 5).injectElement(picture, { slotName, type: 'texture', adaptiveSize: true });
    put(sized(), 'middle', 6).injectElement(picture, { slotName, type: 'texture', mask: true });
    put(sized(), 'offset', 7).injectElement(picture, { slotName, type: 'texture', offset: { y: 40 } });
    put(sized(), 'screen', 8, 1.3).injectElement(text('Picture of a label'), {
      slotName,
      adaptiveSize: true,
    });
    // This clip and the next have the same scale and text and differ just in saveSize, so they can
    // be compared side by side.
    const live = put(sized(), 'live', 9, 0.6);
    live.injectElement(text('Live'), { slotName, type: 'displayObject' });
    const saved = put(sized(), 'saved', 10, 0.6);
    saved.injectElement(text('Live'), { slotName, type: 'displayObject', saveSize: true });
    const turning = put(sized(), 'turning', 11);
    turning.injectElement(text('Heart'), { slotName, type: 'displayObject' });
    turning.play('animation', true);
    return () => shown.forEach(skin => SkinsManager.destructSkin(skin));
  },
} satisfies GalleryEntry;
