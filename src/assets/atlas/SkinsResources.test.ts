// @vitest-environment happy-dom
import { Texture } from 'pixi.js';
import { expect, test, vi } from 'vitest';
import { AtlasName } from '../../display/skins/AtlasName';
import type { SkinId } from '../../display/skins/SkinId';
import { Resolution } from '../../display/stage/Resolution';
import { ImageResource } from '../packs/ImageResource';
import { AsyncImageResource } from './AsyncImageResource';
import { SkinsResources } from './SkinsResources';
import { TextureRegistry } from './TextureRegistry';

/**
 * Plain object instead of a real element. The width also serves as a mark that tells which file
 * was chosen.
 */
const image = (name: string, width: number) => ({ name, width, height: 10 }) as HTMLImageElement;

test.each([
  ['a file that its data name for the state', 'over', 2],
  ['the end of a file name', 'down', 3],
  ['nothing', 'other', undefined],
])('a vector bundle shows %s', (_name, state, width) => {
  const bundle = new ImageResource('vectorBundle');
  bundle.sources = [image('key_up.svg', 1), image('key_hot.svg', 2), image('key_down.svg', 3)];
  // The data names the file with a folder, while the source has only the file name, so the two
  // must match without the folder. "over" then gives width 2, although no file name ends with it.
  bundle.svgData = { statesMap: { 'keys/key_hot.svg': ['over'] } };
  const resource = SkinsResources.receiveVectorResource({ value: 'v', state } as SkinId, bundle, 'svg');
  expect(resource?.getCoreSize().width).toBe(width);
});

test('an image that is destroyed during its creation leaves no listener on the stage', async () => {
  const stage = { addEvent: vi.fn(), removeEvent: vi.fn() };
  vi.spyOn(Resolution, 'stage', 'get').mockReturnValue(stage as never);
  new AsyncImageResource('a', image('a', 1), { isMultiScaleImage: true }).destructor();
  // The destructor runs in the same turn as the constructor. These two turns let the pending
  // creation continue, so a listener added late would be noticed.
  await Promise.resolve();
  await Promise.resolve();
  expect(stage.addEvent).not.toHaveBeenCalled();
});

// The picture is 20 by 10, the box 1000 by 20 and the pixel ratio 2. "fit" is limited by the
// height: 20 / 10 = 2, so 20 * 2 * 2 = 80. "stretch" takes the full width: 1000 * 2 = 2000.
test.each([
  ['fit', 80],
  ['stretch', 2000],
])('a vector image in a long box is drawn as large as it is shown: %s', async (scaleType, width) => {
  const stage = { devicePixelRatio: 2, addEvent: vi.fn(), removeEvent: vi.fn() };
  vi.spyOn(Resolution, 'stage', 'get').mockReturnValue(stage as never);
  // Replaces the registry call, so no atlas has to be started on the incomplete stage.
  vi.spyOn(TextureRegistry, 'receiveTextureDynamic').mockReturnValue(Texture.EMPTY);
  const picture = image('title', 20);
  const resource = new AsyncImageResource('title', picture, { scaleType, dynamicAtlasId: AtlasName.SVG });
  await resource.validate();
  resource.renderSize(1000, 20);
  expect(picture.width).toBe(width);
});
