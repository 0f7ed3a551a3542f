// Text fonts as pictures, in every size that a screen may need. The client loads only the sizes for its
// screen. They are not in a pack with "emoticons" in its name, because the client loads all sizes from such
// packs.
import { characters } from '../kit/fonts.mjs';
import { bitmapFont } from '../kit/packs.mjs';

/** The range of line heights, see BitmapFontLineHeightList. */
const [SMALLEST, LARGEST] = [7, 100];

const { latin, cyrillic, signs } = characters;
const sizes = Array.from({ length: LARGEST - SMALLEST + 1 }, (_, index) => SMALLEST + index);

export const fonts = ['regular', 'bold'].flatMap(style =>
  sizes.map(size => bitmapFont(`robotoCondensed_${style}_${size}`, style, size, latin + cyrillic + signs)),
);
