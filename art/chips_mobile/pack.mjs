// Chips: one picture for each denomination, in the order of "values" in
// resources/configs/com/config.chips.xml.
import { atlas } from '../kit/packs.mjs';
import { centred, circle, group, path, suit } from '../kit/shapes.mjs';
import { draw, numbered } from '../kit/skins.mjs';

/** The colours of the face and of the stripes, by value. */
const colours = [
  ['#a9683c', '#f3d9c2'], // 0.01
  ['#7f8ca8', '#ffffff'], // 0.05
  ['#df7fa8', '#ffffff'], // 0.25
  ['#e9edf6', '#3f6fc8'], // 1
  ['#d8434f', '#ffffff'], // 5
  ['#1f9a5c', '#ffffff'], // 25
  ['#262c3b', '#f5c451'], // 100
  ['#7a4fd0', '#ffffff'], // 500
  ['#f0b93a', '#7a4a08'], // 1,000
  ['#e2742c', '#ffffff'], // 5,000
  ['#2f6fd6', '#ffffff'], // 25,000
  ['#139d9a', '#ffffff'], // 100,000
  ['#8c2340', '#f5c451'], // 500,000
  ['#4b3a2a', '#f5c451'], // 1,000,000
  ['#0f5b4f', '#f5c451'], // 5,000,000
  ['#f7f2e4', '#b4862a'], // 25,000,000
];

/**
 * The face is a square of SIZE, and EDGE is the extra height below it for the side. All pictures
 * here are therefore 48 × 53, with the centre of the face at (R, R), not in the middle of the
 * picture.
 */
const SIZE = 48;
const EDGE = 5;
const R = SIZE / 2;

/** Returns a piece of a ring between two radii. It covers `wide` degrees around the direction `angle`. */
function segment(angle, wide, inner, outer) {
  // Angles start at the top and run clockwise, hence the sine for x and the negative cosine for y.
  // For example, 90° with a radius of 23.5 gives "47.50 24.00".
  const at = (degrees, radius) => {
    const turn = (degrees * Math.PI) / 180;
    return `${(R + radius * Math.sin(turn)).toFixed(2)} ${(R - radius * Math.cos(turn)).toFixed(2)}`;
  };
  const [a, b] = [angle - wide / 2, angle + wide / 2];
  // The path goes out along one side, clockwise along the outer arc, back in, and anticlockwise
  // along the inner arc. The large-arc flags are 0, so `wide` must stay below 180.
  return `M${at(a, inner)}L${at(a, outer)}A${outer} ${outer} 0 0 1 ${at(b, outer)}L${at(b, inner)}A${inner} ${inner} 0 0 0 ${at(a, inner)}Z`;
}

/**
 * The first segment is centred at the top. With 6 segments of 24°, they are 60° apart and have
 * gaps of 36°.
 */
const ring = (count, wide, inner, outer) =>
  Array.from({ length: count }, (_, index) => segment((index * 360) / count, wide, inner, outer)).join('');

/** Returns the side of the chip: its outline again, lower and darker. */
const side = (fill, stripes) =>
  circle(R, R + EDGE, R - 0.5, { fill }) +
  group(path(ring(6, 24, R - 8, R - 0.5), { fill: stripes }), { transform: `translate(0 ${EDGE})` }) +
  circle(R, R + EDGE, R - 0.5, { fill: '#00000070' });

/**
 * The order matters: the side comes first, so that the face covers all of it except the lower rim.
 * The centre swaps the two colours, with the suit in the colour of the face.
 */
const chip = ([fill, stripes]) =>
  draw(
    SIZE,
    SIZE + EDGE,
    side(fill, stripes) +
      circle(R, R, R - 0.5, { fill }) +
      path(ring(6, 24, R - 7.5, R - 0.5), { fill: stripes }) +
      circle(R, R, R - 8.5, {
        fill: 'none',
        stroke: stripes,
        'stroke-width': 1.4,
        'stroke-dasharray': '3.2 2.4',
      }) +
      circle(R, R, R - 11, { fill: stripes }) +
      suit('s', R - 7.5, R - 8, 15, { fill }) +
      circle(R, R, R - 1.2, {
        fill: 'none',
        stroke: 'linear(#ffffff80, #ffffff00 50%)',
        'stroke-width': 1.4,
      }),
  );

/**
 * This is only the centre of a chip, a disc with a radius of 13. It keeps the full picture size,
 * so that it sits at the same position as in chip().
 */
const coin = ([fill, stripes]) =>
  draw(
    SIZE,
    SIZE + EDGE,
    circle(R, R, R - 11, { fill: stripes }) +
      circle(R, R, R - 14, { fill: 'none', stroke: fill, 'stroke-width': 1.5 }),
  );

/**
 * The letter is centred in the upper 48 × 48 units, which leaves out the side.
 */
const dealer = draw(
  SIZE,
  SIZE + EDGE,
  circle(R, R + EDGE, R - 0.5, { fill: '#8b95ab' }) +
    circle(R, R, R - 0.5, { fill: 'linear(#ffffff, #dfe4ee)' }) +
    circle(R, R, R - 3.5, { fill: 'none', stroke: '#c3cad9', 'stroke-width': 1.4 }) +
    centred('D', 0, 0, SIZE, SIZE, 27, { fill: '$suitBlack' }),
);

export default {
  com: [
    atlas('ChipsNormal', {
      chipFaceNormal: numbered(colours.map(chip)),
      chipCoinNormal: numbered(colours.map(coin)),
      dealerChipNormal: dealer,
      dealerChipSmall: dealer,
    }),
  ],
};
