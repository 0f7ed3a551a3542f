import { FigureType } from '../../core/geometry/FigureType';
import { MathQV } from '../../core/utils/MathQV';

/** Top left, top right, bottom right, bottom left. */
export type Corners = readonly [number, number, number, number];

export type Figure =
  | { kind: 'ellipse'; x: number; y: number; radiusX: number; radiusY: number }
  | { kind: 'rect'; x: number; y: number; width: number; height: number; radius: number }
  | { kind: 'corners'; radii: Corners; padding: number };

/**
 * Reads a figure text over the given size: "rect", "rect|radius|padding", "rect|four,radii,by,corner|padding" or
 * "ellipse|padding". Radii and paddings are length texts.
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
    return { kind: 'ellipse', x, y, radiusX: x - padding, radiusY: y - padding };
  }
  if (!first) return { kind: 'rect', x: 0, y: 0, width, height, radius: 0 };
  const padding = toLength(second);
  const radii = first.split(',').map(toLength);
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
