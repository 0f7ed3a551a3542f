/*
 * Checks which figure `readFigure` returns for a text and an area of 100 by 40.
 */
import { expect, test } from 'vitest';
import { readFigure } from './shapeFigure';

// An empty radius drops the padding, but a radius of 0 keeps it. Four zero radii give a plain
// rectangle, and so does an unknown name.
test.each([
  ['rect', { kind: 'rect', x: 0, y: 0, width: 100, height: 40, radius: 0 }],
  ['rect|10', { kind: 'rect', x: 0, y: 0, width: 100, height: 40, radius: 10 }],
  ['rect|10|2', { kind: 'rect', x: 2, y: 2, width: 96, height: 36, radius: 10 }],
  ['rect||3', { kind: 'rect', x: 0, y: 0, width: 100, height: 40, radius: 0 }],
  ['rect|0|3', { kind: 'rect', x: 3, y: 3, width: 94, height: 34, radius: 0 }],
  ['rect|0,0,0,0', { kind: 'rect', x: 0, y: 0, width: 100, height: 40, radius: 0 }],
  ['rect|4,0,4,0|2', { kind: 'corners', radii: [4, 0, 4, 0], padding: 2 }],
  ['ellipse|5', { kind: 'ellipse', x: 50, y: 20, radiusX: 45, radiusY: 15 }],
  ['ellipse|0', { kind: 'ellipse', x: 50, y: 20, radiusX: 50, radiusY: 20 }],
  ['star', { kind: 'rect', x: 0, y: 0, width: 100, height: 40, radius: 0 }],
])('%s', (text, figure) => {
  // `Number` turns the empty text of an absent padding into 0.
  expect(readFigure(text, 100, 40, Number)).toEqual(figure);
});
