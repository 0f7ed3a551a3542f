// Playing cards, made from the same pieces as the card atlases: base, rank and suits. All sizes depend on the
// card's width, so the same code draws cards of any size.
import { outline } from './fonts.mjs';
import { border, group, path, rect, suit } from './shapes.mjs';

export const RANKS = ['2', '3', '4', '5', '6', '7', '8', '9', 'T', 'J', 'Q', 'K', 'A'];
export const heightOf = w => Math.round(w * 1.4);

export const colours = { s: '$suitBlack', h: '$suitRed', c: '$suitBlack', d: '$suitRed' };

/** The positions and sizes of the pieces, relative to the card's width: [left, top, width, height]. */
export const places = {
  rank: [0.06, 0.06, 0.5, 0.44],
  small: [0.115, 0.545, 0.24, 0.24],
  large: [0.4, 0.8, 0.54, 0.54],
};

/** Very small cards show only one suit, and a larger rank. */
export const placesOfSmallCards = {
  rank: [0.07, 0.07, 0.62, 0.54],
  large: [0.36, 0.74, 0.58, 0.58],
};

export function base(w, fill = 'linear(#ffffff, #eef1f7)', edge = '#10182b3d') {
  const [h, r] = [heightOf(w), w * 0.1];
  return rect(0, 0, w, h, r, { fill }) + border(0, 0, w, h, r, Math.max(1, w / 140), { stroke: edge });
}

/** Draws a rank in the full height of its box. "10" is as wide as the other ranks. */
export function rank(letter, boxWidth, boxHeight, fill) {
  const size = boxHeight / 0.72;
  const { width, data } = outline(letter === 'T' ? '10' : letter, {
    size,
    spacing: letter === 'T' ? -0.05 : 0,
  });
  const narrow = Math.min(1, (boxWidth * 0.9) / width);
  const left = letter === 'T' ? 0 : Math.max(0, (boxWidth * 0.72 - width) / 2);
  return path(data, { fill, transform: `translate(${left} ${boxHeight}) scale(${narrow} 1)` });
}

export const card = (letter, kind, w, fill = colours[kind]) => {
  /** @type {(at: number[], body: string) => string} */
  const place = ([x, y], body) => group(body, { transform: `translate(${x * w} ${y * w})` });
  const { rank: index, small, large } = places;
  return (
    base(w) +
    place(index, rank(letter, index[2] * w, index[3] * w, fill)) +
    place(small, suit(kind, 0, 0, small[2] * w, { fill })) +
    place(large, suit(kind, 0, 0, large[2] * w, { fill }))
  );
};
