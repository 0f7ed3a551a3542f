/*
 * Draws a swatch and a name for each colour that is stored as a string, in columns from top to
 * bottom. One index runs through all themes, so a theme continues where the last one ended.
 */
import { Graphics, Text } from 'pixi.js';
import { ResourceManager } from '../../src/assets/packs/ResourceManager';
import type { GalleryEntry } from '../GalleryEntry';
import { loadPacks } from '../loadPacks';
import { sharedStyle } from '../sharedStyle';

const ROW = 60;

/** All colours from the packs that styles can use. */
export default {
  group: 'skins',
  title: 'Colours of the packs',
  async show({ root, width, height }) {
    await loadPacks();
    const rows = Math.floor(height / ROW);
    const style = sharedStyle({ fontFamily: 'sans-serif', fontSize: 22, fill: 0xffffff });
    let index = 0;
    for (const theme of ResourceManager.getThemes()) {
      // Sort by name, because packs load in random order.
      for (const [name, color] of Object.entries(ResourceManager.getColors(theme)).toSorted()) {
        if (typeof color !== 'string') continue;
        const x = Math.floor(index / rows) * (width / 3) + 10;
        // The index grows here, after x has used it. With 12 rows, index 25 is in column 2 and row
        // 1, so y is 70.
        const y = (index++ % rows) * ROW + 10;
        const text = new Text({ text: theme === 'com' ? name : `${name} (${theme})`, style });
        text.position.set(x + 60, y + 8);
        // The first two characters are replaced by a hash, so '0xf5c451' becomes '#f5c451'.
        root.addChild(new Graphics().rect(x, y, 50, 42).fill(`#${color.slice(2)}`), text);
      }
    }
  },
} satisfies GalleryEntry;
