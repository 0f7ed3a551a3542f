// Controls for the player's actions: action buttons, pre-actions, the bet slider, the time bank and the
// replay controls.
import { buttonStates, faces, flat, pill, raisedButton, stateIcon } from '../kit/controls.mjs';
import { border, circle, icon, line, path, rect } from '../kit/shapes.mjs';
import { draw } from '../kit/skins.mjs';

/** The same values as in the style "dialSlider". */
const DIAL = { w: 374, h: 436, centre: 382, radius: 340, ground: 382, from: 180, to: 261 };

/**
 * Converts degrees to a pair of x and y around the centre, which has the same value on both axes.
 * As y grows downwards, angles grow clockwise: 180 is left and 270 is the top. For example, angle
 * 180 with radius 340 gives (42, 382). The rounding keeps the paths short.
 */
const point = (angle, radius) =>
  [Math.cos, Math.sin].map(side => +(DIAL.centre + radius * side((angle * Math.PI) / 180)).toFixed(2));
/**
 * The flags select the short arc in clockwise direction, so "from" has to be smaller than "to", by
 * less than 180 degrees. The leading command is left out, so that a caller can start a path here
 * with M or continue one with L.
 */
const arc = (radius, from, to) => `${point(from, radius)}A${radius} ${radius} 0 0 1 ${point(to, radius)}`;
/**
 * The groove of the slider runs from (42, 382) on the left to (328.81, 46.19) near the top.
 */
const track = `M${arc(DIAL.radius, DIAL.from, DIAL.to)}`;
/**
 * The radius is one less than the ground's, which puts the line at x = 1 and keeps its 2-unit
 * stroke inside the picture. The path stays open, so the stroke does not follow the lower edge;
 * the fill closes it separately.
 */
const rim = `M1 ${DIAL.h}L${arc(DIAL.ground - 1, 180, 270)}`;
/** The marks grow with the amounts. */
const ticks = Array.from({ length: 11 }, (_, index) => {
  // The 11 marks lie between 228.25 and 253.25 degrees.
  const angle = 228.25 + index * 2.5;
  // The outer end stays at radius 318, inside the groove, whose edge is at 329. The inner end
  // moves from 311 to 299, so the marks grow from 7 to 19 units.
  return line(...point(angle, 318), ...point(angle, 311 - index * 1.2), {
    stroke: '#52668f',
    'stroke-width': 3,
  });
});

/**
 * The order of the layers matters. The dark groove is 22 units wide and the coloured track above
 * it 10, so 6 units of the groove stay visible on each side.
 */
export const dialGround = draw(
  DIAL.w,
  DIAL.h,
  path(`${rim}V${DIAL.h}Z`, { fill: '#0c1324f5' }) +
    path(rim, { fill: 'none', stroke: '$line', 'stroke-width': 2 }) +
    path(track, { fill: 'none', stroke: '#05070d', 'stroke-width': 22 }) +
    path(track, { fill: 'none', stroke: 'linear(0, $mint 25%, $gold 62%, $coral)', 'stroke-width': 10 }) +
    ticks.join(''),
);

/**
 * The radius is one unit smaller than half the size, so that the 2-unit stroke is not cut at the
 * edges.
 */
const disc = (size, fill, stroke) =>
  draw(size, size, circle(size / 2, size / 2, size / 2 - 1, { fill, stroke, 'stroke-width': 2 }));
/**
 * A press replaces the fill but keeps the outline. On the step buttons both are then "$line", so
 * the outline merges with the face.
 */
const round = (size, fill, stroke) => {
  const up = disc(size, fill, stroke);
  return buttonStates({ up, down: disc(size, '$line', stroke), disabled: up });
};
const stop = tone => round(72, 'linear(#25334f, #172038)', tone);
const step = round(80, 'linear(#2b3a5c, #1e2a47)', '$line');
/** Returns the glow around a stop. Its middle is transparent, because it is drawn above the stop. */
const glow = tone =>
  draw(
    160,
    160,
    circle(80, 80, 80, {
      fill: `radial(.5 .5 .5, ${tone}@0 42%, ${tone}@70 47%, ${tone}@22 68%, ${tone}@0)`,
    }),
  );

const preAction = (fill, stroke) => flat(fill, { stroke });
const box = rect(0, 0, 32, 32, 9, { fill: '$deep' }) + border(0, 0, 32, 32, 9, 3, { stroke: '#55668a' });
/**
 * The checked box has the same size and corners as the empty one, so nothing moves when the state
 * changes.
 */
const ticked =
  rect(0, 0, 32, 32, 9, { fill: '$mint' }) + icon('ph:check-bold', 5, 5, 22, { fill: '$onMint' });

/** Returns one half of a plate. Its other round corners are outside the picture. */
const half = (side, fill, stroke) => {
  // The plate is 68 units wide, but the picture shows only 44. The left half starts at 0 and loses
  // its right end, and the right half starts at -24 and loses its left end. The outline at the cut
  // is lost too, so no line separates the halves when they meet.
  const x = side === 'left' ? 0 : -24;
  const body = rect(x, 0, 68, 64, 18, { fill }) + border(x, 0, 68, 64, 18, 2, { stroke });
  return draw(44, 64, body, { slice: [20, 20, 20, 20] });
};
const bank = (side, up, down, disabled) =>
  buttonStates({
    up: half(side, up, '$gold2'),
    down: half(side, down, '$gold2'),
    disabled: half(side, disabled, '$line'),
  });

/** While the time bank is running, only the bar on the button changes. */
const slots = Object.entries({ Left: faces.secondary, Mid: faces.action, Right: faces.primary }).flatMap(
  ([slot, face]) =>
    ['', 'Timebank'].map(time => [`action${slot}${time}`, raisedButton(face, { height: 104 })]),
);

/**
 * The number of a glow is its position in the list of tones: the first three are mint, 3 is gold
 * and 4 is coral. Inserting a tone renumbers those after it.
 */
export const actions = {
  ...Object.fromEntries(slots),
  turnBarUsed: pill(8, '#00000059'),
  turnBarActive: pill(8, '#fff'),
  turnBarTimebankUsed: pill(8, '#000000a0'),
  turnBarTimebankActive: pill(8, '$gold'),

  preAction: buttonStates({
    up: preAction('$ink2@90', '$line'),
    down: preAction('$panel2', '$line'),
    disabled: preAction('$ink2@50', '$edge'),
    selected: preAction('#123b3c', '$mint'),
    selectedDown: preAction('#17504e', '$mint'),
  }),
  preActionBox: buttonStates({
    up: draw(32, 32, box),
    down: draw(32, 32, box),
    disabled: draw(32, 32, box),
    selected: draw(32, 32, ticked),
    selectedDown: draw(32, 32, ticked),
  }),

  dialRailMin: stop('$dim'),
  dialRailLow: stop('$mint'),
  dialRailMedium: stop('$gold'),
  dialRailHigh: stop('$coral'),
  ...Object.fromEntries(
    ['$mint', '$mint', '$mint', '$gold', '$coral'].map((tone, index) => [`dialRailGlow${index}`, glow(tone)]),
  ),
  // This is a ring, so that the stop below it stays readable.
  dialRailThumb: draw(
    104,
    104,
    circle(52, 52, 38, { fill: 'none', stroke: '#fff', 'stroke-width': 8, filter: 'shadow(0 3 8 #000b)' }),
  ),
  dialLess: step,
  dialMore: step,
  dialLessIcon: stateIcon('minus-bold', 'square', 34),
  dialMoreIcon: stateIcon('plus-bold', 'square', 34),

  timeBankLabel: bank('left', '$ink2', '$panel2', '$ink2'),
  timeBankTime: bank('right', `linear(${faces.primary.join(', ')})`, '$gold2', '$panel2'),

  iconHistoryFirst: stateIcon('skip-back-fill', 'square'),
  iconHistoryBackward: stateIcon('caret-left-bold', 'square'),
  iconHistoryForward: stateIcon('caret-right-bold', 'square'),
  iconHistoryLast: stateIcon('skip-forward-fill', 'square'),
  iconHistoryMainPlay: stateIcon('play-fill', 'onGold'),
  iconHistoryMainPause: stateIcon('pause-fill', 'onGold'),
  iconHistoryMainReplay: stateIcon('arrow-counter-clockwise-bold', 'onGold'),
};
