// What an atlas is described with. `draw` makes one picture, the other functions combine pictures into skins.

/**
 * One picture, its size in scene units. Options:
 *   slice   what stays unstretched: one number for all edges, [left, right] beside a full height, [top, right,
 *           bottom, left], or the lines themselves, { x: […], y: […] }; measured from the edges of the picture
 *           With lines in one direction only, the ends grow with the other one, as those of a pill do.
 *   bounds  { t, r, b, l, c }: what is drawn outside the laid-out size, such as a shadow; c: length of a pointer
 *   fill    "repeat", "pointed", or where a plain picture stands: "top", "bottom,right" …
 *   scale   "none", "proportional", "fit", "fitVertical"
 */
export const draw = (w, h, body, options = {}) => ({ type: 'simple', w, h, body: String(body), ...options });

export const slices = (slice, w, h) => {
  if (slice === undefined) return undefined;
  if (typeof slice === 'number') return slices([slice, slice, slice, slice], w, h);
  if (!Array.isArray(slice)) return slice;
  if (slice.length === 2) return { x: [slice[0], w - slice[1]] };
  const [top, right, bottom, left] = slice;
  return { x: [left, w - right], y: [top, h - bottom] };
};

/** A colour of the theme's colour table, no skin. */
export const swatch = colour => ({
  type: 'color',
  w: 4,
  h: 4,
  body: `<rect width="4" height="4" fill="${colour}"/>`,
});

/** One picture per state; a key may name several states: { 'up selectedUp': …, down: … }. */
export const states = record => ({
  group: 'states',
  skins: Object.values(record),
  states: Object.keys(record).map(names => names.split(' ')),
});

/** Pictures chosen by their number. */
export const numbered = skins => ({ group: 'states', skins });

/** Rows of pictures, chosen as "row x column". */
export const matrix = rows => ({ group: 'matrix', skins: rows });

/** A picture that the desktop draws from the scale that fits best, such as 1, 1.5 and 2. */
export const quality = (picture, scales = [1.5, 2]) => ({ type: 'quality', picture, scales });

/** Variants of growing size; the display object takes the one that fits. */
export const scalable = (frames, first) => ({ type: 'scalable', frames, default: first });

/** Pictures played one after another. */
export const clip = (w, h, frames) => ({ type: 'clip', w, h, frames });

/** A skeleton and the pictures of its regions. */
export const skeleton = (w, h, frames, skelet, type = 'spine') => ({ type, w, h, frames, skelet });

/**
 * Skeleton data for pictures that move as wholes: one bone and one slot for each, in drawing order. `parts` gives
 * their size and place, `{ name: [w, h, x, y] }`, y upwards. A fifth entry makes a part invisible: "place" for one that
 * others are put into, "box" for one that can be hit. `animations` and `events` are written as the skeleton format has
 * them, the bones named like the parts.
 */
export function rig(w, h, parts, animations, events = {}) {
  const names = Object.keys(parts);
  const picture = names.find(name => !parts[name][4]);
  const attachment = ([width, height, , , kind]) => {
    if (kind === 'place') return { width, height, path: picture, color: 'ffffff00' };
    if (kind !== 'box') return { width, height };
    const [x, y] = [width / 2, height / 2];
    return { type: 'boundingbox', vertexCount: 4, vertices: [-x, -y, x, -y, x, y, -x, y] };
  };
  return {
    skeleton: { spine: '4.3.00', x: -w / 2, y: -h / 2, width: w, height: h },
    bones: [
      { name: 'root' },
      ...names.map(name => ({ name, parent: 'root', x: parts[name][2] ?? 0, y: parts[name][3] ?? 0 })),
    ],
    slots: names.map(name => ({ name, bone: name, attachment: name })),
    skins: [
      {
        name: 'default',
        attachments: Object.fromEntries(names.map(name => [name, { [name]: attachment(parts[name]) }])),
      },
    ],
    events,
    animations,
  };
}

/** Keys of a bone's size, `[[time, scale], …]`. */
export const sizes = (...keys) => ({ scale: keys.map(([time, scale]) => ({ time, x: scale, y: scale })) });
