// Pictures of prizes and their light effects.
import { circle, group, icon, path } from '../kit/shapes.mjs';
import { draw } from '../kit/skins.mjs';

/**
 * Each tone is a gradient from a light to a dark colour.
 */
const TONES = {
  gold: ['#ffe39a', '#d99a2b'],
  mint: ['#9af0d6', '#1b9e82'],
  sky: ['#bfe0ff', '#2f7be0'],
  violet: ['#e0ccff', '#8458e0'],
  coral: ['#ffc4bc', '#e0503f'],
  gray: ['#93a3c2', '#55668a'],
};

/**
 * Each entry holds an icon name without "-fill" and a default tone. The level skins in home.mjs
 * are made by looping over these keys.
 */
export const PRIZES = {
  money: ['coins', 'gold'],
  tm: ['trophy', 'mint'],
  ticket: ['ticket', 'sky'],
  randomprize: ['seal-question', 'violet'],
  cplevel: ['arrow-fat-lines-up', 'mint'],
  offlineprize: ['gift', 'coral'],
};

export const emblem = (name, size, tone = 'gold') =>
  draw(
    size,
    size,
    group(
      icon(`ph:${name}-fill`, size * 0.06, size * 0.04, size * 0.88, {
        fill: `linear(${TONES[tone].join(', ')})`,
      }),
      {
        filter: `shadow(0 ${size / 50} ${size / 30} #00000080)`,
      },
    ),
  );

/**
 * An unknown kind throws as soon as the default tone is read.
 */
export const prize = (kind, size, tone = PRIZES[kind][1]) => emblem(PRIZES[kind][0], size, tone);

/**
 * The slice keeps # and six digits and drops the alpha, so #f5c45140 fades to #f5c45100. A palette
 * name would be cut wrongly.
 */
export const glow = (size, colour) =>
  draw(
    size,
    size,
    circle(size / 2, size / 2, size / 2, { fill: `radial(.5 .5 .5, ${colour}, ${colour.slice(0, 7)}00)` }),
  );

/** Returns twelve rays that fade at their ends. */
export function rays(size) {
  const r = size / 2;
  // The turn is a fraction of a full circle, and 0.25 points down because y grows downwards.
  const at = turn => `${r + r * Math.cos(turn * Math.PI * 2)} ${r + r * Math.sin(turn * Math.PI * 2)}`;
  // Each ray covers half of its twelfth, 15 degrees, followed by a gap of 15.
  const beams = Array.from(
    { length: 12 },
    (_, i) => `M${r} ${r}L${at((i - 0.25) / 12)}L${at((i + 0.25) / 12)}z`,
  );
  return draw(size, size, path(beams.join(''), { fill: 'radial(.5 .5 .5, #f5c45199, #f5c45100)' }));
}
