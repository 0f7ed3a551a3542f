// Converts a drawing, `{ w, h, body }` in layout units, to SVG text and pixels. In addition to plain SVG, a body may use:
//   $gold, $gold@50              colours of the palette
//   fill="linear(#fff, #000)"    a gradient from top to bottom. A number at the start is the direction in degrees, as in
//                                CSS. A stop may have a position: "#fff 20%"
//   fill="radial(.5 .4 .7, …)"   a gradient around a point. The point and the radius are relative to the shape's box
//   filter="shadow(0 6 14 #0008)"   a drop shadow with offset, blur and colour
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

/** Returns the drawing as SVG text, with `ratio` pixels per layout unit. */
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

/**
 * Returns the drawing's pixels in RGBA: `{ data, width, height }`. Keeps them in `folder` for the next time.
 */
export async function toPixels(drawing, ratio, folder) {
  const svg = toSvg(drawing, ratio);
  const file = join(folder, `${createHash('sha1').update(svg).digest('hex')}.png`);
  const options = { limitInputPixels: false };
  if (!existsSync(file)) {
    mkdirSync(folder, { recursive: true });
    // Another process may draw the same picture at the same time.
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
