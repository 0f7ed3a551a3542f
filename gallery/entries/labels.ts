import { Direction } from '../../src/core/geometry/Direction';
import { Background } from '../../src/framework/components/Background';
import { GroundLabel } from '../../src/framework/components/GroundLabel';
import type { GalleryEntry } from '../GalleryEntry';
import { loadClient } from '../loadClient';

const LONG = 'A text that has no room is cut, or makes its label grow';

/**
 * The settings of each label. Labels in the first row have the size of their text. Labels in the second row
 * fill a given size.
 */
const LABELS: [label: string, more: Partial<GroundLabel>][] = [
  ['Pot $48.50', { skin: 'potBg', style: 'plate' }],
  ['7', { skin: 'badge', format: 'pillText.up' }],
  ['caption', { skin: 'plate', style: 'caption', format: 'buttonSmallText.up' }],
  ['at least 220 wide', { skin: 'plate', minWidth: 220, minHeight: 80, format: 'buttonSmallText.up' }],
  [`${LONG}. `.repeat(2), { skin: 'panel', style: 'plate', maxWidth: 640, format: 'label.body' }],
  ['&lt;b&gt;no markup&lt;/b&gt; {currency|1|USD} %0', { skin: 'panelDialog', style: 'plate' }],
];

/** Backgrounds and labels. At the top, the text sets the size, and below, a fixed size. */
export default {
  group: 'controls',
  title: 'Backgrounds and labels',
  expects: [/<b>no markup/],
  async show({ root, width }) {
    await loadClient();
    const make = (label: string, more: Partial<GroundLabel>) =>
      Object.assign(
        new GroundLabel(),
        { theme: 'com', format: 'label.body', align: Direction.LEFT, label },
        more,
      );
    let y = 20;
    for (const [text, more] of LABELS) {
      const label = make(text, { ...more, isAutoSize: true });
      root.addChild(label);
      label.setPosition(20, y);
      y += label.height + 16;
    }
    for (const [text, more] of LABELS) {
      // This padding moves the text down, because there is none at the bottom.
      const label = make(text, { ...more, style: '' });
      label.setSize(Math.min(width - 40, 460), 64);
      root.addChild(label);
      label.setPosition(20, y);
      y += 76;
    }
    ['panel', 'bannerMint', 'bannerArtCup', 'bannerSky'].forEach((skin, index) => {
      const background = Object.assign(new Background(), {
        theme: 'com',
        skin,
        ...(index === 3 && { tint: 0xf5c451 }),
      });
      background.setSize(150, 110);
      root.addChild(background);
      background.setPosition(20 + index * 170, y + 10);
    });
  },
} satisfies GalleryEntry;
