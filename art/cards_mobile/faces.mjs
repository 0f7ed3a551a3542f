// The card faces that players can choose, and their sizes.
import { places, placesOfSmallCards } from '../kit/cards.mjs';

/** The card widths in the small, middle and large atlas, in pixels. */
export const widths = { S: 96, M: 184, L: 280 };

export const placesOf = size => (size === 'S' ? placesOfSmallCards : places);

/** Returns the width of a card's shadow on each side. */
export const shadeMargin = width => Math.round(width * 0.14);

/** Colour ids in the configuration. Ids with a "c" are for the four-colour deck. */
export const colourIds = ['s', 'h', 'c', 'd', 'cc', 'dc'];

const white = 'linear(#ffffff, #eef1f7)';
const solid = [
  'linear(#3b4560, #232b40)',
  'linear(#e8475f, #b9233f)',
  'linear(#22a862, #127a43)',
  'linear(#3f8cf5, #1c5fc4)',
];

/** The backgrounds of cards. Faces and the small cards of the lobby use them by index. */
export const papers = [white, ...solid];
export const inks = ['$suitBlack', '$suitRed', '$suitGreen', '$suitBlue', '#ffffff'];

/** The suits as [shape, ink]: first in the colours of both decks, then in white. */
export const suitPictures = [
  ['s', 0],
  ['h', 1],
  ['c', 0],
  ['d', 1],
  ['c', 2],
  ['d', 3],
  ['s', 4],
  ['h', 4],
  ['c', 4],
  ['d', 4],
];

/** The indexes of the paper, ink and suit, for each colour id. */
export const faces = {
  Classic: {
    paper: [0, 0, 0, 0, 0, 0],
    ink: [0, 1, 0, 1, 2, 3],
    suit: [0, 1, 2, 3, 4, 5],
    joker: { paper: 'linear(#fff3d1, #f3d48a)', ink: ['$suitRed', '$suitBlack'] },
  },
  Solid: {
    paper: [1, 2, 1, 2, 3, 4],
    ink: [4, 4, 4, 4, 4, 4],
    suit: [6, 7, 8, 9, 8, 9],
    joker: { paper: 'linear(#8458dc, #4a2a8a)', ink: ['$gold', '#ffffff'] },
  },
};

/** The index of the paper for jokers, after all others. */
export const JOKER = papers.length;
