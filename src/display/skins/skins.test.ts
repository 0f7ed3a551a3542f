// @vitest-environment happy-dom
import { gsap } from 'gsap';
import { Container, Texture, TextureSource, type Sprite } from 'pixi.js';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import description from '../../../tests/fixtures/atlas/skins.json';
import { AppInfo } from '../../core/environment/AppInfo';
import { EventCaller } from '../../core/events/EventCaller';
import { Size } from '../../core/geometry/Size';
import { Resolution } from '../stage/Resolution';
import type { AtlasFrame } from './atlasFrames';
import { BitmapImage } from './BitmapImage';
import { BitmapImage2D, type QualityFrames } from './BitmapImage2D';
import { ClientAtlasSkinData } from './ClientAtlasSkinData';
import { ScalableImage } from './ScalableImage';
import type { SkinEntry, SkinSource } from './skinEntries';
import { SupportedBlendModes } from './SupportedBlendModes';

const pages = [0, 1].map(() => new TextureSource({ width: 512, height: 512 }));
/**
 * No events arrive through this stage, because both event methods only record their calls. A test
 * has to change the pixel ratio and call the listener itself.
 */
const stage = Object.assign(new Container(), {
  devicePixelRatio: 1,
  addEvent: vi.fn(),
  removeEvent: vi.fn(),
});

/**
 * The description is cloned for each call, because created textures are stored in the frames and
 * must not reach the next test.
 */
const cut = (name: keyof typeof description.skinsInfo, retina = false) =>
  new ClientAtlasSkinData(pages, structuredClone(description.skinsInfo[name]) as unknown as SkinEntry, retina)
    .info as SkinSource;

beforeEach(() => {
  vi.spyOn(Resolution, 'stage', 'get').mockReturnValue(stage as unknown as typeof Resolution.stage);
});
afterEach(() => {
  // Restoring mocks does not undo plain assignments, so the platform flags are set back
  // separately.
  Object.assign(AppInfo, { mobile: true, desktop: false });
  vi.restoreAllMocks();
});

test('textures are created for all types of sources, from the right page', () => {
  const turned = cut('photo').frame!;
  // The region on the page is 50 wide, but the texture reports the upright width of 100.
  expect([turned.texture!.source, turned.texture!.frame.width, turned.texture!.width]).toEqual([
    pages[1],
    50,
    100,
  ]);
  expect(cut('panel').frame!.textures!.map(row => row.length)).toEqual([3, 3, 3]);
  // Keys that look like whole numbers come first in JavaScript objects, so this order is not
  // ascending by scale.
  expect(Object.keys(cut('badge').frames!)).toEqual(['1', '2', '1.5']);
  expect((cut('coin').frames as AtlasFrame[]).map(frame => frame.texture!.width)).toEqual([40, 40, 40, 40]);
  expect((cut('button') as SkinEntry).skins!.flat().every(skin => skin.frame!.texture)).toBe(true);
  expect((cut('cells') as SkinEntry).skins!.flat().every(skin => skin.frame!.texture)).toBe(true);
  expect(cut('flag').data!.findAnimation('wave')).toBeTruthy();
  const sharp = cut('plain-x2', true).frame!;
  // The size is in layout units, so 120 texture pixels count as 60.
  expect([sharp.size, sharp.texture!.width]).toEqual([{ width: 60, height: 40 }, 120]);
  expect(() => new ClientAtlasSkinData(pages, { type: 'simple' })).toThrow();
});

test('on desktop, the frame depends on the pixel ratio, even if that changed while the image was not on the stage', () => {
  Object.assign(AppInfo, { mobile: false, desktop: true });
  const { frame, frames } = cut('badge');
  const quality = frames as QualityFrames;
  const image = new BitmapImage2D(frame, quality);
  const shown = () => (image.children[0] as Sprite).texture;
  // Without a size, the image stays hidden.
  expect(image.visible).toBe(false);
  image.setSize(30, 30);
  expect([image.visible, shown()]).toEqual([true, frame!.texture]);
  stage.devicePixelRatio = 2;
  image.eventListenerDpiChanged();
  // The image is not on the stage, so the listener alone leaves the old texture in place.
  expect(shown()).toBe(frame!.texture);
  // Setting the same size again must still pick up the new ratio.
  image.setSize(30, 30);
  expect(shown()).toBe(quality[2]!.texture);
  // The natural size stays in layout units, even though the frame for scale 2 is now shown.
  expect(image.getCoreSize(1)).toEqual({ width: 30, height: 30 });
  image.width = 0;
  expect(image.visible).toBe(false);
  // The stage is shared by the tests, so the ratio must be put back.
  stage.devicePixelRatio = 1;
});

test('a pointer needs a matching grid', () => {
  const { frame } = cut('panel');
  // The panel is cut into 3 x 3 slices, which leaves no separate slice for a pointer.
  expect(() => new BitmapImage2D({ ...frame!, fillType: 'pointed' })).toThrow('3x5 or 5x3');
});

/**
 * A source whose loading is controlled by the test. It records the sizes it is asked to draw.
 */
class Source extends EventCaller {
  id = 'id';
  valid = false;
  dynamic = true;
  texture: Texture | undefined;
  readonly sizes: number[][] = [];
  answer!: (valid: boolean) => void;
  /**
   * `answer` exists only after `validate` was called, and the promise stays pending until the test
   * calls it.
   */
  validate = () => new Promise<boolean>(resolve => (this.answer = resolve));
  getCoreSize = () => new Size(100, 50);
  renderSize = (width: number, height: number) => void this.sizes.push([width, height]);
}

/**
 * Creates an image whose source answers later. `prepare` runs after the image was created but
 * before the answer, so it can act while loading is still pending.
 */
async function late(valid: boolean, prepare: (image: BitmapImage, source: Source) => void = () => {}) {
  const source = new Source();
  const image = new BitmapImage(source);
  const heard: unknown[] = [];
  image.addEvent('valid', (_type, _target, data) => heard.push(data));
  prepare(image, source);
  source.valid = valid;
  source.answer(valid);
  // Two turns of the microtask queue let the handlers of the answer run before anything is
  // checked.
  await Promise.resolve();
  await Promise.resolve();
  return { image, source, heard };
}

test('an image that loads later fades in, and a failed one is a small empty area', async () => {
  const shown = await late(true, (_image, source) => (source.texture = new Texture({ source: pages[0]! })));
  // The width of 512 is that of the texture. The source itself would report 100.
  expect([shown.heard, shown.image.valid, shown.image.getCoreSize().width]).toEqual([[true], true, 512]);
  expect(shown.image.alpha).toBe(0);
  // The owner may stop its own tweens of the image at any time.
  gsap.killTweensOf(shown.image);
  // Polling waits for the fade, which has to finish although the tweens of the image were killed.
  await expect.poll(() => shown.image.alpha).toBe(1);
  const failed = await late(false);
  expect([failed.heard, failed.image.valid, failed.image.getCoreSize()]).toEqual([
    [false],
    false,
    { width: 10, height: 10 },
  ]);
});

test('an image that draws itself for its size is valid only after drawing', async () => {
  const { image, source, heard } = await late(true, (image, source) => {
    source.texture = Texture.EMPTY;
    image.setSize(30, 20);
  });
  // The source is valid but its texture is still empty, so no event is raised and the natural size
  // comes from the source.
  expect([source.sizes, heard, image.getCoreSize()]).toEqual([[[30, 20]], [], { width: 100, height: 50 }]);
  source.texture = new Texture({ source: pages[0]! });
  source.callEvent('update');
  source.callEvent('update');
  // Two updates raise a single event, since the image was already valid at the second one.
  expect(heard).toEqual([true]);
  image.destructor();
  expect([source.destroyed, image.texture]).toEqual([true, Texture.EMPTY]);
});

test('an image that is destroyed before it loads raises no events and destroys its own source', async () => {
  const { heard, image, source } = await late(true, (image, source) => {
    // The source is not owned while the image is destroyed and becomes owned before the answer.
    // Whether to destroy it must therefore be decided when loading ends.
    source.dynamic = false;
    image.destructor();
    source.dynamic = true;
  });
  expect([heard, image.valid, source.destroyed]).toEqual([[], false, true]);
});

test('a destroyed icon leaves no listeners on the textures of its source', () => {
  // Sprites listen for updates only on dynamic textures. Without this flag the count would not
  // show a leftover listener.
  const texture = new Texture({ source: pages[0]!, dynamic: true });
  const source = Object.assign(new Source(), { valid: true, textures: [texture], defaultIndex: 0 });
  const icon = new ScalableImage(source);
  expect(texture.listenerCount('update')).toBe(1);
  icon.destructor();
  expect(texture.listenerCount('update')).toBe(0);
});

test.each([
  ['ADD', 'add'],
  ['', 'normal'],
  [3, 'screen'],
  ['3', 'screen'],
  ['add', 'normal'],
  [7, 'normal'],
  [-1, 'normal'],
])('blend mode %s is %s', (value, mode) => {
  // Names are case-sensitive, and an index may be a number or a numeric string. Unknown names and
  // indexes out of range give "normal".
  expect(SupportedBlendModes.getBlendMode(value)).toBe(mode);
});
