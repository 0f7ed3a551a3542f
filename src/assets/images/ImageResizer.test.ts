/*
 * Checks the averaging and the size calculation on plain numbers, so neither a canvas nor a
 * picture is needed.
 */
import { expect, test } from 'vitest';
import { averageArea, fitSize } from './ImageResizer';

test('each pixel is the average of the area that it covers', () => {
  const gray = (...values: number[]) => values.flatMap(value => [value, value, value, 255]);
  const wide = { width: 3, height: 1, data: gray(30, 60, 90) };
  // Three pixels become two, so each covers 1.5: (30 + 60 / 2) / 1.5 = 40 and (60 / 2 + 90) / 1.5
  // = 80.
  expect([...averageArea(wide, 2, 1)]).toEqual(gray(40, 80));
  expect([...averageArea({ width: 1, height: 2, data: gray(10, 20) }, 2, 1)]).toEqual(gray(15, 15));
});

test.each([
  [{ width: 5000, height: 3000 }, {}, { width: 1250, height: 750 }],
  [{ width: 5000, height: 3000 }, { strictQuad: false }, { width: 2048, height: 1228.8 }],
  [
    { width: 3000, height: 3000 },
    { strictQuad: false, maxHeight: 300 },
    { width: 300, height: 300 },
  ],
  [{ width: 100, height: 50 }, { strictQuad: false }, { width: 100, height: 50 }],
  [{ width: 100, height: 50 }, { setWidth: 20 }, { width: 20, height: 50 }],
])('%o with %o', (size, config, expected) => {
  // Without strictQuad the height stays 1228.8, because fitSize leaves fractions to its caller.
  expect(fitSize(size, config)).toEqual(expected);
});
