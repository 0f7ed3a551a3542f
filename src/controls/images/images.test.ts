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

/** A picture of 200 by 100 that arrives when it is told to. */
class Download extends InteractiveContainer {
  valid = false;

  getCoreSize = () => new Size(200, 100);

  arrive(valid = true): void {
    this.valid = valid;
    this.callEvent('valid', valid);
  }
}

let downloads: Download[];

beforeEach(() => {
  downloads = [];
  vi.spyOn(QVLog, 'error').mockReturnValue();
  vi.spyOn(SkinsManager, 'createSkin').mockImplementation((_type, name) => {
    downloads.push(Object.assign(new Download(), { name, valid: name === 'cached' }));
    return downloads.at(-1) as unknown as SkinObject;
  });
});

const shown = ({ children }: InteractiveContainer) => children.map(({ name, alpha }) => `${name} ${alpha}`);

test('the old picture stays until the latest request has arrived, then fades', () => {
  const image = scene.put(new ServerImage(), { skin: 'cell', imageUrl: 'a', width: 50, height: 50 });
  image.imageUrl = 'b';
  downloads[0]!.arrive();
  expect(shown(image)).toEqual(['cell 1']);
  downloads[1]!.arrive();
  expect(shown(image)).toEqual(['b 0', 'cell 1']);
  scene.wait(320);
  expect(shown(image)).toEqual(['b 1']);
});

test('a failure falls back to the skin, and the same reference is tried again, at the latest after a while', () => {
  const image = scene.put(new ServerImage(), { skin: 'cell', animated: false, imageUrl: 'cached' });
  const outcomes: boolean[] = [];
  image.addEvent('valid', (_type, _image, valid) => outcomes.push(valid));
  image.imageUrl = 'a';
  downloads[1]!.arrive(false);
  expect(shown(image)).toEqual(['cell 1']);
  image.imageUrl = 'a';
  downloads[2]!.arrive(false);
  scene.wait(30_000);
  downloads[3]!.arrive();
  image.imageUrl = 'a';
  scene.wait(30_000);
  expect([shown(image), outcomes, downloads.length]).toEqual([['a 1'], [false, false, true], 4]);
});

test('one request in half a minute is enough for a picture that is missing, however often it was asked for', () => {
  const image = scene.put(new ServerImage(), { skin: 'cell', imageUrl: 'a' });
  downloads[0]!.arrive(false);
  scene.wait(10_000);
  image.imageUrl = 'b';
  downloads[1]!.arrive(false);
  // The player is at a table meanwhile.
  image.removeFromParent();
  const asked = [29_000, 2000, 29_000, 2000].map(time => {
    scene.wait(time);
    for (const download of downloads.slice(2)) if (!download.valid) download.arrive(false);
    return downloads.length;
  });
  expect(asked).toEqual([2, 3, 3, 4]);
  image.destructor();
  scene.wait(30_000);
  expect(downloads.length).toBe(4);
});

test('an avatar lies inset between its background and its border', () => {
  const avatar = scene.put(new AvatarIcon(), { skin: 'cell', imageUrl: 'cached', width: 50, height: 50 });
  expect(avatar.children.map(({ name, x, width }) => [name, x, width])).toEqual([
    ['cellBackground', 0, 50],
    ['cached', 5, 40],
    ['cellBorder', 0, 50],
  ]);
});

test('an icon grows to its picture within its limits; a background is covered by it', () => {
  const icon = scene.put(new ServerIcon(), { skin: 'a', maxWidth: 50 });
  expect([icon.width, icon.height]).toEqual([0, 0]);
  downloads[0]!.arrive();
  expect([icon.width, icon.height]).toEqual([50, 100]);

  scene.put(new ServerBackground(), { skin: 'cell', URL: 'b', width: 300, height: 40 });
  scene.stage.pass();
  downloads[1]!.arrive();
  expect([downloads[1]!.width, downloads[1]!.height]).toEqual([300, 40]);
});

test('a picture in a text shrinks to its width, and one that failed is asked for again after a while', () => {
  const processor = new ServerImageSymbolProcessor();
  const measure = (styles: object) =>
    processor.getSymbolLocation({ specialSymbolConfig: { styles } } as TextSymbol, undefined, 150);
  expect(measure({ src: 'cached', width: 300 })).toMatchObject({ width: 150, height: 50, xAdvance: 152 });
  expect(measure({ src: 'a' })!.validCaller).toBe(downloads[1]);
  downloads[1]!.arrive(false);
  const missing = measure({ src: 'a' })!;
  expect([missing.width, downloads.length]).toEqual([0, 2]);
  // The text is laid out again by itself.
  const layOut = vi.fn();
  missing.validCaller!.addEvent('valid', layOut);
  scene.wait(29_000);
  expect(layOut).not.toHaveBeenCalled();
  scene.wait(1000);
  expect(layOut).toHaveBeenCalledOnce();
  expect(measure({ src: 'a' })!.validCaller).toBe(downloads[2]);
  downloads[2]!.arrive();
  // The same one, however often the text is laid out.
  expect([1, 2].map(() => measure({ src: 'a' })!.width)).toEqual([150, 150]);
  expect([downloads.length, downloads[2]!.width]).toEqual([3, 200]);
});
