/*
 * Checks the layout of distance field text with a tiny made-up font whose numbers are easy to
 * follow. The helpers reduce a layout to the top left corner of each character, and a last test
 * checks the total size and all four corners.
 */
import { describe, expect, it } from 'vitest';
import { layoutMsdf, type MsdfChar, type MsdfFont } from './msdfLayout';

/** Letters with width 10 at size 40, and a line height of 48. */
const char = (letter: string, kerning: Record<string, number> = {}): MsdfChar => ({
  id: letter.charCodeAt(0),
  xOffset: 1,
  yOffset: 2,
  xAdvance: 10,
  kerning,
  texture: { frame: { x: 100, y: 50, width: 8, height: 20 } },
});
/**
 * At the font size of 20 used below, the scale is 20 / 40 = 0.5, so a letter advances by 5 and a
 * line by 24.
 */
const font: MsdfFont = {
  lineHeight: 48,
  baseMeasurementFontSize: 40,
  chars: { a: char('a'), V: char('V', { a: -4 }), ' ': char(' ') },
};
const options = {
  fontSize: 20,
  kerning: true,
  baselineOffset: 0,
  letterSpacing: 0,
  lineSpacing: 0,
  maxWidth: 0,
};
const layout = (text: string, values: Partial<typeof options> = {}) =>
  layoutMsdf(text, font, { ...options, ...values });
/** Returns the top left corner of every character. */
const corners = (text: string, values?: Partial<typeof options>) => {
  const { positions } = layout(text, values);
  // Each character has eight coordinates, and the first two are its top left corner.
  return Array.from({ length: positions.length / 8 }, (_, i) => positions.slice(i * 8, i * 8 + 2));
};

describe('layoutMsdf', () => {
  // The first letter is at (0.5, 1), its offsets times 0.5. Kerning of -4 moves V from 5.5 to 3.5.
  // With a maximum of 21, the fifth character of "aa aa" reaches 25, so the line breaks at the
  // space. Without a space, a long word stays on one line.
  it.each<[string, Partial<typeof options>, number[][]]>([
    [
      'a\r\na',
      {},
      [
        [0.5, 1],
        [0.5, 25],
      ],
    ],
    [
      'a\n\na',
      { lineSpacing: 2 },
      [
        [0.5, 1],
        [0.5, 51],
      ],
    ],
    [
      'aV',
      {},
      [
        [0.5, 1],
        [3.5, 1],
      ],
    ],
    [
      'aV',
      { kerning: false },
      [
        [0.5, 1],
        [5.5, 1],
      ],
    ],
    // Missing characters are not shown, and the kerning ignores them.
    [
      'a?V',
      {},
      [
        [0.5, 1],
        [3.5, 1],
      ],
    ],
    [
      'aa',
      { letterSpacing: 4, baselineOffset: 4 },
      [
        [0.5, -1],
        [7.5, -1],
      ],
    ],
    [
      'aa aa',
      { maxWidth: 21 },
      [
        [0.5, 1],
        [5.5, 1],
        [0.5, 25],
        [5.5, 25],
      ],
    ],
    [
      'aaaaa',
      { maxWidth: 11 },
      [
        [0.5, 1],
        [5.5, 1],
        [10.5, 1],
        [15.5, 1],
        [20.5, 1],
      ],
    ],
  ])('places %j with %j', (text, values, places) => {
    expect(corners(text, values)).toEqual(places);
  });

  it('measures the text and finds the characters on the font page', () => {
    // The longest line has three letters of 5, and two lines of 24 make 48.
    expect(layout('aaa\na')).toMatchObject({ width: 15, height: 48 });
    expect(layout('a').positions).toEqual([0.5, 1, 0.5, 11, 4.5, 11, 4.5, 1]);
    // Positions on the page are not scaled with the font size.
    expect(layout('a').pagePositions).toEqual([100, 50, 100, 70, 108, 70, 108, 50]);
  });
});
