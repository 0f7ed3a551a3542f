// Turns a drawing, `{ w, h, body }` in scene units, into SVG text and pixels. Beside plain SVG a body may use
//   $gold, $gold@50              colours of the palette
//   fill="linear(#fff, #000)"    a gradient from top to bottom; a first number is its direction in degrees,
//                                as in style sheets; a stop may end in its place: "#fff 20%"
//   fill="radial(.5 .4 .7, …)"   a gradient around a point, all three as shares of the shape's box
//   filter="shadow(0 6 14 #0008)"   offset, blur and colour of a drop shadow
//   filter="blur(8)"
import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import sharp from 'sharp';
import { paint } from '../../art/kit/palette.mjs';

const stops = list =>
  list
    .map((stop, index) => {
      const [, colour, place] = /^(.*?)(?:\s+([\d.]+)%)?$/.exec(stop.trim());
      const offset = place === undefined ? index / Math.max(1, list.length - 1) : Number(place) / 100;
      return `<stop offset="${offset}" stop-color="${colour}"/>`;
    })
    .join('');

const round = value => Math.round(value * 1e4) / 1e4;

const makers = {
  linear(id, parts) {
    const angle = /^-?[\d.]+$/.test(parts[0].trim()) ? (Number(parts.shift()) * Math.PI) / 180 : Math.PI;
    const [x, y] = [Math.sin(angle) / 2, -Math.cos(angle) / 2];
    const line = `x1="${round(0.5 - x)}" y1="${round(0.5 - y)}" x2="${round(0.5 + x)}" y2="${round(0.5 + y)}"`;
    return `<linearGradient id="${id}" ${line}>${stops(parts)}</linearGradient>`;
  },
  radial(id, parts) {
    const [x, y, r] = parts.shift().trim().split(/\s+/);
    return `<radialGradient id="${id}" cx="${x}" cy="${y}" r="${r}">${stops(parts)}</radialGradient>`;
  },
  shadow(id, [text]) {
    const [x, y, blur, colour] = text.trim().split(/\s+/);
    const shadow = `<feDropShadow dx="${x}" dy="${y}" stdDeviation="${blur / 2}" flood-color="${colour}"/>`;
    return filter(id, shadow);
  },
  blur: (id, [radius]) => filter(id, `<feGaussianBlur stdDeviation="${radius}"/>`),
};
const filter = (id, body) =>
  `<filter id="${id}" x="-50%" y="-50%" width="200%" height="200%" color-interpolation-filters="sRGB">${body}</filter>`;

/** The drawing as SVG text, `ratio` pixels to a scene unit. */
export function toSvg({ w, h, body }, ratio = 1) {
  const defs = new Map();
  const text = paint(body).replace(
    /(fill|stroke|filter)="(linear|radial|shadow|blur)\(([^"]*)\)"/g,
    (whole, attribute, kind, inner) => {
      if (!defs.has(whole)) {
        const id = `d${defs.size}`;
        defs.set(whole, { id, def: makers[kind](id, inner.split(/,(?![^(]*\))/)) });
      }
      return `${attribute}="url(#${defs.get(whole).id})"`;
    },
  );
  const head = `xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink"`;
  const size = `width="${w * ratio}" height="${h * ratio}" viewBox="0 0 ${w} ${h}"`;
  return `<svg ${head} ${size}><defs>${[...defs.values()].map(d => d.def).join('')}</defs>${text}</svg>`;
}

/** The drawing's pixels, `{ data, width, height }` in RGBA; drawn once and kept in the folder given. */
export async function toPixels(drawing, ratio, folder) {
  const svg = toSvg(drawing, ratio);
  const file = join(folder, `${createHash('sha1').update(svg).digest('hex')}.png`);
  const options = { limitInputPixels: false };
  if (!existsSync(file)) {
    mkdirSync(folder, { recursive: true });
    // Others may draw the same one meanwhile.
    const part = `${file}.${process.pid}`;
    writeFileSync(part, await sharp(Buffer.from(svg), options).png({ compressionLevel: 1 }).toBuffer());
    renameSync(part, file);
  }
  const { data, info } = await sharp(readFileSync(file))
    .ensureAlpha()
    .raw()
    .toBuffer({ resolveWithObject: true });
  return { data, width: info.width, height: info.height };
}
