// Samples of all kinds of skins, for the gallery and the tests. The client never loads them.
import { balloon, flat, pill } from '../../../art/kit/controls.mjs';
import { atlas, image, vector } from '../../../art/kit/packs.mjs';
import { centred, circle, icon, rect, suit } from '../../../art/kit/shapes.mjs';
import {
  clip,
  draw,
  matrix,
  numbered,
  quality,
  rig,
  scalable,
  sizes,
  skeleton,
  states,
  swatch,
} from '../../../art/kit/skins.mjs';
import { mockups } from './mockups.mjs';

/**
 * The text is half as high as the plate, but at most 28: a plate 40 high gets 20, and one 60 high
 * gets 28 instead of 30.
 */
const plate = (w, h, words, fill) =>
  draw(w, h, rect(0, 0, w, h, 8, { fill }) + centred(words, 0, 0, w, h, Math.min(h * 0.5, 28)));

/**
 * The heart and the shine are used by both skeleton samples, under the names that the rig gives to
 * its parts.
 */
const heart = draw(60, 60, suit('h', 0, 0, 60, { fill: '$coral' }));
const shine = draw(90, 90, circle(45, 45, 42, { fill: '$gold@40' }));

/** Pictures of players, as servers send them. */
const players = {
  fox: ['#ffb26b', '#c4552d'],
  panda: ['#ffb3c7', '#b8436d'],
  owl: ['#b7a2ff', '#5a3fb5'],
  lion: ['#ffe08a', '#cf8a1f'],
  'tiger-face': ['#8cc4ff', '#2a62c4'],
  wolf: ['#c3cee6', '#51658f'],
};
/**
 * The name of a player is also the name of its icon, so a new key must exist in that icon set. An
 * icon 70 wide at 17 is centred in 104; at 8 from the top it sits a little high.
 */
const avatar = ([name, [light, dark]]) =>
  draw(104, 104, circle(52, 52, 52, { fill: `linear(${light}, ${dark})` }) + icon(`noto:${name}`, 17, 8, 70));

/**
 * The idle animation starts and ends at 0.9, so it can repeat without a jump. In the other one the
 * heart grows to 1.25 at 0.25 seconds and is back to 1 at 0.5. The event 'beat' comes at the
 * moment of the largest size, and its name is also declared in the last argument. The parts text
 * and box have no picture of their own.
 */
const skelet = rig(
  90,
  90,
  { shine: [90, 90], heart: [60, 60], text: [80, 30, 0, -60, 'place'], box: [60, 60, 0, 0, 'box'] },
  {
    idle: { bones: { shine: sizes([0, 0.9], [1, 1], [2, 0.9]) } },
    animation: {
      bones: {
        heart: sizes([0, 1], [0.25, 1.25], [0.5, 1]),
        shine: { rotate: [{ value: 0 }, { time: 0.5, value: 180 }] },
      },
      events: [{ time: 0.25, name: 'beat' }],
    },
  },
  { beat: {} },
);

/**
 * Other code finds these skins by name; the page of vector images asks for 'sampleVector', for
 * example. Some drawings have sizes that must agree. In sampleBounds the shape is inset by 10 on
 * each side, like its bounds. The circle of sampleClip moves from 10 to 52 in eight steps and,
 * with its radius of 8, stays inside the 64 units. In sampleStates, names separated by spaces
 * share one picture.
 */
export default {
  com: [
    atlas('Samples', {
      samplePlayers: numbered(Object.entries(players).map(avatar)),
      sampleSimple: plate(120, 60, 'simple', '$panel2'),
      sampleTrimmed: draw(120, 60, circle(90, 40, 16, { fill: '$gold' })),
      sampleSliced: flat('$panel2', { stroke: '$mint' }),
      samplePill: pill(48, '$sky'),
      samplePointed: balloon('bottom', { fill: '#25334f', stroke: '$sky' }),
      samplePattern: draw(
        24,
        24,
        rect(0, 0, 24, 24, 0, { fill: '$ink2' }) + circle(12, 12, 5, { fill: '$line' }),
        {
          fill: 'repeat',
        },
      ),
      sampleBounds: draw(100, 60, rect(10, 10, 80, 40, 8, { fill: '$coral', filter: 'shadow(0 3 6 #000)' }), {
        bounds: { t: 10, r: 10, b: 10, l: 10 },
      }),
      sampleQuality: quality(plate(120, 60, 'quality', '$felt')),
      sampleScalable: scalable(
        [24, 48, 96].map(size => draw(size, size, icon('ph:spade-fill', 0, 0, size, { fill: '$gold' }))),
        1,
      ),
      sampleClip: clip(
        64,
        64,
        Array.from({ length: 8 }, (_, step) => draw(64, 64, circle(10 + step * 6, 32, 8, { fill: '$mint' }))),
      ),
      sampleSpine: skeleton(90, 90, { heart, shine }, skelet),
      sampleSpine3d: skeleton(90, 90, { heart, shine }, skelet, 'spine3d'),
      sampleColor: swatch('$mint'),
      sampleStates: states({
        up: plate(120, 60, 'up', '$felt'),
        'down selectedUp selectedDown selectedDisabled': plate(120, 60, 'down', '$felt2'),
        disabled: plate(120, 60, 'disabled', '$line'),
      }),
      sampleNumbers: numbered(['0', '1', '2'].map(words => plate(60, 60, words, '$panel2'))),
      sampleMatrix: matrix(
        ['$coral', '$sky', '$mint'].map(fill =>
          ['0', '1', '2', '3'].map(words => plate(40, 40, words, fill)),
        ),
      ),
    }),
    atlas('Mockups', mockups),
    image('sampleImage', plate(160, 80, 'image', '$gold2')),
    vector('sampleVector', plate(160, 80, 'vector', '$mint2')),
  ],
};
