/*
 * Turns a figure text into plain numbers for a given size, and draws the path for rectangles with
 * separate corner radii. `readFigure` draws nothing: the caller chooses the drawing call by `kind`
 * and passes the radii on to `drawCorners`. The caller also supplies the conversion of length
 * texts.
 */
import { FigureType } from '../../core/geometry/FigureType';
import { MathQV } from '../../core/utils/MathQV';

/** Top left, top right, bottom right, bottom left. */
export type Corners = readonly [number, number, number, number];

/**
 * For an ellipse, `x` and `y` are the center. For a rectangle they are the top left corner.
 */
export type Figure =
  | { kind: 'ellipse'; x: number; y: number; radiusX: number; radiusY: number }
  | { kind: 'rect'; x: number; y: number; width: number; height: number; radius: number }
  | { kind: 'corners'; radii: Corners; padding: number };

/** Draws the path of a rectangle with rounded corners. Works with graphics and canvases. */
export function drawCorners(
  path: Pick<CanvasPath, 'moveTo' | 'lineTo' | 'bezierCurveTo'>,
  [r0, r1, r2, r3]: Corners,
  inset: number,
  right: number,
  bottom: number,
): void {
  path.moveTo(inset, inset + r0);
  // The first control point is the start and the second is the corner itself. With a radius of 0
  // all points coincide and the corner stays sharp.
  path.bezierCurveTo(inset, inset + r0, inset, inset, inset + r0, inset);
  path.lineTo(right - r1, inset);
  path.bezierCurveTo(right - r1, inset, right, inset, right, inset + r1);
  path.lineTo(right, bottom - r2);
  path.bezierCurveTo(right, bottom - r2, right, bottom, right - r2, bottom);
  path.lineTo(inset + r3, bottom);
  path.bezierCurveTo(inset + r3, bottom, inset, bottom, inset, bottom - r3);
}

/**
 * Parses a figure text for the given size: "rect", "rect|radius|padding", "rect|four,radii,by,corner|padding"
 * or "ellipse|padding". Radii and paddings are length texts.
 */
export function readFigure(
  text: string,
  width: number,
  height: number,
  toLength: (text: string) => number,
): Figure {
  const [name, first = '', second = ''] = text.split('|');
  if (name === FigureType.ELLIPSE) {
    const padding = toLength(first);
    const x = MathQV.round(width / 2, 2);
    const y = MathQV.round(height / 2, 2);
    // A size of 100 by 40 with a padding of 5 gives the radii 45 and 15.
    return { kind: 'ellipse', x, y, radiusX: x - padding, radiusY: y - padding };
  }
  // Without a radius text, the padding is ignored.
  if (!first) return { kind: 'rect', x: 0, y: 0, width, height, radius: 0 };
  const padding = toLength(second);
  const radii = first.split(',').map(toLength);
  // Any other list uses its first radius for all corners, so "5,6" gives 5.
  if (radii.length === 4 && radii.some(radius => radius !== 0)) {
    return { kind: 'corners', radii: radii as unknown as Corners, padding };
  }
  return {
    kind: 'rect',
    x: padding,
    y: padding,
    width: Math.round(width - 2 * padding),
    height: Math.round(height - 2 * padding),
    radius: radii[0]!,
  };
}
