/*
 * Lays out many text fields from left to right in rows, each with a plate of its measured size
 * behind it, so that text outside its box is easy to see. One helper, put, creates, measures and
 * places a field, while the shared place object remembers where the next one goes. Three groups
 * pass through it: a grid of alignments, boxes of fixed size, and fields that find their own size.
 */
import { QVTextField } from '../../src/text/field/QVTextField';
import type { GalleryEntry } from '../GalleryEntry';
import { loadClient } from '../loadClient';
import { plate } from '../plate';

const REGISTRATION = 'Tournament registration';
const TEXT = 'Fold, call or raise: the clock runs.';

type Settings = Partial<QVTextField>;

/** Texts in boxes of a fixed size. The label of each box is the name of its setting. */
const CUTS: readonly (readonly [string, number, number, Settings])[] = [
  ['short', 60, 40, { format: 'label.caption', label: REGISTRATION, shortLabelFormat: 'Reg.' }],
  ['dots', 60, 40, { format: 'label.caption', label: REGISTRATION }],
  ['clipped', 160, 40, { label: REGISTRATION, useCutOff: false }],
  ['fits', 240, 40, { label: REGISTRATION }],
  ['lines', 200, 70, { label: `${TEXT} ${TEXT}`, wordWrap: true }],
  ['linesClipped', 200, 70, { label: `${TEXT} ${TEXT}`, wordWrap: true, useCutOff: false }],
  ['maxChars', 200, 70, { label: TEXT, maxChars: 10 }],
  ['longWord', 200, 100, { label: 'Donaudampfschifffahrtsgesellschaft', wordWrap: true }],
  ['spacing', 200, 100, { label: 'Big\nblind', letterSpacing: 8, lineSpacing: 10 }],
  ['right', 200, 100, { label: 'Right-aligned\n1,250.40\n9.05', hAlign: 'right' }],
  ['rightWrapped', 200, 100, { label: TEXT, hAlign: 'right', wordWrap: true }],
];

/** Texts that set their own size, within limits. */
const SIZES: readonly (readonly [string, Settings])[] = [
  ['auto', { label: 'As wide as it is' }],
  ['autoMin', { label: 'A', minWidth: 100, minHeight: 60, hAlign: 'center', vAlign: 'center' }],
  ['autoWrap', { label: TEXT, maxWidth: 200, wordWrap: true }],
  ['autoCut', { label: TEXT, maxWidth: 200 }],
  ['autoScale', { label: TEXT, maxWidth: 280, autoScale: true }],
  ['autoScaleCut', { label: `${TEXT} ${TEXT}`, maxWidth: 200, autoScale: true }],
];

/** All alignments, all ways to shorten a text, and texts that set their own size. */
export default {
  group: 'texts',
  title: 'Texts in boxes',
  expects: [/autoScaleCut.*limit reached/],
  async show({ root, width }) {
    await loadClient();
    // x and y are the corner of the next box; bottom is where the next row may start, below the
    // tallest box so far.
    const place = { x: 20, y: 20, bottom: 20 };
    const put = (name: string, settings: Settings, boxWidth = 0, boxHeight = 0) => {
      // The settings are spread last, so an entry can replace the default format, as 'short' and
      // 'dots' do with label.caption.
      const text = Object.assign(new QVTextField(), { name, format: 'label.text', ...settings });
      // A width of 0, the default, means that the field sets its own size. The size must be
      // settled here, since the lines below read text.width and text.height.
      if (boxWidth) text.setSize(boxWidth, boxHeight);
      else text.isAutoSize = true;
      root.addChild(text);
      // Start a new row if the box would cross the right edge. In a scene 720 wide, boxes of 200
      // start at 20, 236 and 452; the next would start at 668 and end at 868, so it moves to x 20
      // and y bottom.
      if (place.x + text.width > width) Object.assign(place, { x: 20, y: place.bottom });
      text.setPosition(place.x, place.y);
      // Index 0 puts the plate behind all texts that are already there.
      root.addChildAt(plate(text.x, text.y, text.width, text.height), 0);
      place.x += text.width + 16;
      // Boxes in a row can differ in height, so keep the largest value: a box at y 20 with height
      // 90 moves bottom to at least 126.
      place.bottom = Math.max(place.bottom, place.y + text.height + 16);
    };
    for (const vAlign of ['top', 'center', 'bottom']) {
      for (const hAlign of ['left', 'center', 'right']) {
        put(vAlign + hAlign, { label: `${vAlign}\n${hAlign} gjÅ`, vAlign, hAlign }, 200, 90);
      }
    }
    // Each group starts on a new row, even if the last one has space left.
    Object.assign(place, { x: 20, y: place.bottom });
    for (const [name, boxWidth, boxHeight, settings] of CUTS) put(name, settings, boxWidth, boxHeight);
    Object.assign(place, { x: 20, y: place.bottom });
    for (const [name, settings] of SIZES) put(name, settings);
  },
} satisfies GalleryEntry;
