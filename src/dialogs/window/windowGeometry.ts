import type { SizeRecord } from './dialogFrame';

export interface Frame {
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
}

/** Position along one axis: the first edge (-1), neither (0) or the last edge (1). */
type Side = -1 | 0 | 1;

export interface Border {
  readonly name: string;
  readonly cursor: string;
  readonly across: Side;
  readonly down: Side;
}

const border = (name: string, compass: string, across: Side, down: Side): Border => ({
  name: `${name}Border`,
  cursor: `${compass}-resize`,
  across,
  down,
});

/** Strips for resizing a window. */
export const BORDERS: readonly Border[] = [
  border('top', 'n', 0, -1),
  border('topRight', 'ne', 1, -1),
  border('right', 'e', 1, 0),
  border('bottomRight', 'se', 1, 1),
  border('bottom', 's', 0, 1),
  border('bottomLeft', 'sw', -1, 1),
  border('left', 'w', -1, 0),
  border('topLeft', 'nw', -1, -1),
];

/** Returns the frame of a strip. Half of it is inside the window, half outside. */
export function stripFrame({ across, down }: Border, window: Frame, thickness: number): Frame {
  const along = (side: Side, length: number) =>
    side ? [(side > 0 ? length : 0) - thickness / 2, thickness] : [thickness / 2, length - thickness];
  const [x = 0, width = 0] = along(across, window.width);
  const [y = 0, height = 0] = along(down, window.height);
  return { x, y, width, height };
}

/** Returns the new frame of a resized window. The opposite edges don't move. */
export function resized(
  start: Frame,
  { across, down }: Border,
  dx: number,
  dy: number,
  limits?: SizeRecord,
): Frame {
  const along = (side: Side, length: number, moved: number, { min = 0, max = Infinity } = {}) =>
    side ? Math.min(Math.max(length + side * moved, min), max) : length;
  const width = along(across, start.width, dx, limits?.width);
  const height = along(down, start.height, dy, limits?.height);
  return {
    x: across < 0 ? start.x + start.width - width : start.x,
    y: down < 0 ? start.y + start.height - height : start.y,
    width,
    height,
  };
}

/** Returns the new position of a dragged window. A window larger than its bounds is aligned to their end. */
export function dragged(start: Frame, dx: number, dy: number, bounds: Frame): [x: number, y: number] {
  const along = (wanted: number, first: number, room: number) =>
    Math.min(Math.max(Math.round(wanted), first), first + room);
  return [
    along(start.x + dx, bounds.x, bounds.width - start.width),
    along(start.y + dy, bounds.y, bounds.height - start.height),
  ];
}

export const centred = (width: number, height: number, parent: Pick<Frame, 'width' | 'height'>): Frame => ({
  x: Math.round((parent.width - width) / 2),
  y: Math.round((parent.height - height) / 2),
  width,
  height,
});
