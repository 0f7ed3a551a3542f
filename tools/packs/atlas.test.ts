/*
 * Packs a small atlas at two pixels per layout unit and checks both results of makeAtlas against
 * each other. First it compares the frame records with sizes worked out by hand. Then it decodes
 * the first page and reads colours at the positions that the records give, so a wrong position
 * fails as well as a wrong picture.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import sharp from 'sharp';
import { afterAll, expect, it } from 'vitest';
import { makeAtlas } from './atlas.mjs';

const folder = mkdtempSync(join(tmpdir(), 'atlas-'));
afterAll(() => rmSync(folder, { recursive: true }));

/**
 * The rectangle leaves a transparent border on all sides, so that there is something to trim.
 */
const picture = (fill: string, more = {}) => ({
  type: 'simple',
  w: 20,
  h: 10,
  body: `<rect x="4" y="2" width="12" height="6" fill="${fill}"/>`,
  ...more,
});

it('describes where to find the pixels of each picture', async () => {
  const skins = {
    sliced: picture('#ff0000', { slice: [3, 6, 3, 6], bounds: { b: 2 } }),
    button: {
      group: 'states',
      states: [['up'], ['down']],
      skins: [picture('#00ff00'), picture('#0000ff')],
    },
    same: picture('#00ff00'),
    tile: picture('', { fill: 'repeat', body: '<rect width="20" height="10" fill="#ffff00"/>' }),
  };
  const { pages, description } = await makeAtlas({ id: 'A', theme: 'com', skins, ratio: 2 }, folder);
  expect(description.skinsIds).toEqual(['sliced', 'button', 'same', 'tile']);

  const { sliced, button, same, tile } = description.skinsInfo;
  // At ratio 2 the rectangle covers 24 by 12 pixels from (8, 4). One transparent pixel around it
  // makes 26 by 14 from (7, 3). The slice lines are 6 and 20 - 6 across, 3 and 10 - 3 down, all
  // doubled.
  expect(sliced.frame).toEqual({
    f: expect.objectContaining({ w: 26, h: 14 }),
    s: { w: 40, h: 20 },
    t: { x: 7, y: 3, w: 26, h: 14 },
    l: { x: [12, 28], y: [6, 14] },
    // Margins are in layout units, at every ratio.
    ob: { t: 0, r: 0, b: 2, l: 0 },
  });
  // Pictures with equal pixels are packed once and share one place.
  expect(same.frame.f).toEqual(button.skins[0].frame.f);
  // A repeating picture is never trimmed, so it has neither s nor t.
  expect(tile.frame).toEqual({ f: expect.objectContaining({ w: 40, h: 20 }), fillType: 'repeat' });

  const { data, info } = await sharp(pages[0]).raw().toBuffer({ resolveWithObject: true });
  const colourAt = (x: number, y: number) => data.subarray((y * info.width + x) * 4).toString('hex', 0, 4);
  // Goes one pixel inward from two opposite corners, past the transparent border that trimming
  // keeps.
  const cornersOf = ({ f: { x, y, w, h } }: { f: Record<'x' | 'y' | 'w' | 'h', number> }) => [
    colourAt(x + 1, y + 1),
    colourAt(x + w - 2, y + h - 2),
  ];
  expect(cornersOf(sliced.frame)).toEqual(['ff0000ff', 'ff0000ff']);
  expect(cornersOf(button.skins[0].frame)).toEqual(['00ff00ff', '00ff00ff']);
  expect(cornersOf(button.skins[1].frame)).toEqual(['0000ffff', '0000ffff']);
  // The edge pixels are repeated around a picture, so that stretching it does not show its neighbour.
  const { x, y } = tile.frame.f;
  // This point lies diagonally outside the frame, where only the repeated corner pixel can supply
  // the colour.
  expect(colourAt(x - 1, y - 1)).toBe('ffff00ff');
});
