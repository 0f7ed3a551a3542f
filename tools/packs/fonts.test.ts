/*
 * Checks that the font list has a bold text font for each size that the client's size lookup
 * returns for a range of screen ratios.
 */
import { expect, test } from 'vitest';
import { BitmapFontLineHeightList } from '../../src/assets/fonts/BitmapFontLineHeightList';

test('the packs have the text fonts in every size that a screen can need', async () => {
  const { fonts } = await import(new URL('../../art/system_mobile/fonts.mjs', import.meta.url).href);
  const held = new Set(fonts.map(({ id }: { id: string }) => id));
  // Ratios from 0 to 4.9375 in steps of a sixteenth.
  const ratios = Array.from({ length: 80 }, (_, index) => index / 16);
  const wanted = ratios.flatMap(ratio =>
    [20, 50].map(size => `robotoCondensed_bold_${BitmapFontLineHeightList.getNearestFontSize(size, ratio)}`),
  );
  expect(wanted.filter(id => !held.has(id))).toEqual([]);
});
