// Creates skeletons from tables of movements.
import { icon } from '../kit/shapes.mjs';
import { draw, rig, skeleton } from '../kit/skins.mjs';

export const emoji = (name, size) => draw(size, size, icon(`noto:${name}`, 0, 0, size));

/** Parses keys. "0:1 .5:2,3" has two keys: a time in seconds, then one value or x and y (upwards). */
const keys = text =>
  text.split(' ').map(key => {
    const [time, x, y = x] = key.split(/[:,]/).map(Number);
    return { time, x, y };
  });

/** Adds a smooth transition between keys. */
const eased = (list, axes) =>
  list.map((key, index) => {
    const next = list[index + 1];
    if (!next) return key;
    const third = (next.time - key.time) / 3;
    return {
      ...key,
      curve: axes.flatMap(axis => [key.time + third, key[axis], next.time - third, next[axis]]),
    };
  });

const white = alpha =>
  `ffffff${Math.round(alpha * 255)
    .toString(16)
    .padStart(2, '0')}`;

/** Returns keys that alternate between two values. */
export const swing = (from, to, step, one, other) =>
  Array.from(
    { length: Math.round((to - from) / step) + 1 },
    (_, index) => `${from + index * step}:${index % 2 ? other : one}`,
  ).join(' ');

/** Returns opacity keys for a part that is visible between two times. */
export const between = (from, to, fade = 0.15) =>
  `0:0 ${from + 0.001}:0 ${from + 0.06}:1 ${to - fade}:1 ${to}:0`;

/**
 * Creates a skeleton from separate pictures. A part is `{ picture, size, on, move, scale, turn, alpha }`.
 * `size` is its width in layout units, and `on` is its parent part. The others are keys, see `keys`. All
 * animations have the same movements and differ only in their `events`: `[time, name]`. Events that are not
 * positions are sounds. The client scales the skeleton by `shown`.
 */
export function figure(parts, animations, shown) {
  const entries = Object.entries(parts);
  const boxes = entries.map(([name, { picture, size = picture.w }]) => [
    name,
    [size / shown, (size * picture.h) / picture.w / shown],
  ]);
  const motion = { bones: {}, slots: {} };
  for (const [name, { move, scale, turn, alpha }] of entries) {
    motion.bones[name] = {
      ...(move && {
        translate: eased(
          keys(move).map(({ time, x, y }) => ({ time, x: x / shown, y: y / shown })),
          ['x', 'y'],
        ),
      }),
      ...(scale && { scale: eased(keys(scale), ['x', 'y']) }),
      ...(turn && {
        rotate: eased(
          keys(turn).map(({ time, x }) => ({ time, value: x })),
          ['value'],
        ),
      }),
    };
    if (alpha) motion.slots[name] = { rgba: keys(alpha).map(({ time, x }) => ({ time, color: white(x) })) };
  }
  const timed = Object.entries(animations).map(([name, events]) => [
    name,
    {
      ...motion,
      ...(events.length > 0 && { events: events.map(([time, event]) => ({ time, name: event })) }),
    },
  ]);
  const events = Object.values(animations)
    .flat()
    .map(([, name]) => [name, name.startsWith('position=') ? {} : { audio: name, volume: 1, balance: 0 }]);
  const data = rig(2, 2, Object.fromEntries(boxes), Object.fromEntries(timed), Object.fromEntries(events));
  // Parent bones must come first, even if they are drawn later.
  for (const bone of data.bones.slice(1)) bone.parent = parts[bone.name].on ?? 'root';
  data.bones.sort((a, b) => Number(!!parts[a.name]?.on) - Number(!!parts[b.name]?.on));
  return skeleton(2, 2, Object.fromEntries(entries.map(([name, { picture }]) => [name, picture])), data);
}

/** Returns small parts that fly outwards and fade. `angles` are their directions in degrees. */
export const burst = (
  name,
  picture,
  angles,
  { at, reach, time = 0.7, fall = 0, gap = 0, from = 0, ...more },
) =>
  Object.fromEntries(
    angles.map((angle, index) => {
      const start = at + index * gap;
      const point = (length, drop = 0) =>
        [Math.cos((angle * Math.PI) / 180) * length, Math.sin((angle * Math.PI) / 180) * length - drop]
          .map(Math.round)
          .join(',');
      const move = `0:${point(from)} ${start}:${point(from)} ${start + time * 0.45}:${point(reach)} ${start + time}:${point(reach * 1.15, fall)}`;
      return [name + index, { picture, move, alpha: between(start, start + time, time / 2), ...more }];
    }),
  );

export const around = (count, first = 0) =>
  Array.from({ length: count }, (_, index) => first + (index * 360) / count);

/** Returns notes one after another, with `step` seconds between them. */
export const run = (instrument, pitches, step, start = 0, ...more) =>
  pitches.split(' ').map((pitch, index) => [instrument, start + index * step, pitch, 1, ...more]);

export const hiss = (start, from, to, length, gain = 1) => ['slide', start, from, gain, [length, to]];
