// The typefaces for drawings, bitmap fonts and web fonts.
import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';

const require = createRequire(import.meta.url);
const { parse } = require('opentype.js');
const condensed = face => `roboto-fontface/fonts/roboto-condensed/Roboto-Condensed-${face}`;

const packages = {
  regular: condensed('Regular'),
  bold: condensed('Bold'),
  italic: condensed('RegularItalic'),
  boldItalic: condensed('BoldItalic'),
  plain: 'roboto-fontface/fonts/roboto/Roboto-Regular',
  medium: 'roboto-fontface/fonts/roboto/Roboto-Medium',
};

export const fontFile = (face, extension = 'woff') => require.resolve(`${packages[face]}.${extension}`);

/**
 * Both ends are included, hence the `+ 1`: range(0x20, 0x7e) returns 95 characters.
 */
const range = (from, to) =>
  Array.from({ length: to - from + 1 }, (_, index) => String.fromCodePoint(from + index)).join('');

/** The characters in picture fonts. */
export const characters = {
  latin: range(0x20, 0x7e) + range(0xa0, 0xff) + range(0x100, 0x17f),
  cyrillic: range(0x400, 0x45f) + '\u0490\u0491',
  greek: range(0x384, 0x3ce),
  signs:
    '\u2013\u2014\u2018\u2019\u201c\u201d\u201e\u2022\u2026\u2030\u2039\u203a\u20ac\u20b9\u20ba\u20bd\u2116\u2122\u2212',
};

/**
 * Keeps each face after its first use, so its file is read and parsed once and later callers share
 * the same object.
 */
const loaded = new Map();

/** Returns the parsed typeface: "regular", "bold", "italic", "boldItalic", "plain" or "medium". */
export function font(face) {
  if (!loaded.has(face)) {
    const file = readFileSync(fontFile(face));
    // A Node Buffer can be a view into a larger ArrayBuffer. The slice cuts out exactly this
    // file's bytes; without it, the parser could start at the wrong offset.
    loaded.set(face, parse(file.buffer.slice(file.byteOffset, file.byteOffset + file.length)));
  }
  return loaded.get(face);
}

/** Returns the path of a text from (0, 0), and its width including kerning. */
export function outline(text, { face = 'bold', size = 100, spacing = 0 } = {}) {
  const type = font(face);
  const scale = size / type.unitsPerEm;
  const glyphs = [...text].map(character => type.charToGlyph(character));
  let x = 0;
  let data = '';
  glyphs.forEach((glyph, index) => {
    // Kerning is in font units and needs `scale`, while `spacing` is a fraction of the size: 0.16
    // at size 84 adds 13.44 per gap. Gaps are only between glyphs, so the width has no trailing
    // space that would shift centred text.
    if (index > 0) x += type.getKerningValue(glyphs[index - 1], glyph) * scale + spacing * size;
    data += glyph.getPath(x, 0, size).toPathData(2);
    x += glyph.advanceWidth * scale;
  });
  return { width: x, data };
}
