// The card faces that players choose from, and the sizes that they are drawn in.
import { places, placesOfSmallCards } from '../kit/cards.mjs';

/** Widths in pixels of the three sheets: small, middle and large cards. */
export const widths = { S: 96, M: 184, L: 280 };

export const placesOf = size => (size === 'S' ? placesOfSmallCards : places);

/** How far the shadow of a card reaches on each side. */
export const shadeMargin = width => Math.round(width * 0.14);

/** Colour ids of the configuration; those with a "c" belong to the four-colour deck. */
export const colourIds = ['s', 'h', 'c', 'd', 'cc', 'dc'];

const white = 'linear(#ffffff, #eef1f7)';
const solid = [
  'linear(#3b4560, #232b40)',
  'linear(#e8475f, #b9233f)',
  'linear(#22a862, #127a43)',
  'linear(#3f8cf5, #1c5fc4)',
];

/** What cards are made of. Every face takes its choice by number, and so do the tiny cards of the lobby. */
export const papers = [white, ...solid];
export const inks = ['$suitBlack', '$suitRed', '$suitGreen', '$suitBlue', '#ffffff'];

/** The suits as [shape, ink]: in the colours of both decks, then in white. */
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

/** For each colour id the numbers of its paper, its ink and its suit. */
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

/** The paper of jokers comes after the others. */
export const JOKER = papers.length;
