// @vitest-environment happy-dom
import { Cache, type BitmapFont } from 'pixi.js';
import { expect, test, vi } from 'vitest';
import { QVLog } from '../../core/log/QVLog';
import { CanvasUtils } from '../images/CanvasUtils';
import { ImageResource, type AtlasDescription } from './ImageResource';
import type { Resource } from './makeRecord';
import { ResourceManager } from './ResourceManager';
import { SimpleResource } from './SimpleResource';

/**
 * `vi.mock` runs before the imports, so the function it uses has to be created in `vi.hoisted`.
 */
const upload = vi.hoisted(() => vi.fn());
vi.mock('../../display/stage/Resolution', () => ({
  Resolution: { stage: { renderer: { prepare: { upload } } } },
}));

const json = (text: string) => new SimpleResource('res/a.json', text, 'json');
const atlas = (id: string, skins: string[], more: Partial<AtlasDescription> = {}) =>
  Object.assign(new ImageResource('atlas'), { data: { id, skinsIds: skins, ...more }, source: {} });
/**
 * The manager keeps its resources in static fields, so they stay from one test to the next. An id
 * that an earlier test used in the same theme would be skipped as a duplicate.
 */
const register = (themes: Record<string, Record<string, Resource>>) => {
  const loaded = Object.entries(themes).map(
    ([theme, records]) => [theme, new Map(Object.entries(records))] as const,
  );
  ResourceManager.onLoadingComplete(new Map(loaded));
};

test('uses the common theme if a theme lacks an id, and keeps the first record of an id', () => {
  register({ nova: { both: json('nova') }, com: { both: json('com'), one: json('one') } });
  // `nova` already has `both`, so `later` is dropped. `extra` lacks it and gets the text from
  // `com`.
  register({ nova: { both: json('later') }, extra: { x: json('x') } });
  const read = (theme: string, id: string) => ResourceManager.getText(theme, id);
  expect([read('nova', 'both'), read('extra', 'both'), read('nova', 'one')]).toEqual(['nova', 'com', 'one']);
  // The two getters differ for a missing id: `undefined` for JSON, an empty string for text.
  expect([ResourceManager.getJson('nova', 'none'), read('nova', 'none')]).toEqual([undefined, '']);
  expect(ResourceManager.getThemes()).toEqual(['nova', 'com', 'extra']);
});

test('finds the atlas of a skin', () => {
  register({
    com: { a: atlas('A', ['button', 'loose']) },
    nova: { s: atlas('Simple', ['loose']), n: atlas('N', ['panel']) },
    localCards: { c1: atlas('C1', ['ace']), c2: atlas('C2', ['ace']) },
  });
  // `loose` is in `Simple` for `nova` and in `A` for `com`. The match in `nova` ends the search,
  // so the result is undefined instead of `A`. A search in `com` doesn't look into `nova`, so it
  // doesn't find `panel`.
  const find = (theme: string, skin: string) => ResourceManager.getAtlasNameBySkin(theme, skin);
  expect([
    find('nova', 'panel'),
    find('nova', 'button'),
    find('nova', 'loose'),
    find('com', 'panel'),
  ]).toEqual(['N', 'A', undefined, undefined]);
  // This theme may define a skin more than once, and the last atlas wins.
  expect(find('localCards', 'ace')).toBe('C2');
  const fatal = vi.spyOn(QVLog, 'fatal').mockReturnValue();
  // Only the repeated skin is refused. `other` from the same atlas is still registered.
  register({ nova: { m: atlas('M', ['panel', 'other']) } });
  expect(fatal.mock.lastCall![0]).toBe(
    'Skin panel is defined twice within the theme nova, by the atlases N and M.',
  );
  expect([find('nova', 'panel'), find('nova', 'other')]).toEqual(['N', 'M']);
});

test('colour swatches are added to the colours, not to the skins', () => {
  const readPixel = vi.spyOn(CanvasUtils, 'readPixel').mockReturnValue([5, 10, 255, 0]);
  const skinsInfo = { gold: { type: 'color', frame: { f: { x: 8, y: 4, w: 4, h: 4 } } } };
  register({ com: { colors: atlas('Colors', ['gold'], { skinsInfo }) } });
  // One pixel inside the frame, which starts at 8, 4.
  expect(readPixel).toHaveBeenCalledWith({}, 9, 5);
  expect(ResourceManager.getColors('com')['gold']).toBe('0x050AFF00');
  // A theme without colours of its own still gets the common table, under the name `com`.
  expect(ResourceManager.getColors('other')).toEqual({ com: ResourceManager.getColors('com') });
  expect(ResourceManager.getAtlasNameBySkin('com', 'gold')).toBeUndefined();
  const fatal = vi.spyOn(QVLog, 'fatal').mockReturnValue();
  // `gold` isn't in the skin index, so this second atlas gets past the check of skins and is
  // stopped by the check of colours.
  register({ com: { more: atlas('More', ['gold'], { skinsInfo }) } });
  expect(fatal.mock.lastCall![0]).toBe('Color gold is already exists in theme com!');
});

test('registers sounds and fonts', () => {
  const font = (size: number) => {
    const text = `<font><info face="Sans" size="${size}" bold="1" italic="0"/></font>`;
    const xmlFontData = new DOMParser().parseFromString(text, 'text/xml');
    return Object.assign(new ImageResource('font'), { xmlFontData });
  };
  register({
    com: { 'bet.m4a': new SimpleResource('s/bet.m4a?version=1', null, 'sound'), Sans_bold_20: font(20) },
    nova: { Sans_bold_20: font(25) },
  });
  // The key has neither folder nor extension, while the address keeps its query.
  expect(ResourceManager.getSounds()).toEqual({
    bet: { src: 's/bet.m4a?version=1', soundCategory: 'sound' },
  });
  // Both themes use the same font id, so their sizes are joined in one record.
  expect(ResourceManager.getFonts()).toEqual({
    Sans_bold_20: { face: 'Sans', style: 'bold', fontSizes: [20, 25] },
  });
});

test('an MSDF font has the name from its glyph table', () => {
  const record = new ImageResource('MSDFfont');
  record.source = document.createElement('canvas');
  record.xmlFontData = new DOMParser().parseFromString(
    `<font><info face="Outline" size="42"/><common lineHeight="50" base="40"/><pages><page id="0" file="a.png"/></pages>
      <distanceField fieldType="msdf" distanceRange="4"/>
      <chars><char id="65" x="0" y="0" width="20" height="30" xoffset="0" yoffset="1" xadvance="21" page="0"/></chars></font>`,
    'text/xml',
  );
  // `broken` has neither a glyph table nor an image, so it is skipped with a warning. `outline` is
  // installed under its face, `Outline`, not its id.
  register({ com: { outline: record, broken: new ImageResource('MSDFfont') } });
  const font = Cache.get<BitmapFont>('Outline-bitmap');
  expect(font.distanceField).toEqual({ type: 'msdf', range: 4 });
  expect(font.chars['A']).toMatchObject({ xAdvance: 21 });
});

test('an image resource creates its textures once', () => {
  const page = () => Object.assign(document.createElement('canvas'), { width: 8, height: 4 });
  const record = new ImageResource('atlas');
  record.data = { id: 'A', uploadToGPU: true };
  record.sources = [page(), page()];
  record.prepare();
  const made = record.textures!;
  record.prepare();
  expect(record.textures).toBe(made);
  expect(made.map(({ width, height }) => [width, height])).toEqual([
    [8, 4],
    [8, 4],
  ]);
  // Two pages give two uploads. The second `prepare` adds none.
  expect(upload.mock.calls).toEqual(made.map(texture => [texture]));
});
