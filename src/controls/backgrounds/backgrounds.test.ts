// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest';
import { SkinsManager } from '../../assets/skins/SkinsManager';
import { InteractiveContainer } from '../../display/objects/InteractiveContainer';
import type { SkinObject } from '../../display/skins/SkinObject';
import { Resolution } from '../../display/stage/Resolution';
import { Lang } from '../../format/locale/Lang';
import type { Background } from '../../framework/components/Background';
import { useControls } from '../testControls';
import { BitmapClip } from './BitmapClip';
import { LocalizedBackground } from './LocalizedBackground';
import { OrientationBackground } from './OrientationBackground';

const kit = useControls();

test.each([
  [['adES', 'adEN'], 'adES'],
  [['adEN'], 'adEN'],
  [[], 'ad'],
])('of the variants %o, Spanish shows %s', (variants: string[], skin) => {
  vi.mocked(SkinsManager.hasSource).mockImplementation((_, name) => variants.includes(name));
  const picture = kit.show(new LocalizedBackground(), { skin: 'ad', isAutoSize: true });
  // The locale changes after the picture is shown, so in the first row "adES" proves that the name
  // is chosen again from the stored "ad".
  vi.spyOn(Lang, 'locale', 'get').mockReturnValue('es');
  picture.invalidateComplexLabel();
  expect([picture.skin, picture.width]).toEqual([skin, 30]);
});

test('only the background of the current orientation exists', () => {
  const portrait = vi.spyOn(Resolution, 'isPortrait').mockReturnValue(true);
  const back = kit.show(new OrientationBackground(), { skin: 'sky', width: 10, height: 20 });
  // The first layout attached the portrait background. The new size causes another layout, which
  // has to swap the two.
  portrait.mockReturnValue(false);
  back.setSize(20, 10);
  // A single entry shows that the portrait background was detached, and the width 20 that the new
  // one got the current size.
  expect((back.children as Background[]).map(({ skin, width }) => [skin, width])).toEqual([
    ['skyLandscape', 20],
  ]);
});

test('a clip keeps playing after a change of skin, and rejects a still picture', () => {
  expect(() => kit.show(new BitmapClip(), { skin: 'still' })).toThrow('IClip');
  const play = vi.fn();
  // Each call makes a new container, so the two skins are different objects. They share one play
  // mock, so its calls add up over both.
  const makeClip = () => Object.assign(new InteractiveContainer(), { IClip: true, play, stop: vi.fn() });
  vi.mocked(SkinsManager.getSkin).mockImplementation(() => makeClip() as unknown as SkinObject);
  const clip = Object.assign(new BitmapClip(), { skin: 'one', timeScale: 2 });
  clip.play();
  kit.show(clip).skin = 'two';
  kit.stage.pass();
  // One child means that the first clip was removed. The time scale was set before any clip
  // existed, yet the second clip has it too.
  expect([clip.children.length, play.mock.calls.length, Reflect.get(clip.children[0]!, 'timeScale')]).toEqual(
    [1, 2, 2],
  );
});
