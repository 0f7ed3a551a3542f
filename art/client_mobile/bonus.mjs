// The animated bonus button, and the rows in the list of bonuses.
import { faces, flat, pill } from '../kit/controls.mjs';
import { circle, icon, rect } from '../kit/shapes.mjs';
import { draw, rig, sizes, skeleton } from '../kit/skins.mjs';

const SIZE = 80;
const FRAME = 1 / 30;
const BAR = 52;
const NOTE = [280, 56];
const NOTE_REACH = SIZE / 2 + 12 + NOTE[0] / 2;

/**
 * Returns a part's size and position, relative to the centre of the button. The skeleton's origin is the
 * upper left corner.
 */
const at = ([w, h], x, y, ...kind) => [w, h, SIZE / 2 + x, y - SIZE / 2, ...kind];

const parts = {
  plate: at([SIZE, SIZE], 0, 0),
  common: at([44, 44], 0, 0),
  random: at([44, 44], 0, 0),
  locked: at([36, 36], 0, 8),
  rail: at([BAR, 8], 0, -22),
  fill: at([BAR, 8], 0, -22),
  shine: at([16, 16], -BAR / 2, -22),
  ring: at([SIZE, SIZE], 0, 0),
  badge: at([32, 32], 30, 30),
  counter: at([32, 32], 30, 30, 'place'),
  note_left: at(NOTE, -NOTE_REACH, 0),
  text_left: at([256, 56], -NOTE_REACH, 0, 'place'),
  note: at(NOTE, NOTE_REACH, 0),
  text: at([256, 56], NOTE_REACH, 0, 'place'),
  hitArea: at([SIZE, SIZE], 0, 0, 'box'),
};

/** Parts that only animations show. */
const NOTES = ['note_left', 'text_left', 'note', 'text'];
const UNSEEN = ['shine', 'ring'];
const GLOBAL_STATES = ['common', 'random', 'locked'];

const emblem = (name, size, fill) => draw(size, size, icon(`ph:${name}-fill`, 0, 0, size, { fill }));
const bar = fill => draw(BAR, 8, rect(0, 0, BAR, 8, 4, { fill }));
const note = draw(...NOTE, rect(0, 0, ...NOTE, 28, { fill: `linear(${faces.primary.join(', ')})` }));

const pictures = {
  plate: draw(SIZE, SIZE, rect(0, 0, SIZE, SIZE, 24, { fill: '$panel' })),
  common: emblem('gift', 44, '$pale'),
  random: emblem('seal-question', 44, '$sky'),
  locked: emblem('lock-key', 36, '$pale'),
  rail: bar('$deep'),
  fill: bar('$mint'),
  shine: draw(16, 16, circle(8, 8, 8, { fill: '#ffffff55' }) + circle(8, 8, 4, { fill: '#ffffff' })),
  ring: draw(
    SIZE,
    SIZE,
    rect(2, 2, SIZE - 4, SIZE - 4, 22, { fill: 'none', stroke: '$gold', 'stroke-width': 4 }),
  ),
  badge: draw(32, 32, circle(16, 16, 16, { fill: '$coral' })),
  note_left: note,
  note,
};

const white = alpha =>
  `ffffff${Math.round(alpha * 255)
    .toString(16)
    .padStart(2, '0')}`;
const opacity = (...keys) => ({ rgba: keys.map(([time, alpha]) => ({ time, color: white(alpha) })) });
const each = (names, timeline) => Object.fromEntries(names.map(name => [name, timeline]));

/** Shows the icon of one state. The "locked" state also has a progress bar. */
function shown(state, alpha = 1) {
  const own = name => name === state || (state === 'locked' && !GLOBAL_STATES.includes(name));
  const slots = [...GLOBAL_STATES, 'rail', 'fill'].map(name => [name, opacity([0, own(name) ? alpha : 0])]);
  return Object.fromEntries(slots);
}

const rest = (state, scale, alpha) => ({
  bones: { ...each(NOTES, sizes([0, 0])), ...each(['plate', state], sizes([0, scale], [FRAME, scale])) },
  slots: shown(state, alpha),
});

/** Extends the touch area to the message while it is visible. */
function reach(side) {
  const added = NOTE_REACH + NOTE[0] / 2 - SIZE / 2;
  const held = (during, after) => [
    { time: 0, ...during, curve: 'stepped' },
    { time: 2.9, ...after },
  ];
  return {
    scale: held({ x: 1 + added / SIZE, y: 1 }, { x: 1, y: 1 }),
    translate: held({ x: (side ? -added : added) / 2 }, { x: 0 }),
  };
}

/** The icon jumps and shakes, a ring spreads, and a message appears next to the button. */
function receive(state, side) {
  const angles = [0, -14, 12, -8, 5, 0];
  return {
    bones: {
      ...each(NOTES, sizes([0, 0])),
      ...each(['badge', 'counter'], sizes([0, 0])),
      plate: sizes([0, 1]),
      hitArea: reach(side),
      [state]: {
        ...sizes([0, 1], [0.15, 1.35], [0.7, 1.15], [0.9, 1]),
        rotate: angles.map((value, i) => ({ time: i * 0.14, value })),
      },
      ring: sizes([0, 1], [0.6, 1.5]),
      ...each([`note${side}`, `text${side}`], sizes([0, 0], [0.18, 1.08], [0.28, 1], [2.8, 1], [3, 0])),
    },
    slots: { ...shown(state), ring: opacity([0, 1], [0.6, 0]) },
  };
}

const badge = (...keys) => ({ bones: each(['badge', 'counter'], sizes(...keys)) });

const family = state => ({
  up: rest(state, 1, 1),
  over: rest(state, 1.04, 1),
  down: rest(state, 0.94, 1),
  disabled: rest(state, 1, 0.35),
  receive_left: receive(state, '_left'),
  receive_right: receive(state, ''),
  unseen: badge([0, 1], [0.15, 1.25], [0.35, 1], [3, 1]),
  // The client also plays this without a badge and stops at the first frame, so the badge must be hidden from
  // the start.
  removeUnseen: badge([0, 0], [FRAME, 0]),
});

const across = (from, to, frames) => [
  { time: 0, x: from },
  { time: frames * FRAME, x: to },
];

const animations = {
  ...Object.fromEntries(
    GLOBAL_STATES.flatMap(state =>
      Object.entries(family(state)).map(([name, keys]) => [`${state}/${name}`, keys]),
    ),
  ),
  // The client uses a frame for each percent.
  'locked/progress': { bones: { fill: { scale: across(0, 1, 100), translate: across(-BAR / 2, 0, 100) } } },
  'locked/progressShine': {
    bones: { shine: { translate: across(0, BAR, 20) } },
    slots: { shine: opacity([0, 0], [5 * FRAME, 1], [14 * FRAME, 1], [19 * FRAME, 0]) },
  },
};

const bones = rig(SIZE, SIZE, parts, animations);
for (const slot of bones.slots) if (UNSEEN.includes(slot.name)) slot.color = white(0);

export const bonus = {
  buttonBonus: skeleton(SIZE, SIZE, pictures, bones),
  bonusCell: flat('$ink2', { stroke: '$edge' }),
  bonusCellProgressUsed: pill(16, '$deep', { stroke: '$edge' }),
  bonusCellProgressActive: pill(16, 'linear($mint, $mint2)'),
};
