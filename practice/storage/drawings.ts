import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';

/** SVG pictures, made from icon sets. */

const { resolve } = createRequire(import.meta.url);
const sets: Record<string, Buffer> = {};

/** Returns the SVG content of an icon. The sets are large, so this reads only the part that it needs. */
function bodyOf(set: string, name: string): string | undefined {
  const text = (sets[set] ??= readFileSync(resolve(`@iconify-json/${set}/icons.json`)));
  const start = text.indexOf(`\t\t${JSON.stringify(name)}: {\n`);
  if (start < 0) return undefined;
  const drawing = text.toString('utf8', text.indexOf('{', start), text.indexOf('}', start) + 1);
  return (JSON.parse(drawing) as { body: string }).body;
}

/** Returns an icon of 128 × 128 pixels. */
export const drawing = (name: string): string | undefined => bodyOf('noto', name);

export const svg = (width: number, height: number, content: string): string =>
  `<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">${content}</svg>`;

/** Background gradients for avatars, from top to bottom. */
const GROUNDS = [
  ['#9fd8ee', '#2f7f9f'],
  ['#b7a2ff', '#5a3fb5'],
  ['#ffb3c7', '#b8436d'],
  ['#ffb26b', '#c4552d'],
  ['#ffe08a', '#cf8a1f'],
  ['#c3cee6', '#51658f'],
  ['#8fe6c8', '#1b8a72'],
  ['#8cc4ff', '#2a62c4'],
] as const;

function ground(name: string): string {
  const [light, dark] = GROUNDS[[...name].reduce((sum, sign) => sum + sign.charCodeAt(0), 0) % 8]!;
  return `<linearGradient id="ground" x2="0" y2="1"><stop stop-color="${light}"/><stop offset="1" stop-color="${dark}"/></linearGradient>`;
}

/** Avatars whose icon has another name in the set. */
const FACES: Record<string, string> = {
  cat: 'cat-face',
  dog: 'dog-face',
  horse: 'horse-face',
  monkey: 'monkey-face',
  mouse: 'mouse-face',
  rabbit: 'rabbit-face',
  tiger: 'tiger-face',
  chick: 'baby-chick',
  nobody: 'bust-in-silhouette',
  anonymous: 'ninja',
};

/** Icons with another name in the set. For all others, the id is "icon-" and the name in the set. */
const ICONS: Record<string, string> = {
  'icon-lightning': 'high-voltage',
  'icon-gem': 'gem-stone',
  'level-1': 'rock',
  'level-2': 'water-wave',
  'level-3': 'evergreen-tree',
  'level-4': 'snow-capped-mountain',
  'level-5': 'sun',
};

/** Icons of playing styles: white shapes on a dark background, because clients add the colour. */
const TINTED: Record<string, string> = {
  'icon-turtle': 'shield',
  'icon-rock': 'mountains',
  'icon-shark': 'fish-simple',
  'icon-telephone': 'phone',
  'icon-tornado': 'tornado',
  'icon-fire': 'fire',
};

const tinted = (shape: string): string =>
  svg(
    128,
    128,
    `<circle cx="64" cy="64" r="62" fill="#0e1628"/><g color="#fff" transform="translate(22 22) scale(.328)">${bodyOf('ph', `${shape}-fill`)}</g>`,
  );

const BANNERS: Record<string, { from: string; to: string; drawings: string[] }> = {
  'banner-welcome': { from: '#1c4a3e', to: '#0d1f2b', drawings: ['joker', 'crown', 'gem-stone'] },
  'banner-tables': { from: '#a9c3e6', to: '#4f74a8', drawings: ['spade-suit', 'heart-suit', 'club-suit'] },
  'banner-sitandgo': { from: '#6b3a1f', to: '#2b1310', drawings: ['high-voltage', 'trophy'] },
};

const TITLES: Record<string, { text: string; colour: string; icon: string }> = {
  'title-fornax': { text: 'Fornax', colour: '#ff9a56', icon: 'bomb' },
  'title-aquila': { text: 'Aquila', colour: '#ffd45e', icon: 'eagle' },
};

/** Returns a table's name as a picture. */
function title({ text, colour, icon }: (typeof TITLES)[string]): string {
  const words = `<text x="76" y="50" font-family="sans-serif" font-size="48" font-weight="800" font-style="italic" fill="${colour}">${text}</text>`;
  return svg(280, 64, `<g transform="scale(.5)">${drawing(icon)}</g>${words}`);
}

function avatar(name: string): string | undefined {
  const face = drawing(FACES[name] ?? name);
  if (!face) return undefined;
  return svg(
    208,
    208,
    `<defs>${ground(name)}</defs><circle cx="104" cy="104" r="104" fill="url(#ground)"/><g transform="translate(32 36) scale(1.125)">${face}</g>`,
  );
}

function banner({ from, to, drawings }: (typeof BANNERS)[string]): string {
  const shapes = drawings.map(
    (name, at) =>
      `<g transform="translate(${600 - at * 150 - 190} ${40 + (at % 2) * 24}) rotate(${at * 9 - 6} 64 64)">${drawing(name)}</g>`,
  );
  const fade = `<linearGradient id="fade" x2="1" y2="1"><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient>`;
  return svg(
    600,
    200,
    `<defs>${fade}</defs><rect width="600" height="200" fill="url(#fade)"/>${shapes.join('')}`,
  );
}

/** Returns the picture with this id, such as "avatar-fox", or `undefined` if there is none. */
export function draw(id: string): string | undefined {
  if (id.startsWith('avatar-')) return avatar(id.slice('avatar-'.length));
  if (Object.hasOwn(BANNERS, id)) return banner(BANNERS[id]!);
  if (Object.hasOwn(TITLES, id)) return title(TITLES[id]!);
  if (Object.hasOwn(TINTED, id)) return tinted(TINTED[id]!);
  const icon = Object.hasOwn(ICONS, id)
    ? drawing(ICONS[id]!)
    : id.startsWith('icon-') && drawing(id.slice('icon-'.length));
  return icon ? svg(128, 128, icon) : undefined;
}

/** Returns a poker chip, turned by this angle. */
export function chip(degrees: number): string {
  const marks = [0, 60, 120, 180, 240, 300].map(
    angle =>
      `<rect x="56" y="4" width="16" height="20" fill="#fff" transform="rotate(${angle + degrees} 64 64)"/>`,
  );
  return svg(
    128,
    128,
    `<circle cx="64" cy="64" r="60" fill="#b3263b"/>${marks.join('')}<circle cx="64" cy="64" r="38" fill="#8f1b2d" stroke="#fff" stroke-width="3"/>`,
  );
}
