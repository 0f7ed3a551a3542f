// `npx tsx tools/practiceBanners.ts`: draws the banners of the practice server, with the same graphics as the
// lobby's tiles. It saves them as files, because the server imports nothing from the client's art.
import { mkdirSync, writeFileSync } from 'node:fs';
import { BLUE, fan, glint, golden, playingCard, RED, stack, YELLOW } from '../art/client_mobile/lobby.mjs';
import { circle, group, rect, text } from '../art/kit/shapes.mjs';
import { toSvg } from './packs/svg.mjs';

const GROUNDS = {
  emerald: ['#0a3a3a', '#1fa98c'],
  ocean: ['#122655', '#2f7be0'],
  amber: ['#43220f', '#d9822b'],
  plum: ['#2f1a5e', '#c2457a'],
} as const;

/** Decorations of 300 × 200 units for the lower right corner. */
const PROPS = {
  // Later items cover earlier ones, so here the cards lie in front of the chips.
  holdem: () => stack(50, 156, 5, RED, 0.9) + fan('As Kh', 190, 112, 92, 70, 16),
  omaha: () => fan('As Ad Ks Qh', 170, 110, 84, 44, 13),
  fast: () =>
    playingCard(['J', 's'], 116, 116, 88, -14) + golden('lightning-fill', 130, 30, 160) + glint(30, 110, 26),
  chips: () =>
    stack(226, 140, 8, YELLOW, 1.1) +
    stack(136, 148, 4, BLUE, 1.1) +
    stack(196, 166, 2, RED, 1.1) +
    glint(96, 50, 28),
  cup: () =>
    golden('trophy-fill', 70, 10, 180) +
    stack(52, 164, 3, RED) +
    stack(254, 164, 3, BLUE) +
    glint(36, 44, 26) +
    glint(256, 24, 20),
  gift: () =>
    golden('gift-fill', 80, 14, 170) + stack(56, 164, 4, RED) + glint(44, 44, 26) + glint(256, 30, 22),
};

/**
 * Pairs a colour scheme with a decoration. Both are keys of the tables above, so the compiler
 * rejects unknown names.
 */
type Look = readonly [ground: keyof typeof GROUNDS, props: keyof typeof PROPS];

/**
 * Draws the background from back to front: dark ground, glow, rings, decoration, then `more` on
 * top. The decoration's box ends at the lower edge, with a gap of 24 scaled units at the right.
 * For a tile of 1600 × 276 at scale 0.94, it starts at x = 1600 - 304.56 = 1295.44 and y = 276 -
 * 188 = 88.
 */
function scene(w: number, h: number, [ground, props]: Look, more = '', scale = 1) {
  const [dark, light] = GROUNDS[ground];
  // The radii are 70, 116 and 162. The discs are almost transparent and overlap, so the middle is
  // the brightest.
  const rings = [0, 1, 2].map(ring => circle(w - 90, h - 40, 70 + ring * 46, { fill: '#ffffff0a' }));
  const body =
    rect(0, 0, w, h, 0, { fill: dark }) +
    circle(w - 40, h, 520, { fill: `radial(.5 .5 .5, ${light}, ${light}00)` }) +
    rings.join('') +
    group(PROPS[props](), { transform: `translate(${w - 324 * scale} ${h - 200 * scale}) scale(${scale})` });
  return { w, h, body: body + more };
}

/** A tile is wide enough for both a small tile and a landscape header. */
const tile = (...look: Look) => scene(1600, 276, look, '', 0.94);

/**
 * The lines start at x = 48, and the decoration's box at 672 - 324 * 0.88 = 387. Longer texts run
 * into the decoration, which they cover because they are drawn later.
 */
const news = (above: string, title: string, below: string, ...look: Look) =>
  scene(
    672,
    184,
    look,
    text(above, 48, 50, 20, { spacing: 0.08 }) +
      text(title, 48, 106, 51) +
      text(below, 48, 148, 27, { fill: '$gold' }),
    0.88,
  );

/** Returns a banner for the login screen. It has a glow but no plate, because players can't tap it. */
function strip(words: string, [ground, props]: Look) {
  const [w, h] = [672, 96];
  const light = GROUNDS[ground][1];
  // The glow is a circle with a radius of 48 that the group below stretches by 672 / 96 = 7. It
  // becomes an ellipse as wide as the banner and fades out towards the edges.
  const glow = circle(0, 0, h / 2, { fill: `radial(.5 .5 .5, ${light}4d, ${light}00)` });
  // At scale 0.48, the decoration's box measures 144 × 96 and fills the height exactly. It starts
  // at x = 516 and leaves 12 units free at the right.
  const body =
    group(glow, { transform: `translate(${w / 2} ${h / 2}) scale(${w / h} 1)` }) +
    group(PROPS[props](), { transform: `translate(${w - 156} 0) scale(0.48)` }) +
    text(words, 32, 58, 29);
  return { w, h, body };
}

/**
 * The keys become part of the file names: `holdem` is saved as tile-holdem.svg.
 */
const TILES: Record<string, Look> = {
  holdem: ['emerald', 'holdem'],
  omaha: ['ocean', 'omaha'],
  tables: ['amber', 'fast'],
  windfall: ['plum', 'chips'],
};

/**
 * The three texts are the line above the title, the title and the line below it, in the order of
 * the parameters of `news`. The language codes become part of the file names.
 */
const NEWS: Record<string, { look: Look; texts: Record<string, readonly [string, string, string]> }> = {
  tournaments: {
    look: ['plum', 'cup'],
    texts: {
      en: ['STARTING EVERY FEW MINUTES', 'Tournaments', 'Rebuys, bounties, satellites'],
      es: ['CADA POCOS MINUTOS', 'Torneos', 'Recompras y satélites'],
      pt: ['A CADA POUCOS MINUTOS', 'Torneios', 'Recompras e satélites'],
    },
  },
  jackpot: {
    look: ['ocean', 'chips'],
    texts: {
      en: ['AT TABLE AQUILA', 'Bad beats pay', 'Lose with a flush or better'],
      es: ['EN LA MESA AQUILA', 'El bad beat paga', 'Con color o mejor'],
      pt: ['NA MESA AQUILA', 'Bad beat dá prêmio', 'Com flush ou melhor'],
    },
  },
  contests: {
    look: ['emerald', 'cup'],
    texts: {
      en: ['EVERY HAND COUNTS', 'Contests', 'Prizes for the best players'],
      es: ['CADA MANO CUENTA', 'Concursos', 'Premios para los mejores'],
      pt: ['CADA MÃO CONTA', 'Concursos', 'Prêmios para os melhores'],
    },
  },
};

const WELCOMES: Record<string, { look: Look; texts: Record<string, string> }> = {
  bonus: {
    look: ['plum', 'gift'],
    texts: {
      en: 'Log in to get your welcome bonus',
      es: 'Entra y recibe tu bono',
      pt: 'Entre e receba seu bônus',
    },
  },
  games: {
    look: ['emerald', 'holdem'],
    texts: {
      en: '19 games, always an open seat',
      es: '19 juegos y siempre hay asientos',
      pt: '19 jogos e sempre há lugares',
    },
  },
};

/** Pictures of a windfall's possible prizes. More chips mean larger prizes. Their background is the tile. */
const PRIZES: Record<string, string> = {
  quick: stack(60, 98, 4, RED) + stack(128, 102, 2, BLUE),
  classic: stack(60, 94, 6, BLUE) + stack(128, 100, 4, RED),
  big: stack(108, 86, 7, YELLOW) + stack(46, 94, 4, BLUE) + stack(138, 102, 2, RED) + glint(20, 14, 22),
};

/**
 * The slash at the end is necessary: without it, new URL would replace "banners" with the file
 * name, and the files would land one folder higher.
 */
const folder = new URL('../practice/storage/banners/', import.meta.url);
mkdirSync(folder, { recursive: true });
/**
 * `scale` changes only the width and height of the SVG, not its viewBox. A tile of 1600 units at
 * 1.25 is thus 2000 pixels wide, within the limit named below.
 */
const write = (id: string, picture: { w: number; h: number; body: string }, scale: number) =>
  writeFileSync(new URL(`${id}.svg`, folder), toSvg(picture, scale));
/** Adds the language to the id, except for English. */
const inLanguage = (id: string, language: string) => (language === 'en' ? id : `${id}.${language}`);

// The client's atlas accepts pictures of up to 2048 pixels in width.
for (const [id, look] of Object.entries(TILES)) write(`tile-${id}`, tile(...look), 1.25);
// These pictures have no ground of their own, so the tile shows through. They measure 368 × 268
// pixels.
for (const [id, body] of Object.entries(PRIZES)) write(`prize-${id}`, { w: 184, h: 134, body }, 2);
// Writes one file per language, such as news-jackpot.svg for English and news-jackpot.es.svg for
// Spanish.
for (const [id, { look, texts }] of Object.entries(NEWS))
  for (const [language, lines] of Object.entries(texts))
    write(inLanguage(`news-${id}`, language), news(...lines, ...look), 2);
for (const [id, { look, texts }] of Object.entries(WELCOMES))
  for (const [language, words] of Object.entries(texts))
    write(inLanguage(`welcome-${id}`, language), strip(words, look), 2);
