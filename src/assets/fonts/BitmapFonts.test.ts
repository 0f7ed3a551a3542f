// @vitest-environment happy-dom
import { TextureSource } from 'pixi.js';
import { expect, test, vi } from 'vitest';
import type { TextStyleHelper } from '../../text/markup/TextStyleHelper';
import { TextSymbol } from '../../text/markup/TextSymbol';
import { BitmapFontLineHeightList } from './BitmapFontLineHeightList';
import { BitmapFonts } from './BitmapFonts';
import { TextStyleConstant } from './TextStyleConstant';

// Vitest hoists this call above the imports, so `BitmapFonts` reads the fixed hairline. 1.6 rounds
// to 2, the height of the line fragment that the last test expects.
vi.mock('../../display/stage/Resolution', () => ({ Resolution: { hairline: 1.6 } }));

const source = new TextureSource({ width: 256, height: 256 });
const parse = (text: string) => new DOMParser().parseFromString(text, 'text/xml');
const char = (id: number, more = '') =>
  `<char id="${id}" x="5" y="0" width="10" height="12" xoffset="1" yoffset="2" xadvance="11" ${more}/>`;
/**
 * The kerning pair moves B (66) closer by 2 when it follows A (65). In a sheet without B the pair
 * is dropped.
 */
const sheet = (chars: string, lineHeight = 24) =>
  parse(`<font><info face="Face"/><common lineHeight="${lineHeight}" base="18"/><chars>${chars}</chars>
    <kernings><kerning first="65" second="66" amount="-2"/></kernings></font>`);
/**
 * The cast is enough because `BitmapFonts` reads just these four fields of a style.
 */
const style = (fontName: string, realSize: number, more = {}) =>
  ({ fontName, realSize, bold: false, italic: false, ...more }) as TextStyleHelper;
const symbol = (text: string) => new TextSymbol(text, {});

/**
 * Fonts stay in the static maps of `BitmapFonts` between tests, so the order of the tests matters:
 * 'Plain' must be registered first, because it later replaces an unknown font. Sheets without
 * their own entry in `chars` use the first entry.
 */
function register(name: string, sizes: number[], styles: number[], chars: string[], simple = false): void {
  const textures = sizes.map(() => source);
  const sheets = sizes.map((_, i) => sheet(chars[i] ?? chars[0]!));
  BitmapFonts.registerFonts(name, sizes, styles as TextStyleConstant[], textures, sheets, simple);
}

test('chooses the sizes to load', () => {
  BitmapFonts.registerDefaultSizes([20, 22, 25, 27, 30, 50], [34]);
  expect(BitmapFonts.fontSizes).toEqual([20, 22, 25, 27, 31, 51]);
  const { getLineHeight, getNearestFontSize } = BitmapFontLineHeightList;
  expect([7, 10, 70, 90].map(size => getNearestFontSize(size, 1))).toEqual([7, 11, 71, 91]);
  // Size 3 gives the same line height as 7, and 150 the same as 100, while the fractional 12.5
  // gives 0.
  expect([7, 31, 100, 150, 3, 12.5].map(getLineHeight)).toEqual([9, 37, 120, 120, 9, 0]);
});

test('a size without a font sheet uses scaled glyphs of the nearest size', () => {
  // Size 25 is 5 away from both 20 and 30, and the smaller size wins a tie.
  register('Plain', [20, 30], [0, 0], [char(65) + char(66) + char(9109)]);
  // Registered at 20. The scale is 30, the line height of size 25, divided by 24, that of size 20.
  expect(BitmapFonts.getBaseLineForFont('Plain', 25)).toBe(23);
  // 24 × 1.25 = 30. The base line is 18 × 1.25 = 22.5, which comes back as 23.
  expect(BitmapFonts.getLineHeightForFont('Plain', 25)).toBe(30);
  const drawn = BitmapFonts.getChar(symbol('B'), style('Plain', 20));
  // Each side with enough space gets a margin of one pixel: x 5 becomes 4, but y 0 stays.
  expect(drawn).toMatchObject({ xOffset: 0, yOffset: 2, width: 12, height: 13, xAdvance: 11 });
  expect(drawn.texture.frame).toMatchObject({ x: 4, y: 0, width: 12, height: 13 });
  expect(drawn.getKerningData()).toEqual(new Map([[65, -2]]));
  const scaled = BitmapFonts.getChar(symbol('B'), style('Plain', 25));
  // Offsets and advances keep their fractions: 2 × 1.25 = 2.5 and 11 × 1.25 = 13.75. The texture
  // is shared with the unscaled glyph.
  expect(scaled).toMatchObject({ width: 15, yOffset: 2.5, xAdvance: 13.75, texture: drawn.texture });
  expect(BitmapFonts.getChar(symbol('B'), style('Plain', 25))).toBe(scaled);

  // With a ratio of 2, size 15 aims at the sheet of size 30. A simple font then scales by 15 / 30,
  // so the line height of 24 becomes 12.
  BitmapFonts.registerDefaultSizes([20], [], 2);
  register('Simple', [15, 30], [0, 0], [char(65)], true);
  expect(BitmapFonts.getLineHeightForFont('Simple', 15)).toBe(12);
  // The ratio is static as well, so it must return to 1 for the tests below.
  BitmapFonts.registerDefaultSizes([20], [], 1);
});

test('missing styles and glyphs are replaced, and the text is still drawn', () => {
  register(
    'Styled',
    [20, 20],
    [TextStyleConstant.ITALIC, TextStyleConstant.REGULAR],
    [char(65, 'note="italic"') + char(9109), char(65) + char(70) + char(1000)],
  );
  const get = (text: string, more = {}) => BitmapFonts.getChar(symbol(text), style('Styled', 20, more));
  // Bold italic and bold are missing, so the italic sheet is used. It has no F, and its box
  // character (9109) is drawn instead.
  expect(get('F', { bold: true, italic: true })).toBe(get('⎕', { italic: true }));
  expect(get('F', { bold: true })).toBe(get('F'));
  // The regular sheet has neither the box nor a space, so its highest code, 1000 (hexadecimal
  // 3e8), is the placeholder.
  expect(get('Z')).toBe(get('\u03e8'));
  const stranger = BitmapFonts.getChar(symbol('A'), style('Unknown', 20));
  expect(stranger).toBe(BitmapFonts.getChar(symbol('A'), style('Plain', 20)));
  expect(BitmapFonts.getLastRegisteredFontName()).toBe('Plain');
  const special = symbol('👍🏽');
  // Without a special config this symbol has no ID to look up, which leads to the shared empty
  // glyph.
  expect(BitmapFonts.getChar(special, style('Plain', 20))).toMatchObject({ width: 0, xAdvance: 0 });
});

test('finds emoticons', () => {
  const glyph = 'x="1" y="1" width="30" height="30" xoffset="0" yoffset="0" xadvance="32"';
  const xml = parse(`<emoticons><info lineHeight="41" base="30"/>
    <symbols><symbol id="smile" ${glyph}/><symbol id="system_noEmoticon" ${glyph}/></symbols></emoticons>`);
  BitmapFonts.registerEmoticons([34], [source], [xml]);
  const emoticon = (symbolID: string) => {
    const result = symbol('👍🏽');
    result.specialSymbolConfig = { processorId: 'emoticon', symbolID };
    return result;
  };
  const get = (id: string) => BitmapFonts.getChar(emoticon(id), style('Plain', 34));
  // The margin adds a pixel on both sides, 30 + 2 = 32. The advance is not changed by it.
  expect(get('smile')).toMatchObject({ xAdvance: 32, width: 32 });
  expect(get('other')).toBe(get('system_noEmoticon'));
  expect(BitmapFonts.getLineHeight('Plain', emoticon('smile'), style('Plain', 34))).toBe(41);
});

test('registers fonts without a name, limits sizes, and ignores a second registration', () => {
  BitmapFonts.registerFonts('', [7], [0], [source], [sheet(char(65))]);
  expect(BitmapFonts.hasFont('Face')).toBe(true);
  // The name comes from the `face` attribute. Size 7 is below the minimum, so the sheet is stored
  // under 10.
  expect([...BitmapFonts.fonts.get('Face')!.get(0)!.sizes.keys()]).toEqual([10]);
  register('Face', [20], [0], [char(65)]);
  expect([...BitmapFonts.fonts.get('Face')!.get(0)!.sizes.keys()]).toEqual([10]);
  expect(BitmapFonts.getAdditionalLineFragmentTexture()).toMatchObject({ width: 1, height: 2 });
});
