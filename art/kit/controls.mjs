// The surfaces that controls are built from: raised buttons, flat plates and framed panels, all sliced.
import { border, rect } from './shapes.mjs';
import { draw, states } from './skins.mjs';

const RADIUS = 20;
const EDGE = 6;

/** A raised surface: light from above, a hard edge below that a press takes away. */
export function raised(colours, { down = false, radius = RADIUS, height = 96, edge = EDGE } = {}) {
  const [w, h] = [radius * 2 + 12, height + edge];
  const side = radius + 4;
  const top = down ? edge - 2 : 0;
  const face = `linear(${colours.join(', ')})`;
  return draw(
    w,
    h,
    rect(0, top + (down ? 2 : edge), w, height - top + (down ? top : 0), radius, { fill: '#0006' }) +
      rect(0, top, w, height, radius, { fill: face }) +
      border(0, top, w, height, radius, 2, { stroke: 'linear(#ffffff40, #ffffff00 30%)' }) +
      (down ? rect(0, top, w, height, radius, { fill: '#0000001f' }) : ''),
    { slice: [side, side, side + edge, side], bounds: { b: edge } },
  );
}

/** A surface without depth; `stroke` frames it. */
export function flat(fill, { stroke, width = 2, radius = RADIUS, height = 64, dash } = {}) {
  const [w, h] = [Math.max(radius * 2 + 8, 16), Math.max(height, radius * 2 + 8)];
  const side = radius + 2;
  return draw(
    w,
    h,
    (fill ? rect(0, 0, w, h, radius, { fill }) : '') +
      (stroke ? border(0, 0, w, h, radius, width, { stroke, 'stroke-dasharray': dash }) : ''),
    { slice: [side, side, side, side] },
  );
}

/** The states of a button that can also stay selected. */
export const buttonStates = ({
  up,
  down,
  disabled,
  selected = up,
  selectedDown = down,
  selectedDisabled = disabled,
}) =>
  selected === up
    ? states({
        'up over selectedUp selectedOver': up,
        'down selectedDown': down,
        'disabled selectedDisabled': disabled,
      })
    : states({
        'up over': up,
        down,
        disabled,
        'selectedUp selectedOver': selected,
        selectedDown,
        selectedDisabled,
      });

export const raisedButton = (colours, options) =>
  buttonStates({
    up: raised(colours, options),
    down: raised(colours, { ...options, down: true }),
    disabled: raised(['#2a3550', '#212b44'], options),
  });
