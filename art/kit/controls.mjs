// The surfaces of controls: raised buttons, flat plates and framed panels. All can be stretched.
import { border, icon, path, rect } from './shapes.mjs';
import { draw, states } from './skins.mjs';

const RADIUS = 20;
const EDGE = 6;

/**
 * Returns a raised surface. It has light from above and a hard lower edge, which disappears while pressed.
 */
export function raised(
  colours,
  { over = false, down = false, radius = RADIUS, height = 96, edge = EDGE } = {},
) {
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
      (over || down ? rect(0, top, w, height, radius, { fill: down ? '#0000001f' : '#ffffff1f' }) : ''),
    { slice: [side, side, side + edge, side], bounds: { b: edge } },
  );
}

/** Returns a flat surface. `stroke` adds a border. */
export function flat(
  fill,
  { stroke = undefined, width = 2, radius = RADIUS, height = 64, dash = undefined } = {},
) {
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

/** Returns the states of a button that can also be selected. Only a mouse causes "over". */
export function buttonStates({
  up,
  over = up,
  down,
  disabled,
  selected = up,
  selectedDown = down,
  selectedDisabled = disabled,
}) {
  const selectedOver = selected === up ? over : selected;
  const all = {
    up,
    over,
    down,
    disabled,
    selectedUp: selected,
    selectedOver,
    selectedDown,
    selectedDisabled,
  };
  const named = picture => [
    Object.keys(all)
      .filter(state => all[state] === picture)
      .join(' '),
    picture,
  ];
  return states(Object.fromEntries([...new Set(Object.values(all))].map(named)));
}

/** The colours of raised buttons, from top to bottom. */
export const faces = {
  primary: ['#f9d272', '#dc9d2e'],
  action: ['#188a74', '#0e6354'],
  secondary: ['#43557f', '#2d3c60'],
  danger: ['#ff8477', '#e85a50'],
};

const ICON_TONES = {
  square: { up: '$pale', down: '$pale', disabled: '#55668a', selected: '$onGold', selectedDown: '$onGold' },
  bare: { up: '$dim', down: '$text', disabled: '#55668a', selected: '$gold', selectedDown: '$gold2' },
  onGold: { up: '$onGold', down: '$onGold', disabled: '$dim' },
};

/**
 * Returns a button's icon with a colour for each state. `tone` is the kind of button: "square", "bare" or
 * "onGold".
 */
export function stateIcon(name, tone, size = 44) {
  const pictures = Object.entries(ICON_TONES[tone]).map(([state, fill]) => [
    state,
    draw(size, size, icon(`ph:${name}`, 0, 0, size, { fill })),
  ]);
  return buttonStates(Object.fromEntries(pictures));
}

export const raisedButton = (colours, options) =>
  buttonStates({
    up: raised(colours, options),
    over: raised(colours, { ...options, over: true }),
    down: raised(colours, { ...options, down: true }),
    disabled: flat('#212b44', { radius: options?.radius }),
  });

/** Returns a surface with round ends, which grow with its height. */
export function pill(height, fill, { stroke = undefined, width = 2, inset = 0 } = {}) {
  const w = height + 4;
  const [x, size, r] = [inset, height - inset * 2, height / 2 - inset];
  return draw(
    w,
    height,
    (fill ? rect(x, x, w - x * 2, size, r, { fill }) : '') +
      (stroke ? border(x, x, w - x * 2, size, r, width, { stroke }) : ''),
    { slice: [height / 2, height / 2] },
  );
}

const POINTER = { w: 36, h: 16 };

/** Returns a panel with a movable pointer on one side: "top", "right", "bottom" or "left". */
export function balloon(side, { fill, stroke, seam, radius = 20 }, inside = false) {
  const [cap, stretch] = [radius + 4, 4];
  const [w, h] = [cap * 2 + stretch * 2 + POINTER.w, cap * 2 + 8];
  const [left, right, bottom, r] = [1, w - 1, h - 1, radius - 1];
  const [a, b] = [cap + stretch, cap + stretch + POINTER.w];
  const arc = (x, y) => `a${r} ${r} 0 0 1 ${x} ${y}`;
  const d =
    `M${left + r} 1H${right - r}${arc(r, r)}V${bottom - r}${arc(-r, r)}H${b}` +
    `L${(a + b) / 2 + 4} ${bottom + POINTER.h - 4}q-4 4-8 0L${a} ${bottom}H${left + r}${arc(-r, -r)}V${1 + r}${arc(r, -r)}Z`;
  const whole = h + POINTER.h;
  // The outline has its pointer at the bottom. For the other sides, it is mirrored or its axes are swapped.
  const turn = {
    bottom: '',
    top: `matrix(1 0 0 -1 0 ${whole})`,
    right: 'matrix(0 1 1 0 0 0)',
    left: `matrix(0 1 -1 0 ${whole} 0)`,
  }[side];
  const upright = side === 'top' || side === 'bottom';
  const along = [cap, cap + stretch, cap + stretch + POINTER.w, w - cap];
  const across =
    side === 'top' || side === 'left' ? [cap + POINTER.h, whole - cap] : [cap, whole - cap - POINTER.h];
  const size = upright ? [w, whole] : [whole, w];
  const transform = turn || undefined;
  // The opening of the pointer hides the border of the element below.
  const opening = seam
    ? path(`M${a + 2} ${bottom}H${b - 2}`, { stroke: seam, 'stroke-width': 4, transform })
    : '';
  return draw(...size, opening + path(d, { fill, stroke, 'stroke-width': 2, transform }), {
    slice: upright ? { x: along, y: across } : { x: across, y: along },
    fill: 'pointed',
    bounds: { ...(!inside && { [side[0]]: POINTER.h }), c: POINTER.h },
  });
}

/**
 * Returns the backgrounds of a popout. The client adds the side on which the popout opens to the name, and
 * the pointer is on the opposite side. The pointer is inside the layout size, because popouts add it to their
 * padding.
 */
export const popout = (name, colours) => ({
  [name]: flat(colours.fill, { stroke: colours.stroke, radius: colours.radius }),
  [`${name}Top`]: balloon('bottom', colours, true),
  [`${name}Bottom`]: balloon('top', colours, true),
  [`${name}Left`]: balloon('right', colours, true),
  [`${name}Right`]: balloon('left', colours, true),
});
