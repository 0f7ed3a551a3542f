/*
 * Shows twenty texts in a grid above a row of skins loaded by address, with a button that makes
 * the renderer lose its drawing context. The scene counts as shown only when each image is valid,
 * so a later loss of the context hits finished pictures. The images are borrowed from SkinsManager
 * and go back to it in the cleanup.
 */
import { SkinsManager } from '../../src/assets/skins/SkinsManager';
import { Resolution } from '../../src/display/stage/Resolution';
import { QVTextField } from '../../src/text/field/QVTextField';
import { RenderStrategy } from '../../src/text/field/RenderStrategy';
import type { GalleryEntry } from '../GalleryEntry';
import { loadClient } from '../loadClient';
import { plate } from '../plate';

const FORMATS = ['label.text', 'label.amount', 'label.felt', 'label.small', 'label.felt'];
const VECTOR = 'samples/resources/com/sampleVector.svg';
const PICTURE = 'fonts_emoticons_bmp/resources/com/emoticons_34.png';
const IMAGES = [
  ['unknownImage', VECTOR],
  ['unknownImage', PICTURE],
  ['image', VECTOR],
  ['image', PICTURE],
  ['image', PICTURE, { scaleType: 'fit' }],
] as const;

/** Texts in all rendering modes, with and without filters, next to images from a server. */
export default {
  group: 'texts',
  title: 'Texts and server images: lost context',
  async show({ root }) {
    await loadClient();
    root.addChild(plate(0, 0, 720, 640, 0x16806f));
    const texts = Array.from({ length: 20 }, (_, index) => {
      const text = new QVTextField();
      text.name = `text${index}`;
      text.format = FORMATS[index % FORMATS.length]!;
      // Only the last two texts, 18 and 19, use MSDF. The label leaves out the spade for the same
      // two, so both limits must change together.
      if (index >= 18) text.renderStrategyId = RenderStrategy.MSDF;
      text.isAutoSize = true;
      text.label = `Pot ${index + 1}: <b>$${(index + 1) * 125}</b>${index < 18 ? ' \u2660' : ''}`;
      // Three texts to a row: index 4 is in column 1 of row 1, at x 255 and y 80. The last row
      // starts at y 380, above the images at 460.
      text.setPosition(20 + (index % 3) * 235, 20 + Math.floor(index / 3) * 60);
      return text;
    });
    root.addChild(...texts);

    const images = IMAGES.map(([type, path, config], index) => {
      const image = SkinsManager.createSkin(type, new URL(`resources/${path}`, location.href).href, config);
      image.setSize(120, 80);
      image.setPosition(20 + index * 135, 460);
      root.addChild(image);
      return image;
    });
    // Wait only for images that are not valid yet; one that is already valid may have no further
    // event to send.
    await Promise.all(images.map(image => image.valid || new Promise(done => image.addEvent('valid', done))));

    const button = plate(20, 560, 210, 60, 0x2f6fa3);
    button.on('pointertap', () => Resolution.stage.renderer.context.forceContextLoss());
    const label = Object.assign(new QVTextField(), { format: 'label.text', label: 'Lose context' });
    label.isAutoSize = true;
    label.setPosition(50, 574);
    // The label is added after the button and lies on top of it, so it must not take the taps
    // meant for the button.
    label.clickable = false;
    root.addChild(button, label);
    return () => images.forEach(image => SkinsManager.storeSkin(image));
  },
} satisfies GalleryEntry;
