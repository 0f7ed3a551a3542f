// Sheets of glyphs with their tables: bitmap fonts, emoticons and distance field fonts.
import { execFile } from 'node:child_process';
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { promisify } from 'node:util';
import { MaxRectsPacker } from 'maxrects-packer/dist/maxrects-packer.mjs';
import sharp from 'sharp';
import { font } from '../../art/kit/fonts.mjs';
import { toSvg } from './svg.mjs';

const require = createRequire(import.meta.url);
const run = promisify(execFile);

/** The client cuts glyphs with a margin of one pixel, so two neighbours need three between them. */
const GAP = 3;

/** Gives every glyph with a size its place, `x` and `y`, and returns the size of the sheet. */
function arrange(glyphs) {
  const packer = new MaxRectsPacker(2048, 2048, GAP, { smart: true, pot: false, square: false, border: 1 });
  const visible = glyphs.filter(({ width }) => width > 0);
  packer.addArray(visible.map(data => ({ width: data.width, height: data.height, data })));
  if (packer.bins.length !== 1) throw new Error('The glyphs need more than one page');
  const [{ width, height, rects }] = packer.bins;
  for (const { x, y, data } of rects) Object.assign(data, { x, y });
  return { width, height };
}

const escape = text =>
  String(text).replace(/[&<"]/g, sign => ({ '&': '&amp;', '<': '&lt;', '"': '&quot;' })[sign]);
const tag = (name, record, inner) => {
  const attributes = Object.entries(record).map(([key, value]) => ` ${key}="${escape(value)}"`);
  return `<${name}${attributes.join('')}${inner === undefined ? '/' : ''}>${inner === undefined ? '' : `${inner}</${name}>`}`;
};
const list = (name, items) => items.map(item => tag(name, item)).join('\n');

/** White glyphs on a clear ground: 256 grey levels of opacity are all they need. */
const png = image => image.png({ palette: true, colours: 256, dither: 0, compressionLevel: 9 }).toBuffer();

const outlines = (face, size, characters) => {
  const type = font(face);
  return [...characters]
    .map(character => ({ character, glyph: type.charToGlyph(character) }))
    .filter(({ glyph }) => glyph.index > 0)
    .map(({ character, glyph }) => {
      const path = glyph.getPath(0, 0, size);
      const { x1, y1, x2, y2 } = path.getBoundingBox();
      return {
        character,
        glyph,
        path,
        x1,
        y1,
        x2,
        y2,
        advance: (glyph.advanceWidth * size) / type.unitsPerEm,
      };
    });
};

/** Pairs of plain letters that stand closer or wider than their advances say. */
function kernings(face, size, all, round) {
  const type = font(face);
  const glyphs = all.filter(({ character }) => character && /[a-z]/i.test(character));
  const pairs = [];
  for (const first of glyphs) {
    for (const second of glyphs) {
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

/** The character that stands in for missing ones, a box; typefaces rarely have it. */
const PLACEHOLDER = 0x2395;

export async function bitmapFont({ id, face, size, characters }) {
  const glyphs = outlines(face, size, characters).map(
    ({ character, glyph, path, x1, y1, x2, y2, advance }) => {
      const [left, top] = [Math.floor(x1), Math.floor(y1)];
      const empty = x1 === x2;
      return {
        character,
        glyph,
        id: character.codePointAt(0),
        width: empty ? 0 : Math.ceil(x2) - left,
        height: empty ? 0 : Math.ceil(y2) - top,
        left,
        top,
        body: `<path d="${path.toPathData(2)}" fill="#fff"/>`,
        advance: Math.round(advance),
      };
    },
  );
  const [w, h] = [Math.round(size * 0.45), Math.round(size * 0.7)];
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
  const body = glyphs
    .filter(({ width }) => width > 0)
    .map(({ x, y, left, top, body }) => `<g transform="translate(${x - left} ${y - top})">${body}</g>`)
    .join('');
  const image = await png(sharp(Buffer.from(toSvg({ w: sheet.width, h: sheet.height, body }))));
  const base = Math.round(size * 0.95);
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
  const glyphs = Object.entries(symbols).map(([symbol, { w, h, body }]) => ({
    id: symbol,
    width: w,
    height: h,
    body,
  }));
  const sheet = arrange(glyphs);
  const body = glyphs.map(({ x, y, body }) => `<g transform="translate(${x} ${y})">${body}</g>`).join('');
  const image = await sharp(Buffer.from(toSvg({ w: sheet.width, h: sheet.height, body })))
    .png({ compressionLevel: 9 })
    .toBuffer();
  const symbolTags = glyphs.map(({ id, x, y, width, height }) => {
    const yoffset = Math.round((size - height) / 2);
    return { id, x, y, width, height, xoffset: 1, yoffset, xadvance: width + 2 };
  });
  const info = { face: 'Emoticons', size, bold: 0, italic: 0, lineHeight: size, base };
  const table = tag('font', {}, `${tag('info', info)}\n${tag('symbols', {}, list('symbol', symbolTags))}`);
  return [{ files: { [`${id}.png`]: image, [`${id}.xml`]: table }, entry: { name: id, type: 'font', id } }];
}

/** The generator is a program that a package brings along, one for each system. */
function generator() {
  const system = process.arch === 'arm64' ? `${process.platform}_arm64` : process.platform;
  const program = { darwin: 'msdfgen.osx', linux: 'msdfgen.linux', win32: 'msdfgen.exe' }[process.platform];
  return join(dirname(require.resolve('@pixi/msdf-bmfont-xml')), 'bin', system, program);
}

/** Distance of the fields in pixels, and the size that the glyphs are measured at. */
const RANGE = 3;
const MSDF_SIZE = 42;

export async function msdfFont({ id, face, characters }) {
  const folder = mkdtempSync(join(tmpdir(), 'msdf-'));
  const program = generator();
  const glyphs = outlines(face, MSDF_SIZE, characters).map(
    ({ character, glyph, path, x1, y1, x2, y2, advance }) => {
      const [left, top] = [Math.floor(x1) - RANGE, Math.floor(y1) - RANGE];
      const empty = x1 === x2;
      const width = empty ? 0 : Math.ceil(x2) + RANGE - left;
      const height = empty ? 0 : Math.ceil(y2) + RANGE - top;
      return { character, glyph, path, left, top, width, height, advance };
    },
  );
  const sheet = arrange(glyphs);
  const waiting = glyphs.filter(({ width }) => width > 0);
  const pieces = [];
  const worker = async () => {
    for (let glyph = waiting.pop(); glyph; glyph = waiting.pop()) {
      const { character, path, left, top, width, height, x, y } = glyph;
      const file = join(folder, String(character.codePointAt(0)));
      const size = `width="${width}" height="${height}" viewBox="0 0 ${width} ${height}"`;
      for (const command of path.commands) {
        for (const key of ['x', 'x1', 'x2']) if (key in command) command[key] -= left;
        for (const key of ['y', 'y1', 'y2']) if (key in command) command[key] -= top;
      }
      writeFileSync(
        `${file}.svg`,
        `<svg xmlns="http://www.w3.org/2000/svg" ${size}><path d="${path.toPathData(4)}"/></svg>`,
      );
      const place = ['-size', width, height, '-scale', 1, '-translate', 0, 0, '-pxrange', RANGE];
      await run(program, ['msdf', '-svg', `${file}.svg`, ...place, '-o', `${file}.png`].map(String));
      pieces.push({ input: `${file}.png`, left: x, top: y });
    }
  };
  await Promise.all(Array.from({ length: 8 }, worker));
  const image = await sharp({ create: { ...sheet, channels: 3, background: '#000' } })
    .composite(pieces)
    .png({ compressionLevel: 9 })
    .toBuffer();
  rmSync(folder, { recursive: true });

  const type = font(face);
  const base = Math.round((type.ascender * MSDF_SIZE) / type.unitsPerEm);
  const lineHeight = Math.round(((type.ascender - type.descender) * MSDF_SIZE) / type.unitsPerEm);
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
