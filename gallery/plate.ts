import { SimpleShape } from '../src/display/objects/SimpleShape';

/** Returns a filled rectangle as a background. */
export function plate(x: number, y: number, width: number, height: number, color = 0x1d2a40): SimpleShape {
  const shape = new SimpleShape({ figure: 'rect', color });
  shape.setSize(width, height);
  shape.setPosition(x, y);
  return shape;
}
