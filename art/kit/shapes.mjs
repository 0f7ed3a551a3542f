// Functions that return SVG shapes. All accept additional attributes, such as `{ fill: '$gold' }`.
import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { outline } from './fonts.mjs';

const { resolve } = createRequire(import.meta.url);

const attributes = record =>
  Object.entries(record)
    .filter(([, value]) => value !== undefined)
    .map(([name, value]) => ` ${name}="${value}"`)
    .join('');

export const rect = (x, y, w, h, r, more = {}) =>
  `<rect x="${x}" y="${y}" width="${w}" height="${h}" rx="${Math.min(r, w / 2, h / 2)}"${attributes(more)}/>`;

/** Draws a border that is completely inside the box, like in CSS. */
export const border = (x, y, w, h, r, width, more = {}) =>
  rect(x + width / 2, y + width / 2, w - width, h - width, r - width / 2, {
    fill: 'none',
    'stroke-width': width,
    ...more,
  });

export const circle = (x, y, r, more = {}) => `<circle cx="${x}" cy="${y}" r="${r}"${attributes(more)}/>`;
export const path = (d, more = {}) => `<path d="${d}"${attributes(more)}/>`;
export const line = (x1, y1, x2, y2, more = {}) =>
  `<line x1="${x1}" y1="${y1}" x2="${x2}" y2="${y2}"${attributes({ 'stroke-linecap': 'round', ...more })}/>`;
export const group = (body, more = {}) => `<g${attributes(more)}>${body}</g>`;

/** Draws a text as outlines. `y` is its baseline, and `anchor` is the part of the text at `x`. */
export function text(
  words,
  x,
  y,
  size,
  { face = 'bold', spacing = 0, anchor = 'start', fill = '$text', ...more } = {},
) {
  const { width, data } = outline(words, { face, size, spacing });
  const left = x - { start: 0, middle: width / 2, end: width }[anchor];
  return path(data, { transform: `translate(${left} ${y})`, fill, ...more });
}

/** Draws a text whose capital letters are centred in the box. */
export const centred = (words, x, y, w, h, size, more = {}) =>
  text(words, x + w / 2, y + h / 2 + size * 0.356, size, { anchor: 'middle', ...more });

const collections = {};

/** Draws an icon in a square box. The name has the icon set and the icon, such as "ph:gear-fill". */
export function icon(name, x, y, size, more = {}) {
  const [collection, id] = name.split(':');
  collections[collection] ??= JSON.parse(
    readFileSync(resolve(`@iconify-json/${collection}/icons.json`), 'utf8'),
  );
  const { icons, aliases = {}, width = 16, height = 16 } = collections[collection];
  const found = icons[id] ?? icons[aliases[id]?.parent];
  if (!found) throw new Error(`No icon "${name}"`);
  const { fill = '$text', ...rest } = more;
  const box = `0 0 ${found.width ?? width} ${found.height ?? height}`;
  const body = found.body.replaceAll('currentColor', fill);
  return `<svg x="${x}" y="${y}" width="${size}" height="${size}" viewBox="${box}"><g${attributes(rest)}>${body}</g></svg>`;
}

const round = (x, y, r) => {
  const k = r * 0.5523;
  return (
    `M${x} ${y - r}C${x + k} ${y - r} ${x + r} ${y - k} ${x + r} ${y}C${x + r} ${y + k} ${x + k} ${y + r} ${x} ${y + r}` +
    `C${x - k} ${y + r} ${x - r} ${y + k} ${x - r} ${y}C${x - r} ${y - k} ${x - k} ${y - r} ${x} ${y - r}Z`
  );
};

/** The suits in a box of 100 × 100 units. */
export const suits = {
  s:
    'M50 4C36 25 8 40 8 62C8 75 18 83 29 83C37 83 43 79 47 73C46 84 42 92 34 96L66 96C58 92 54 84 53 73' +
    'C57 79 63 83 71 83C82 83 92 75 92 62C92 40 64 25 50 4Z',
  h:
    'M50 94C38 76 6 57 6 31C6 16 17 7 29 7C38 7 46 12 50 20C54 12 62 7 71 7C83 7 94 16 94 31' +
    'C94 57 62 76 50 94Z',
  d: 'M50 3C58 20 70 36 85 50C70 64 58 80 50 97C42 80 30 64 15 50C30 36 42 20 50 3Z',
  c:
    round(50, 26, 22) +
    round(28, 59, 22) +
    round(72, 59, 22) +
    'M50 30L63 52L53 62C54 80 58 91 66 96L34 96C42 91 46 80 47 62L37 52Z',
};

export const suit = (name, x, y, size, more = {}) =>
  path(suits[name], { transform: `translate(${x} ${y}) scale(${size / 100})`, ...more });
