import type { GalleryEntry } from '../GalleryEntry';
import { showKit } from '../showKit';

/** Check boxes, radio buttons and switches; tabs, segments and chips. */
export default {
  group: 'controls',
  title: 'Choices',
  async show(scene) {
    return (await showKit(scene, 'KitChoices')).close;
  },
} satisfies GalleryEntry;
