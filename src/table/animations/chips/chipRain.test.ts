/*
 * Checks which chip values fall for a given average and where the chips land.
 */
import { expect, it } from 'vitest';
import { landingPoint, rainValues } from './chipRain';

// For 30, the best value is 25 at index 3, so the slice covers indexes 1 to 4.
it.each([
  [10, [1, 5, 10]],
  [0.5, [1, 5]],
  [30, [5, 10, 25, 100]],
  [9000, [25, 100, 500]],
])('with an average of %d, the falling chips have the values %j', (average, values) => {
  expect(rainValues([1, 5, 10, 25, 100, 500], average)).toEqual(values);
});

it('chips land on all sides of the ellipse, and never outside', () => {
  const points = Array.from({ length: 1200 }, () => landingPoint(360, 200));
  // The negated comparison also catches NaN, which `> 1` would let through.
  expect(points.filter(({ x, y }) => !(Math.hypot(x / 180, y / 100) <= 1))).toEqual([]);
  expect(new Set(points.map(({ x, y }) => `${x > 0} ${y > 0}`)).size).toBe(4);
});
