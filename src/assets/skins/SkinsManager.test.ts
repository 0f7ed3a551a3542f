// @vitest-environment happy-dom
import { TextureSource } from 'pixi.js';
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import description from '../../../tests/fixtures/atlas/skins.json';
import { UrlNavigator, type NavigateController } from '../../core/addresses/UrlNavigator';
import { QVLog } from '../../core/log/QVLog';
import type { BitmapImage } from '../../display/skins/BitmapImage';
import { Resolution } from '../../display/stage/Resolution';
import { SkinsResources } from '../atlas/SkinsResources';
import { ImageResource } from '../packs/ImageResource';
import { ResourceManager } from '../packs/ResourceManager';
import { SkinsManager } from './SkinsManager';

/**
 * One shared object, so a test can change the pixel ratio and the mocked getter shows it at once.
 */
const stage = { devicePixelRatio: 1, addEvent: vi.fn() };
const atlas = new ImageResource('atlas');
const unload = vi.spyOn(atlas, 'unload').mockImplementation(() => {});

beforeAll(() => {
  // The pages are assigned by hand below, so preparing the atlas must do nothing.
  vi.spyOn(atlas, 'prepare').mockImplementation(() => {});
  // Builds a new object, so the imported fixture keeps its full list of ids.
  atlas.data = { ...description, skinsIds: description.skinsIds.filter(skin => skin !== 'mint') };
  atlas.textures = [0, 1].map(() => new TextureSource({ width: 512, height: 512 })) as never;
  // The atlas is registered under "com", although several tests below ask for skins of "nova".
  ResourceManager.onLoadingComplete(new Map([['com', new Map([['TestSkins', atlas]])]]));
});
beforeEach(() => {
  vi.spyOn(Resolution, 'stage', 'get').mockReturnValue(stage as never);
  vi.useFakeTimers();
});
// The order matters: pending timers must run while they are still fake, and `unload` is cleared
// last because those timers may call it. Each test then starts with a count of zero.
afterEach(() => {
  stage.devicePixelRatio = 1;
  vi.runAllTimers();
  vi.useRealTimers();
  unload.mockClear();
});

/** Returns the position of a skin's picture on its page. */
const place = (skin: string, state?: string) => {
  const image = SkinsManager.getSkin('nova', skin, state) as BitmapImage;
  // Handing the object back at once leaves none in use, so tests that only compare positions do
  // not hold the atlas.
  SkinsManager.storeSkin(image);
  return [image.texture.frame.x, image.texture.frame.y];
};
/**
 * Reads the expected position from the fixture, so the tests repeat no coordinates.
 */
const placeOf = ({ frame: { f } }: { frame: { f: { x: number; y: number } } }) => [f.x, f.y];

test('the state selects the picture', () => {
  const warn = vi.spyOn(QVLog, 'warn').mockImplementation(() => {});
  const { button, cells } = description.skinsInfo;
  expect(place('button', 'selectedUp')).toEqual(placeOf(button.skins[1]!));
  expect(warn).not.toHaveBeenCalled();
  // "over" is not among the states of this skin, so the first picture is used and a warning names
  // the request. The known state before it must not warn.
  expect(place('button', 'over')).toEqual(placeOf(button.skins[0]!));
  expect(warn.mock.calls[0]![0]).toBe(
    "[skins][core] Couldn't find it in the list of skin states: nova@button:over",
  );
  // The first number of a cell state selects the outer list and the second the picture in it. A
  // cell outside the list has no fallback and throws.
  expect(place('cells', '1x0')).toEqual(placeOf(cells.skins[1]![0]!));
  expect(() => place('cells', '1x9')).toThrow('No skin source for: nova@cells:1x9');
});

test('high-resolution screens get the sharp variant with the same layout size', () => {
  const plain = SkinsManager.getSkin('com', 'plain')!;
  stage.devicePixelRatio = 2;
  const sharp = SkinsManager.getSkin('com', 'plain')!;
  expect([plain.name, sharp.name]).toEqual(['instance.com@plain', 'instance.com@plain-x2']);
  expect(sharp.getCoreSize()).toEqual(plain.getCoreSize());
  // This skin has no sharp variant, so its name stays the same even at a pixel ratio of 2.
  expect(SkinsManager.getSkin('com', 'photo')!.name).toBe('instance.com@photo');
});

test('returned objects are reset and reused, and the atlas is released with the last one', () => {
  const error = vi.spyOn(QVLog, 'error').mockImplementation(() => {});
  const skins = [0, 1].map(() => SkinsManager.getSkin('nova', 'margins') as BitmapImage);
  const [first, second] = skins as [BitmapImage, BitmapImage];
  const heard = vi.fn();
  first.addEvent('resize', heard);
  // Moves several properties off their defaults, so that the checks after reuse can tell a reset
  // object from an untouched one.
  Object.assign(first, { alpha: 0.5, tint: 0, x: 20, anchorX: 0.5, smartMask: 'ellipse' });
  SkinsManager.storeSkin(first);
  // Storing the same object twice logs one error.
  SkinsManager.storeSkin(first);
  expect(error).toHaveBeenCalledOnce();
  expect(SkinsManager.getSkin('nova', 'margins')).toBe(first);
  // Resizing would reach the listener added above if it had survived the return, so a call count
  // of 0 shows that it was removed.
  first.setSize(5, 5);
  expect([first.alpha, first.tint, first.x, first.anchorX, first.smartMask, heard.mock.calls.length]).toEqual(
    [1, 0xffffff, 0, 0, '', 0],
  );

  SkinsManager.storeSkin(second);
  // The first object is still in use, so the atlas stays however long the second has been back.
  vi.advanceTimersByTime(6000);
  expect(unload).not.toHaveBeenCalled();
  SkinsManager.storeSkin(first);
  vi.advanceTimersByTime(4900);
  // Taking and returning an object restarts the wait. After the next step 9800 ms have passed
  // since the first return but only 4900 since this one, so nothing is released. Another 200 make
  // 5100, and the atlas goes.
  SkinsManager.storeSkin(SkinsManager.getSkin('nova', 'margins'));
  vi.advanceTimersByTime(4900);
  expect(unload).not.toHaveBeenCalled();
  vi.advanceTimersByTime(200);
  expect(unload).toHaveBeenCalledOnce();
});

test('a missing skin throws an error until it is created at run time', () => {
  expect(SkinsManager.hasSource('nova', 'felt')).toBe(false);
  expect(() => SkinsManager.getSkin('nova', 'felt')).toThrow('Client resource not found: nova.felt');
  // The atlas from the setup serves as the source, since the test only checks that one is found.
  SkinsResources.registerClientAtlas('nova', 'felt', atlas);
  expect(SkinsManager.hasSource('nova', 'felt')).toBe(true);
});

test('builds addresses of server images', () => {
  UrlNavigator.setNavigateController({ host: () => 'https://host' } as NavigateController);
  SkinsManager.registerServerSkin('level|3', '77');
  const url = (value: string) => SkinsManager.getServerAssetUrl(value);
  // In order: a bare id goes to the storage folder, a path loses its spaces and last slash, a full
  // address loses only the last slash, embedded data stays as it is, a registered name is swapped
  // for its id, and an empty value stays empty.
  const list = ['12', '/a b/', 'http://other/x.png/', 'base64://I0001', 'level|3', ''];
  expect(list.map(url)).toEqual([
    'https://host/storage/12',
    'https://host/ab',
    'http://other/x.png',
    'base64://I0001',
    'https://host/storage/77',
    '',
  ]);
  SkinsManager.removeServerSkin('level|3');
  // Without its registration, the name itself is used as the id.
  expect(url('level|3')).toBe('https://host/storage/level|3');
  expect(() => SkinsManager.createSkin('pattern', 'x')).toThrow('Unknown resource type: pattern, x');
});

test('parses names of skin objects', () => {
  expect(SkinsManager.parseSkinId('instance.com@iconSideLast:disabled')).toEqual({
    root: 'instance',
    value: 'com@iconSideLast:disabled',
    theme: 'com',
    skin: 'iconSideLast',
    state: 'disabled',
  });
  // Only the first dot separates the root, so "x.png" stays whole. Without an "@" the theme is
  // "com", and without a ":" there is no state.
  expect(SkinsManager.parseSkinId('server.x.png')).toEqual({
    root: 'server',
    value: 'x.png',
    theme: 'com',
    skin: 'x.png',
  });
});
