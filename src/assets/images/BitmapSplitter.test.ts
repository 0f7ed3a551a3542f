/*
 * Checks which rectangles `BitmapSplitter` finds in small pictures written as text. The letter in
 * the top left corner, `#` where there are several images, gives the marker colour.
 */
import { expect, test } from 'vitest';
import { BitmapSplitter, type PixelData } from './BitmapSplitter';

/** Creates a picture from letters. Each letter is a colour. */
function picture(...rows: string[]): PixelData {
  // The letter code is the red value, which is enough to tell the colours apart. Alpha is not
  // compared.
  const data = rows.flatMap(row => [...row].flatMap(letter => [letter.charCodeAt(0), 0, 0, 255]));
  return { width: rows[0]!.length, height: rows.length, data };
}

/**
 * Each rectangle becomes a string such as `5,1 1x2`: x 5, y 1, width 1, height 2.
 */
const split = (rows: string[], method?: string) =>
  BitmapSplitter.process(picture(...rows), method).map(row =>
    row.map(({ x, y, width, height }) => `${x},${y} ${width}x${height}`),
  );

test.each([
  ['a plain picture', ['aab', 'aaa'], [['0,0 3x2']]],
  ['a single line', ['###'], [['0,0 3x1']]],
  [
    'rows of images, two marker lines between them and two columns',
    ['########', 'aaa##b#c', 'aaa##b#c', 'aaa####c', '########', '########', 'dd#eeeee', 'dd#eeeee'],
    [
      ['0,1 3x3', '5,1 1x2', '7,1 1x3'],
      ['0,6 2x2', '3,6 5x2'],
    ],
  ],
  [
    'a lone pixel of the marker colour inside an image',
    ['######', 'aaaa#b', 'a#aa#b', 'aaaa#b', 'aaaa#b'],
    [['0,1 4x4', '5,1 1x4']],
  ],
])('%s', (_name, rows, expected) => {
  expect(split(rows)).toEqual(expected);
});
