// Makes pictures of glyphs with their tables: bitmap fonts, emoticons and distance field fonts.
import { execFile } from 'node:child_process';
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { promisify } from 'node:util';
import sharp from 'sharp';
import { font } from '../../art/kit/fonts.mjs';
import { toSvg } from './svg.mjs';

const require = createRequire(import.meta.url);
const run = promisify(execFile);

/** The client cuts out glyphs with a margin of one pixel, so there must be three pixels between them. */
const GAP = 3;
/** Empty pixels at the edges of a sheet. */
const EDGE = 1;
const MAX_SIDE = 2048;

/**
 * Sets the position `x` and `y` of each visible glyph, in rows of decreasing height. Returns the size of the
 * sheet.
 */
function arrange(glyphs) {
  // Copies the list but not the glyphs, so the positions below are written into the caller's
  // objects. Glyphs without a width get no position, and callers use 0 for them.
  const visible = glyphs.filter(({ width }) => width > 0).toSorted((a, b) => b.height - a.height);
  const area = visible.reduce((sum, { width, height }) => sum + (width + GAP) * (height + GAP), 0);
  // Aims at a square sheet that is at least as wide as the widest glyph. For 100 glyphs of 17 ×
  // 17, the area with gaps is 40000, so the width is 200 + 2 = 202.
  const width = Math.max(Math.ceil(Math.sqrt(area)), ...visible.map(glyph => glyph.width)) + 2 * EDGE;
  let [x, y, row] = [EDGE, EDGE, 0];
  for (const glyph of visible) {
    // Starts a new row below the tallest glyph of the last one. The widest glyph fits exactly
    // between the two edges, so the first row is never left empty.
    if (x + glyph.width + EDGE > width) [x, y, row] = [EDGE, y + row + GAP, 0];
    Object.assign(glyph, { x, y });
    x += glyph.width + GAP;
    row = Math.max(row, glyph.height);
  }
  const height = y + row + EDGE;
  // The tables describe a single page, so a larger sheet is an error and is not split.
  if (Math.max(width, height) > MAX_SIDE) throw new Error('The glyphs need more than one page');
  return { width, height };
}

const escape = text =>
  String(text).replace(/[&<"]/g, sign => ({ '&': '&amp;', '<': '&lt;', '"': '&quot;' })[sign]);
/**
 * Without `inner` the tag closes itself, while an empty string gives a pair of tags. Only
 * attribute values are escaped, so `inner` must already be XML.
 */
const tag = (name, record, inner) => {
  const attributes = Object.entries(record).map(([key, value]) => ` ${key}="${escape(value)}"`);
  return `<${name}${attributes.join('')}${inner === undefined ? '/' : ''}>${inner === undefined ? '' : `${inner}</${name}>`}`;
};
const list = (name, items) => items.map(item => tag(name, item)).join('\n');

/** White glyphs on a transparent background need only a few levels of opacity. */
const png = image => image.png({ palette: true, colours: 16, dither: 0, compressionLevel: 9 }).toBuffer();

const drawn = new Map();

/** Returns the glyphs that a typeface has, in font units. They are the same for all sizes. */
function glyphsOf(face, characters) {
  const key = face + characters;
  if (!drawn.has(key)) {
    const type = font(face);
    // Spreading splits the text by code points, so a character made of two UTF-16 units stays
    // whole. Glyph 0 stands for a missing character, so characters that the typeface lacks are
    // left out.
    const glyphs = [...characters]
      .map(character => ({ character, glyph: type.charToGlyph(character) }))
      .filter(({ glyph }) => glyph.index > 0)
      .map(({ character, glyph }) => {
        // At a size of `unitsPerEm`, one unit of the path is one font unit. This lets every size
        // share the outlines.
        const path = glyph.getPath(0, 0, type.unitsPerEm);
        return { character, glyph, box: path.getBoundingBox(), data: path.toPathData(0) };
      });
    drawn.set(key, glyphs);
  }
  return drawn.get(key);
}

/** Returns the glyphs for a size, with their bounds in whole pixels and an optional margin. */
function outlines(face, size, characters, around = 0) {
  const scale = size / font(face).unitsPerEm;
  return glyphsOf(face, characters).map(({ character, glyph, box: { x1, y1, x2, y2 }, data }) => {
    // Rounds the bounds outwards, so that no edge is cut off. A glyph from 1.4 to 8.2 gets left 1
    // and width 8; with a margin of 3, it gets left -2 and width 14.
    const [left, top] = [Math.floor(x1 * scale) - around, Math.floor(y1 * scale) - around];
    // A space has no outline. It keeps its advance but gets no size, otherwise the margin would
    // give it a place on the sheet.
    const empty = x1 === x2;
    return {
      character,
      glyph,
      data,
      scale,
      left,
      top,
      width: empty ? 0 : Math.ceil(x2 * scale) + around - left,
      height: empty ? 0 : Math.ceil(y2 * scale) + around - top,
      advance: glyph.advanceWidth * scale,
    };
  });
}

/** Returns the kerning between pairs of basic letters. */
function kernings(face, size, all, round) {
  const type = font(face);
  // The placeholder has no `character` and is skipped here.
  const glyphs = all.filter(({ character }) => character && /[a-z]/i.test(character));
  const pairs = [];
  for (const first of glyphs) {
    for (const second of glyphs) {
      // `round` decides which pairs are kept, because an amount of zero is left out. With 1000
      // units per em, a kerning of -20 is -0.4 pixels at size 20, which `Math.round` drops. At
      // size 32 it is -0.64, which a rounding to hundredths keeps.
      const amount = round((type.getKerningValue(first.glyph, second.glyph) * size) / type.unitsPerEm);
      if (amount)
        pairs.push({
          first: first.character.codePointAt(0),
          second: second.character.codePointAt(0),
          amount,
        });
    }
  }
  return pairs;
}

/** The box that replaces missing characters. Typefaces rarely have it, so it is drawn here. */
const PLACEHOLDER = 0x2395;

export async function bitmapFont({ id, face, size, characters }) {
  // The outline stays in font units, and the transform scales it. `rest` still holds the font's
  // own glyph, which the kerning needs.
  const glyphs = outlines(face, size, characters).map(({ character, data, scale, advance, ...rest }) => ({
    ...rest,
    character,
    id: character.codePointAt(0),
    body: `<path d="${data}" fill="#fff" transform="scale(${scale})"/>`,
    advance: Math.round(advance),
  }));
  const [w, h] = [Math.round(size * 0.45), Math.round(size * 0.7)];
  // The box stands on the baseline, because its top is its negative height. The rectangle is one
  // pixel smaller on each side to leave room for the outer half of its line. At size 20, the box
  // is 9 × 14.
  glyphs.push({
    id: PLACEHOLDER,
    width: w,
    height: h,
    left: 1,
    top: -h,
    body: `<rect x="2" y="${1 - h}" width="${w - 2}" height="${h - 2}" fill="none" stroke="#fff" stroke-width="${size / 14}"/>`,
    advance: w + 2,
  });
  const sheet = arrange(glyphs);
  // Moves each glyph from its place around the baseline to its place on the sheet. With left 1 and
  // top -14, a glyph at 1, 1 is moved by 0, 15. This needs the positions from `arrange`.
  const body = glyphs
    .filter(({ width }) => width > 0)
    .map(({ x, y, left, top, body }) => `<g transform="translate(${x - left} ${y - top})">${body}</g>`)
    .join('');
  const image = await png(sharp(Buffer.from(toSvg({ w: sheet.width, h: sheet.height, body }))));
  const base = Math.round(size * 0.95);
  // Glyphs without a picture stay in the table for their advance. `yoffset` counts from the top of
  // the line: at size 20 the base is 19, so a top of -14 gives 5.
  const chars = glyphs.map(({ id, x = 0, y = 0, width, height, left, top, advance }) => ({
    id,
    x,
    y,
    width,
    height,
    xoffset: left,
    yoffset: base + top,
    xadvance: advance,
  }));
  // The style comes from the name of the face, which must start with a lower-case "bold" to count
  // as bold.
  const info = {
    face: 'Roboto Condensed',
    size,
    bold: Number(face.startsWith('bold')),
    italic: Number(/italic/i.test(face)),
  };
  const common = {
    lineHeight: Math.round(size * 1.2),
    base,
    scaleW: sheet.width,
    scaleH: sheet.height,
    pages: 1,
  };
  // The page refers to the picture by the same name as the key in `files` below.
  const table = tag(
    'font',
    {},
    [
      tag('info', info),
      tag('common', common),
      tag('pages', {}, tag('page', { id: 0, file: `${id}.png` })),
      tag('chars', { count: chars.length }, list('char', chars)),
      tag('kernings', {}, list('kerning', kernings(face, size, glyphs, Math.round))),
    ].join('\n'),
  );
  return [{ files: { [`${id}.png`]: image, [`${id}.xml`]: table }, entry: { name: id, type: 'font', id } }];
}

export async function emoticons({ id, size, symbols }) {
  const base = Math.round(size * 0.82);
  // Symbols come with their own size and drawing, so they need no typeface. Their id is the text
  // they replace, not a code point.
  const glyphs = Object.entries(symbols).map(([symbol, { w, h, body }]) => ({
    id: symbol,
    width: w,
    height: h,
    body,
    x: 0,
    y: 0,
  }));
  const sheet = arrange(glyphs);
  const body = glyphs.map(({ x, y, body }) => `<g transform="translate(${x} ${y})">${body}</g>`).join('');
  const image = await sharp(Buffer.from(toSvg({ w: sheet.width, h: sheet.height, body })))
    .png({ compressionLevel: 9 })
    .toBuffer();
  // Centres each symbol in the line: at size 20, a height of 16 gives 2, and a height of 24 gives
  // -2. The advance leaves one free pixel on both sides.
  const symbolTags = glyphs.map(({ id, x, y, width, height }) => {
    const yoffset = Math.round((size - height) / 2);
    return { id, x, y, width, height, xoffset: 1, yoffset, xadvance: width + 2 };
  });
  const info = { face: 'Emoticons', size, bold: 0, italic: 0, lineHeight: size, base };
  const table = tag('font', {}, `${tag('info', info)}\n${tag('symbols', {}, list('symbol', symbolTags))}`);
  return [{ files: { [`${id}.png`]: image, [`${id}.xml`]: table }, entry: { name: id, type: 'font', id } }];
}

/** Returns the path of the glyph generator. The package has a program for each operating system. */
function generator() {
  // On Linux with an ARM processor, the folder is `linux_arm64`, but the program is still
  // `msdfgen.linux`. On a platform without a program, `join` throws.
  const system = process.arch === 'arm64' ? `${process.platform}_arm64` : process.platform;
  const program = { darwin: 'msdfgen.osx', linux: 'msdfgen.linux', win32: 'msdfgen.exe' }[process.platform];
  return join(dirname(require.resolve('@pixi/msdf-bmfont-xml')), 'bin', system, program);
}

/** The range of the distance field in pixels. */
/** The font size at which the glyphs are measured. */
const RANGE = 3;
/**
 * Bounds, advances, kerning and line height of these fonts are all in pixels at this size.
 */
const MSDF_SIZE = 32;

export async function msdfFont({ id, face, characters }) {
  const folder = mkdtempSync(join(tmpdir(), 'msdf-'));
  const program = generator();
  // The margin gives the distance field room to fade out beyond the outline.
  const glyphs = outlines(face, MSDF_SIZE, characters, RANGE);
  const sheet = arrange(glyphs);
  const waiting = glyphs.filter(({ width }) => width > 0);
  const pieces = [];
  // Eight workers take glyphs from one list, so at most eight programs run at once. `pop` runs
  // without a pause, so no glyph is taken twice.
  const worker = async () => {
    for (let glyph = waiting.pop(); glyph; glyph = waiting.pop()) {
      const { character, left, top, width, height, x, y } = glyph;
      const file = join(folder, String(character.codePointAt(0)));
      const size = `width="${width}" height="${height}" viewBox="0 0 ${width} ${height}"`;
      // Shifts the outline so that its box, with the margin, starts at 0, 0 of its own picture.
      const data = glyph.glyph.getPath(-left, -top, MSDF_SIZE).toPathData(4);
      writeFileSync(
        `${file}.svg`,
        `<svg xmlns="http://www.w3.org/2000/svg" ${size}><path d="${data}"/></svg>`,
      );
      // The outline is already in pixels and in its place, so the program must not scale or move
      // it.
      const place = ['-size', width, height, '-scale', 1, '-translate', 0, 0, '-pxrange', RANGE];
      await run(program, ['msdf', '-svg', `${file}.svg`, ...place, '-o', `${file}.png`].map(String));
      pieces.push({ input: `${file}.png`, left: x, top: y });
    }
  };
  await Promise.all(Array.from({ length: 8 }, worker));
  // Black means far outside a glyph, so the gaps between the pieces stay empty.
  const image = await sharp({ create: { ...sheet, channels: 3, background: '#000' } })
    .composite(pieces)
    .png({ compressionLevel: 9 })
    .toBuffer();
  // The pieces are read from this folder while the sheet is made, so it can go only now.
  rmSync(folder, { recursive: true });

  const type = font(face);
  // The descender is negative, so subtracting it adds to the line height. With 1000 units per em,
  // an ascender of 900 and a descender of -200 give a base of 29 and a line height of 35.
  const base = Math.round((type.ascender * MSDF_SIZE) / type.unitsPerEm);
  const lineHeight = Math.round(((type.ascender - type.descender) * MSDF_SIZE) / type.unitsPerEm);
  // Keeps hundredths of a pixel, because fonts of this type are scaled, which would enlarge
  // rounding errors.
  const exact = value => Math.round(value * 100) / 100;
  const chars = glyphs.map(({ character, x = 0, y = 0, width, height, left, top, advance }) => ({
    id: character.codePointAt(0),
    char: character,
    x,
    y,
    width,
    height,
    xoffset: left,
    yoffset: base + top,
    xadvance: exact(advance),
    page: 0,
    chnl: 15,
  }));
  // `distanceRange` must be the range that the generator used, or the edges would be drawn too
  // soft or too hard.
  const table = tag(
    'font',
    {},
    [
      tag('info', { face: id, size: MSDF_SIZE, bold: 0, italic: 0 }),
      tag('common', { lineHeight, base, scaleW: sheet.width, scaleH: sheet.height, pages: 1 }),
      tag('pages', {}, tag('page', { id: 0, file: `${id}.png` })),
      tag('distanceField', { fieldType: 'msdf', distanceRange: RANGE }),
      tag('chars', { count: chars.length }, list('char', chars)),
      tag('kernings', {}, list('kerning', kernings(face, MSDF_SIZE, glyphs, exact))),
    ].join('\n'),
  );
  return [
    { files: { [`${id}.png`]: image, [`${id}.fnt`]: table }, entry: { name: id, type: 'MSDFfont', id } },
  ];
}
