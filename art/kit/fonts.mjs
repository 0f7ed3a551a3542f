// The typefaces that drawings, bitmap fonts and web fonts are made from.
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

const loaded = new Map();

/** The parsed typeface: "regular", "bold", "italic", "boldItalic", "plain" or "medium". */
export function font(face) {
  if (!loaded.has(face)) {
    const file = readFileSync(fontFile(face));
    loaded.set(face, parse(file.buffer.slice(file.byteOffset, file.byteOffset + file.length)));
  }
  return loaded.get(face);
}

/** Width of a text in units of its size, kerning included, and the path that draws it from (0, 0). */
export function outline(text, { face = 'bold', size = 100, spacing = 0 } = {}) {
  const type = font(face);
  const scale = size / type.unitsPerEm;
  const glyphs = [...text].map(character => type.charToGlyph(character));
  let x = 0;
  let data = '';
  glyphs.forEach((glyph, index) => {
    if (index > 0) x += type.getKerningValue(glyphs[index - 1], glyph) * scale + spacing * size;
    data += glyph.getPath(x, 0, size).toPathData(2);
    x += glyph.advanceWidth * scale;
  });
  return { width: x, data };
}
