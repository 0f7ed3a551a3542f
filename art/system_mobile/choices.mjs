// Controls for choices: check boxes, radio buttons, switches, tabs, segments, chips and dots.
import { buttonStates, faces, flat, pill } from '../kit/controls.mjs';
import { border, circle, group, icon, path, rect } from '../kit/shapes.mjs';
import { draw, states } from '../kit/skins.mjs';

const RIM = '#55668a';
const PRESS = '#ffffff14';

/** Returns the states for off and on. Pressed states are paler, and disabled states are the palest. */
const onOff = (w, h, off, on, options) => {
  const at = (body, opacity) => draw(w, h, group(body, { opacity }), options);
  return buttonStates({
    up: at(off, 1),
    down: at(off, 0.75),
    disabled: at(off, 0.4),
    selected: at(on, 1),
    selectedDown: at(on, 0.75),
    selectedDisabled: at(on, 0.4),
  });
};

/** The invisible touch area of the whole line. */
const line = flat('#ffffff00');

const box = rect(0, 0, 44, 44, 12, { fill: '$deep' }) + border(0, 0, 44, 44, 12, 3, { stroke: RIM });
const tick = rect(0, 0, 44, 44, 12, { fill: '$mint' }) + icon('ph:check-bold', 7, 7, 30, { fill: '$onMint' });
const ring = stroke => circle(22, 22, 20.5, { fill: '$deep', stroke, 'stroke-width': 3 });

const track = (fill, stroke) => {
  const picture = pill(52, fill, { stroke });
  return states({
    'up over down': picture,
    disabled: { ...picture, body: group(picture.body, { opacity: 0.4 }) },
  });
};

const knob = (fill, more) => circle(28, 26, 22, { fill, ...more });

/** Returns a cell of a bar, 80 units high. `always` is always visible, and `pressed` only while pressed. */
const cell = (always, pressed, slice) => {
  const picture = body => draw(64, 80, body, { slice });
  return states({
    'up over disabled selectedUp selectedOver selectedDown selectedDisabled': picture(always),
    down: picture(always + pressed),
  });
};

const EDGES = [28, 28, 28, 28];

/** Returns a part of the frame around segments. It continues on the sides that have a neighbour. */
const frame = (before, after) => {
  const [left, right] = [before ? -40 : 0, after ? 104 : 64];
  return border(left, 0, right - left, 80, 20, 2, { stroke: '$line' });
};
const segment = (before, after) => cell(frame(before, after), rect(6, 6, 52, 68, 15, { fill: PRESS }), EDGES);
const thumb =
  rect(6, 6, 52, 68, 15, { fill: `linear(${faces.secondary.join(', ')})` }) +
  border(6, 6, 52, 68, 15, 2, { stroke: 'linear(#ffffff26, #ffffff00 25%)' });

/**
 * Returns a segment for multiple selection. Each selected segment is highlighted separately, because no thumb
 * can slide between them.
 */
const oneOfSeveral = (before, after) => {
  const picture = body => draw(64, 80, frame(before, after) + body, { slice: EDGES });
  return states({
    'up over disabled': picture(''),
    down: picture(rect(6, 6, 52, 68, 15, { fill: PRESS })),
    'selectedUp selectedOver selectedDown selectedDisabled': picture(thumb),
  });
};

const chip = fill => rect(0, 12, 64, 56, 28, { fill });

export const choices = {
  checkbox: onOff(44, 44, box, tick),
  checkboxBg: line,
  radio: onOff(44, 44, ring(RIM), ring('$mint') + circle(22, 22, 11, { fill: '$mint' })),
  radioBg: line,

  switch: line,
  switchOff: track('$deep', '$line'),
  switchOn: track('linear($mint, $mint2)'),
  switchThumb: onOff(56, 58, knob('$dim'), knob('#ffffff', { filter: 'shadow(0 3 6 #0006)' }), {
    bounds: { t: 4, r: 6, b: 10, l: 6 },
  }),

  tabs: cell(rect(0, 78, 64, 2, 0, { fill: '$edge' }), rect(4, 8, 56, 62, 16, { fill: PRESS }), EDGES),
  tabsThumb: draw(64, 80, path('M8 78a5 5 0 0 1 5-5h38a5 5 0 0 1 5 5Z', { fill: '$gold' }), { slice: EDGES }),

  segments: segment(true, true),
  segmentsLeft: segment(false, true),
  segmentsRight: segment(true, false),
  segmentsSingle: segment(false, false),
  segmentsThumb: draw(64, 80, thumb, { slice: EDGES }),
  segmentsSeveral: oneOfSeveral(true, true),
  segmentsSeveralLeft: oneOfSeveral(false, true),
  segmentsSeveralRight: oneOfSeveral(true, false),
  segmentsSeveralSingle: oneOfSeveral(false, false),

  filterChips: buttonStates(
    Object.fromEntries(
      Object.entries({
        up: '$panel',
        down: '$line',
        disabled: '$panel@40',
        selected: '$gold',
        selectedDown: '$gold2',
        // The last selected chip is disabled if the choice must not be empty.
        selectedDisabled: '$gold',
      }).map(([state, fill]) => [state, draw(64, 80, chip(fill), { slice: [30, 30] })]),
    ),
  ),

  dots: onOff(32, 24, circle(16, 12, 5, { fill: '$line' }), rect(7, 7, 18, 10, 5, { fill: '$gold' })),
};
