/*
 * Checks by numbers that dragging and zooming select the expected pixels and stop at the picture's
 * edges.
 */
import { expect, test } from 'vitest';
import { CropFrame } from './CropFrame';

/**
 * The view of 400x600 gives a window of 360 at (20, 120). A 1000x500 picture then has scale 0.72,
 * so a drag by 72 shifts the region by 100 pixels, from 250 to 150.
 */
function frameOf(width: number, height: number): CropFrame {
  const frame = new CropFrame({ width, height });
  frame.setView({ width: 400, height: 600 });
  return frame;
}

test.each([
  [1000, 500, 0, { x: 250, y: 0, size: 500 }],
  [500, 1000, 0, { x: 0, y: 250, size: 500 }],
  [1000, 500, 72, { x: 150, y: 0, size: 500 }],
  [1000, 500, 9999, { x: 0, y: 0, size: 500 }],
  [1000, 500, -9999, { x: 500, y: 0, size: 500 }],
  [208, 208, 50, { x: 0, y: 0, size: 208 }],
])('of %i × %i, dragged by %i, the window holds %j', (width, height, dx, region) => {
  const frame = frameOf(width, height);
  frame.moveBy(dx, 0);
  expect(frame.region).toEqual(region);
});

test('a zoom keeps its centre point, stays within its limits, and survives a rotation', () => {
  const frame = frameOf(1000, 500);
  frame.zoomTo(2, 20, 120);
  expect(frame.region).toEqual({ x: 250, y: 0, size: 250 });
  frame.setView({ width: 600, height: 400 });
  expect(frame.region).toEqual({ x: 375, y: 125, size: 250 });
  frame.zoomTo(50, 0, 0);
  expect(frame.zoom).toBe(8);
  frame.zoomTo(0.1, 0, 0);
  expect(frame.region.size).toBe(500);
});
