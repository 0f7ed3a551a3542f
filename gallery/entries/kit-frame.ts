import type { GalleryEntry } from '../GalleryEntry';
import { showKit } from '../showKit';

/** The frame of a screen: header, tabs, action bar and footer. */
export default {
  group: 'controls',
  title: 'The frame of a screen',
  async show(scene) {
    return (await showKit(scene, 'KitFrame', 'Frame')).close;
  },
} satisfies GalleryEntry;
