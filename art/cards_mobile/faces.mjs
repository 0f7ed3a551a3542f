// The card faces that players choose from, and the sizes that they are drawn in.
import { places, placesOfSmallCards } from '../kit/cards.mjs';

/** Widths in pixels of the three sheets: small, middle and large cards. */
export const widths = { S: 96, M: 184, L: 280 };

/** The colours of ranks and suits by face: black, red and the green and blue of the four-colour deck. */
export const faces = {
  Classic: {
    papers: ['linear(#ffffff, #eef1f7)'],
    ink: ['$suitBlack', '$suitRed', '$suitGreen', '$suitBlue'],
    joker: { paper: 'linear(#fff3d1, #f3d48a)', ink: ['$suitRed', '$suitBlack'] },
  },
  Solid: {
    papers: [
      'linear(#3b4560, #232b40)',
      'linear(#e8475f, #b9233f)',
      'linear(#22a862, #127a43)',
      'linear(#3f8cf5, #1c5fc4)',
    ],
    ink: ['#ffffff', '#ffffff', '#ffffff', '#ffffff'],
    joker: { paper: 'linear(#8458dc, #4a2a8a)', ink: ['$gold', '#ffffff'] },
  },
};

export const placesOf = size => (size === 'S' ? placesOfSmallCards : places);
