// Makes the web fonts and the style sheet that declares them.
import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { font, fontFile } from '../../art/kit/fonts.mjs';
import { suits } from '../../art/kit/shapes.mjs';

/**
 * Loads opentype.js with require, relative to this module, and takes the classes from the object
 * that it returns.
 */
const { Font, Glyph, Path } = createRequire(import.meta.url)('opentype.js');

/** @type {[name: string, face: string, weight: number, style: string][]} */
const condensed = [
  ['Regular', 'regular', 400, 'normal'],
  ['Bold', 'bold', 700, 'normal'],
  ['Italic', 'italic', 400, 'italic'],
  ['BoldItalic', 'boldItalic', 700, 'italic'],
];

/**
 * The height of capital letters in font units, with 1000 units to the em. The suits get both their
 * size and their position from it.
 */
const CAPITALS = 711;

/** Returns the font for cards: suits as high as capital letters, and the letters and digits of the ranks. */
function cardFont() {
  const signs = { s: '\u2660', h: '\u2665', d: '\u2666', c: '\u2663' };
  const type = font('bold');
  const unitsPerEm = 1000;
  const suitGlyphs = Object.entries(signs).map(([kind, sign]) => {
    const path = new Path();
    // The suits are treated as drawings of 100 × 100 units, which become 711 * 1.08 = 768 font
    // units in size. They reach 30 units above the capitals and about 27 below the baseline.
    const scale = (CAPITALS * 1.08) / 100;
    // Drawings count y downwards, glyphs upwards. The loop below turns y over itself, so fromSVG
    // must not flip it as well.
    for (const { ...command } of Path.fromSVG(suits[kind], { flipY: false }).commands) {
      for (const key of ['x', 'x1', 'x2']) if (key in command) command[key] = command[key] * scale + 20;
      for (const key of ['y', 'y1', 'y2'])
        if (key in command) command[key] = CAPITALS + 30 - command[key] * scale;
      path.commands.push(command);
    }
    return new Glyph({
      name: `suit.${kind}`,
      unicode: sign.codePointAt(0),
      advanceWidth: Math.round(100 * scale + 40),
      path,
    });
  });
  const letters = [...' 0123456789AKQJT'].map(character => {
    const glyph = type.charToGlyph(character);
    const path = new Path();
    for (const command of glyph.getPath(0, 0, unitsPerEm).commands) {
      // getPath also counts y downwards. Without the change of sign, the letters would be upside
      // down.
      for (const key of ['y', 'y1', 'y2']) if (key in command) command[key] = -command[key];
      path.commands.push(command);
    }
    // The outline is already scaled to 1000 units per em, so the width needs the same conversion:
    // with 2048 units in the source font, 1024 becomes 500.
    const advanceWidth = Math.round((glyph.advanceWidth * unitsPerEm) / type.unitsPerEm);
    return new Glyph({
      name: `u${character.codePointAt(0)}`,
      unicode: character.codePointAt(0),
      advanceWidth,
      path,
    });
  });
  // Glyph 0 of a font stands for characters that it lacks, so this one must stay first in
  // `glyphs`. Its path is empty.
  const missing = new Glyph({ name: '.notdef', unicode: 0, advanceWidth: 500, path: new Path() });
  const made = new Font({
    familyName: 'Cards',
    styleName: 'Regular',
    unitsPerEm,
    ascender: 928,
    descender: -244,
    glyphs: [missing, ...letters, ...suitGlyphs],
  });
  return Buffer.from(made.toArrayBuffer());
}

/** Returns the font files and their style sheet, by file name. All fonts get the same line height. */
export function webFonts() {
  const files = {};
  const rules = [];
  const add = (family, file, format, bytes, weight = 400, style = 'normal') => {
    files[file] = bytes;
    rules.push(
      `@font-face{font-family:"${family}";src:url("${file}") format("${format}");font-weight:${weight};` +
        `font-style:${style};font-display:block;ascent-override:110%;descent-override:25%}`,
    );
  };
  for (const [name, face, weight, style] of condensed) {
    const bytes = readFileSync(fontFile(face, 'woff2'));
    add('Roboto Condensed', `RobotoCondensed-${name}.woff2`, 'woff2', bytes, weight, style);
  }
  add('Roboto Medium Glow', 'Roboto-Medium.woff2', 'woff2', readFileSync(fontFile('medium', 'woff2')));
  add('Cards', 'Cards.otf', 'opentype', cardFont());
  // Must follow the last call of `add`, because it joins the rules collected so far.
  files['fonts.css'] = `${rules.join('\n')}\n`;
  return files;
}
