/*
 * Draws each figure string twice in a row: at the left as a filled shape, at the right as a mask
 * over a blue area with a yellow stripe.
 */
import { MaskSkin } from '../../src/display/objects/MaskSkin';
import { RootContainer } from '../../src/display/objects/RootContainer';
import { SimpleShape } from '../../src/display/objects/SimpleShape';
import type { GalleryEntry } from '../GalleryEntry';

const FIGURES = ['rect', 'rect|20', 'rect|20|6', 'rect|30,0,30,0', 'rect|0|10', 'ellipse', 'ellipse|10'];

/** All figures that a shape can have, as drawings and as masks. */
export default {
  group: 'shapes',
  title: 'Shapes and masks',
  show({ root }) {
    FIGURES.forEach((figure, index) => {
      const y = 20 + index * 110;
      // Odd rows are translucent, so the second row has alpha 0.6 and the first is opaque.
      const shape = new SimpleShape({ figure, color: 0x35d0a5, alpha: index % 2 ? 0.6 : 1 });
      const masked = new RootContainer();
      const content = new SimpleShape({ figure: 'rect', color: 0x5aa9ff });
      const stripe = new SimpleShape({ figure: 'rect', color: 0xf5c451 });
      const mask = new MaskSkin(figure);
      root.addChild(shape, masked);
      // The mask is also a child of the container that it clips, so it shares the position of the
      // content.
      masked.addChild(content, stripe, mask);
      masked.mask = mask;
      masked.setPosition(360, y);
      shape.setPosition(20, y);
      for (const object of [shape, content, mask]) object.setSize(300, 90);
      // The stripe covers the middle third of the 300 wide content, from 100 to 200.
      stripe.setPosition(100, 0);
      stripe.setSize(100, 90);
    });
  },
} satisfies GalleryEntry;
