// The picture of the jackpot, and the sign of a Seka table with its lights.
import { pill } from '../kit/controls.mjs';
import { border, centred, circle, icon, path, suit } from '../kit/shapes.mjs';
import { draw } from '../kit/skins.mjs';

/**
 * The kit fills in the `$` names, so a change to the skin's gold reaches the ring of the picture
 * and the background of the label together.
 */
const GOLD = 'linear(#ffe9a8, $gold, $gold2)';
/**
 * Repeats a shape around the centre of the 450 by 450 picture, turned by `index * 360 / count`
 * degrees: 16 rays stand 22.5 degrees apart. The shape must pass the transform on, or the copies
 * lie on one spot.
 */
const turns = (count, shape) =>
  Array.from({ length: count }, (_, index) => shape(`rotate(${(index * 360) / count} 225 225)`)).join('');

/**
 * Later shapes cover earlier ones. The disc of radius 166 hides the feet of the rays, and the disc
 * of radius 146 leaves a gold ring 20 wide. The 24 dots sit at radius 225 - 69 = 156, the middle
 * of that ring.
 */
export const jackpotImage = draw(
  450,
  450,
  circle(225, 225, 224, { fill: 'radial(.5 .5 .5, $gold@70, $gold@30 65%, $gold@0)' }) +
    turns(16, transform => path('M225 4L240 80H210Z', { fill: '$gold@80', transform })) +
    circle(225, 225, 166, { fill: GOLD }) +
    circle(225, 225, 146, { fill: 'radial(.5 .4 .6, $panel2, $ink)' }) +
    turns(24, transform => circle(225, 69, 5, { fill: '#fffbe8', transform })) +
    icon('ph:lightning-fill', 187, 96, 76, { fill: '$gold' }) +
    centred('BAD BEAT', 0, 180, 450, 36, 34, { spacing: 0.14 }) +
    centred('JACKPOT', 0, 222, 450, 64, 64, { fill: '$gold' }) +
    [...'shdc']
      .map((name, index) =>
        suit(name, 169 + index * 30, 288, 22, { fill: name === 'h' || name === 'd' ? '$coral' : '$pale' }),
      )
      .join(''),
);

const word = more => centred('SEKA', 0, 0, 260, 110, 64, { spacing: 0.2, ...more });
/**
 * The box grows by half the width on each side, so frames of different widths share one centre and
 * can be stacked as a glow. Width 16 gives a box of 256 by 106 at 2, 2.
 */
const frame = (stroke, width) =>
  border(10 - width / 2, 10 - width / 2, 240 + width, 90 + width, 45 + width / 2, width, { stroke });
const sign = body => draw(260, 110, body);
const tube = (stroke, width) =>
  word({ fill: 'none', stroke, 'stroke-width': width, 'stroke-linejoin': 'round' });

/**
 * State 0 lights the frame alone, state 1 the letters alone, and state 2 both.
 */
export const shows = {
  badBeatJackpotLabelBackground: pill(64, GOLD),
  sekaLogo: sign(frame('#ffffff1c', 3) + word({ fill: '#ffffff24' })),
  sekaLogoState0: sign(frame('$sky@20', 16) + frame('$sky@50', 8) + frame('#e3f1ff', 3)),
  sekaLogoState1: sign(tube('$coral@20', 14) + tube('$coral@70', 7) + word({ fill: '#ffe9e6' })),
  sekaLogoState2: sign(frame('$gold', 5) + tube('$onGold', 5) + word({ fill: '$gold' })),
};
