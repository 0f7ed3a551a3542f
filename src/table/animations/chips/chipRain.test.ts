import { expect, it } from 'vitest';
import { landingPoint, rainValues } from './chipRain';

it.each([
  [10, [1, 5, 10]],
  [0.5, [1, 5]],
  [30, [5, 10, 25, 100]],
  [9000, [25, 100, 500]],
])('an average of %d rains %j', (average, values) => {
  expect(rainValues([1, 5, 10, 25, 100, 500], average)).toEqual(values);
});

it('lands inside the ellipse, on all its sides', () => {
  const points = Array.from({ length: 1200 }, () => landingPoint(360, 200));
  expect(points.filter(({ x, y }) => !(Math.hypot(x / 180, y / 100) <= 1))).toEqual([]);
  expect(new Set(points.map(({ x, y }) => `${x > 0} ${y > 0}`)).size).toBe(4);
});
