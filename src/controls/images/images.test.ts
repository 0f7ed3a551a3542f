// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest';
import { SkinsManager } from '../../assets/skins/SkinsManager';
import { Size } from '../../core/geometry/Size';
import { QVLog } from '../../core/log/QVLog';
import { InteractiveContainer } from '../../display/objects/InteractiveContainer';
import type { SkinObject } from '../../display/skins/SkinObject';
import type { TextSymbol } from '../../text/markup/TextSymbol';
import { useScene } from '../lists/testLists';
import { AvatarIcon } from './AvatarIcon';
import { ServerBackground } from './ServerBackground';
import { ServerIcon } from './ServerIcon';
import { ServerImage } from './ServerImage';
import { ServerImageSymbolProcessor } from './ServerImageSymbolProcessor';

const scene = useScene(
  '<control class="AvatarIcon"><padding top="5" left="5" right="5" bottom="5"/></control>',
);

/** A picture of 200 by 100 that arrives when the test calls `arrive`. */
class Download extends InteractiveContainer {
  /**
   * Pending until `arrive` is called, except for the name 'cached', which the mock below makes
   * valid at once.
   */
  valid = false;

  getCoreSize = () => new Size(200, 100);

  /**
   * Sets `valid` before raising the event, so a listener that reads the field sees the same
   * outcome as its argument. Passing false plays a failed download.
   */
  arrive(valid = true): void {
    this.valid = valid;
    this.callEvent('valid', valid);
  }
}

let downloads: Download[];

beforeEach(() => {
  downloads = [];
  vi.spyOn(QVLog, 'error').mockReturnValue();
  // Records each request in order, so an index into `downloads` is the order of the request and
  // its length counts the requests.
  vi.spyOn(SkinsManager, 'createSkin').mockImplementation((_type, name) => {
    downloads.push(Object.assign(new Download(), { name, valid: name === 'cached' }));
    return downloads.at(-1) as unknown as SkinObject;
  });
});

/**
 * Lists the children from back to front, so 'b 0' before 'cell 1' means that the new picture lies,
 * still transparent, behind the old one.
 */
const shown = ({ children }: InteractiveContainer) => children.map(({ name, alpha }) => `${name} ${alpha}`);

test('the old picture stays until the latest one has arrived, then fades', () => {
  const image = scene.put(new ServerImage(), { skin: 'cell', imageUrl: 'a', width: 50, height: 50 });
  image.imageUrl = 'b';
  // The address is already 'b', so the late arrival of 'a' must change nothing.
  downloads[0]!.arrive();
  expect(shown(image)).toEqual(['cell 1']);
  downloads[1]!.arrive();
  expect(shown(image)).toEqual(['b 0', 'cell 1']);
  scene.wait(320);
  expect(shown(image)).toEqual(['b 1']);
});

test('a failed image shows the skin, and is retried only if the same address is set again', () => {
  const image = scene.put(new ServerImage(), { skin: 'cell', animated: false, imageUrl: 'cached' });
  const outcomes: boolean[] = [];
  image.addEvent('valid', (_type, _image, valid) => outcomes.push(valid));
  image.imageUrl = 'a';
  // Index 0 is 'cached', so 'a' is the second request.
  downloads[1]!.arrive(false);
  scene.wait(60_000);
  expect([shown(image), downloads.length]).toEqual([['cell 1'], 2]);
  // After the failure, setting the same address makes a third request. Setting it again after the
  // success makes none, so the count stays at 3.
  image.imageUrl = 'a';
  downloads[2]!.arrive();
  image.imageUrl = 'a';
  expect([shown(image), outcomes, downloads.length]).toEqual([['a 1'], [false, true], 3]);
});

test('an avatar has a padding between its background and its border', () => {
  const avatar = scene.put(new AvatarIcon(), { skin: 'cell', imageUrl: 'cached', width: 50, height: 50 });
  // The padding of 5 on both sides leaves 50 - 5 - 5 = 40 for the picture.
  expect(avatar.children.map(({ name, x, width }) => [name, x, width])).toEqual([
    ['cellBackground', 0, 50],
    ['cached', 5, 40],
    ['cellBorder', 0, 50],
  ]);
});

test('an icon fits its picture within its limits, and a background is covered by its picture', () => {
  const icon = scene.put(new ServerIcon(), { skin: 'a', maxWidth: 50 });
  expect([icon.width, icon.height]).toEqual([0, 0]);
  downloads[0]!.arrive();
  // Only the width has a limit: 200 is cut to 50, while the height stays 100.
  expect([icon.width, icon.height]).toEqual([50, 100]);

  scene.put(new ServerBackground(), { skin: 'cell', URL: 'b', width: 300, height: 40 });
  scene.stage.pass();
  downloads[1]!.arrive();
  expect([downloads[1]!.width, downloads[1]!.height]).toEqual([300, 40]);
});

test('a picture in a text shrinks to the width of the text, and is requested only once, even if it fails', () => {
  const processor = new ServerImageSymbolProcessor();
  const measure = (styles: object) =>
    processor.getSymbolLocation({ specialSymbolConfig: { styles } } as TextSymbol, undefined, 150)!;
  // The height of 100 comes from the picture, as the tag gives none. The scale is 150 / 300 = 0.5,
  // which gives 150 by 50, and the advance adds 2 at a pixel ratio of 1.
  expect(measure({ src: 'cached', width: 300 })).toMatchObject({ width: 150, height: 50, xAdvance: 152 });
  expect(measure({ src: 'a' }).validCaller).toBe(downloads[1]);
  downloads[1]!.arrive();
  expect([1, 2].map(() => measure({ src: 'a' }).width)).toEqual([150, 150]);
  measure({ src: 'missing' });
  downloads[2]!.arrive(false);
  expect(measure({ src: 'missing' })).toMatchObject({ width: 0, validCaller: undefined });
  // The picture itself keeps its width of 200, because the shrinking to 150 applies only to the
  // measured location.
  expect([downloads.length, downloads[1]!.width]).toEqual([3, 200]);
});
