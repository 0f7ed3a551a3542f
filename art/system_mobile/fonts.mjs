// Text fonts as pictures, in every size that a screen may want. The client loads the few that suit its own; that is why
// they lie here: of a pack with "emoticons" in its name it loads all sizes.
import { characters } from '../kit/fonts.mjs';
import { bitmapFont } from '../kit/packs.mjs';

/** As far as the reference line heights go, see BitmapFontLineHeightList. */
const [SMALLEST, LARGEST] = [7, 100];

const { latin, cyrillic, signs } = characters;
const sizes = Array.from({ length: LARGEST - SMALLEST + 1 }, (_, index) => SMALLEST + index);

export const fonts = ['regular', 'bold'].flatMap(style =>
  sizes.map(size => bitmapFont(`robotoCondensed_${style}_${size}`, style, size, latin + cyrillic + signs)),
);
