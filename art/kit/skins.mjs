// Functions that describe the skins of an atlas. `draw` creates a picture, and the others combine pictures
// into skins.

/**
 * A picture. Its size is in layout units. Options:
 *   slice   the edges that are not stretched: one number for all edges, [left, right] for the full height,
 *           [top, right, bottom, left], or the positions of the lines, { x: […], y: […] }.
 *           With lines in only one direction, the ends grow with the other one, like the ends of a pill.
 *   bounds  { t, r, b, l, c }: parts outside the layout size, such as a shadow. `c` is the length of a pointer
 *   fill    "repeat", "pointed", or the position of a picture that is not stretched: "top", "bottom,right" …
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

/** A colour for the theme's colour table. It is not a skin. */
export const swatch = colour => ({
  type: 'color',
  w: 4,
  h: 4,
  body: `<rect width="4" height="4" fill="${colour}"/>`,
});

/** A picture for each state. A key can have several states: { 'up selectedUp': …, down: … }. */
export const states = record => ({
  group: 'states',
  skins: Object.values(record),
  states: Object.keys(record).map(names => names.split(' ')),
});

/** Pictures that are chosen by index. */
export const numbered = skins => ({ group: 'states', skins });

/** Rows of pictures that are chosen by row and column. */
export const matrix = rows => ({ group: 'matrix', skins: rows });

/** A picture with several scales, such as 1, 1.5 and 2. Desktop clients choose the best one. */
export const quality = (picture, scales = [1.5, 2]) => ({ type: 'quality', picture, scales });

/** Versions of a picture in increasing sizes. The display object chooses the one that fits. */
export const scalable = (frames, first) => ({ type: 'scalable', frames, default: first });

/** Pictures that are played as an animation. */
export const clip = (w, h, frames) => ({ type: 'clip', w, h, frames });

/** A skeleton with the pictures of its regions. */
export const skeleton = (w, h, frames, skelet, type = 'spine') => ({ type, w, h, frames, skelet });

/**
 * Returns a skeleton with one bone and one slot for each picture, in drawing order. `parts` has the size and
 * position of each picture: `{ name: [w, h, x, y] }`, with y upwards. An optional fifth value makes the part
 * invisible: "place" is a position for other content, "box" is a touch area. `animations` and `events` are in
 * the format of the skeleton. The bones have the names of the parts.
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

/** Returns size keys for a bone from `[[time, scale], …]`. */
export const sizes = (...keys) => ({ scale: keys.map(([time, scale]) => ({ time, x: scale, y: scale })) });
