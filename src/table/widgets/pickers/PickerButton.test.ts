// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import { SkinsManager } from '../../../assets/skins/SkinsManager';
import { useControls } from '../../../controls/testControls';
import { BackList } from '../../../display/input/BackList';
import { Resolution } from '../../../display/stage/Resolution';
import type { Background } from '../../../framework/components/Background';
import { Content } from '../../../framework/components/Content';
import { EmojisButton } from './EmojisButton';
import { PickerPanel } from './PickerPanel';
import { ThrowButton } from './ThrowButton';

// A plain white texture replaces the one that would have to be rendered.
vi.mock('../../../text/render/selectionTexture', async () => {
  const { Texture } = await import('pixi.js');
  return { selectionTexture: () => Texture.WHITE };
});

/**
 * One style serves both buttons. Its two sizes explain the expected positions of the backdrop
 * below.
 */
const world = useControls(
  '<control class="EmojisButton|ThrowButton" style="own" useBg="true" bgHeight="150" panelBottomOffset="220" />',
);

// The third value is the top of the backdrop on a table 600 high: 600 - 150 = 450 for emojis, and
// 600 - 220 = 380 for items to throw.
it.each([
  ['emojis', EmojisButton, 450, false],
  ['emojis', EmojisButton, 450, true],
  ['items to throw', ThrowButton, 380, false],
  ['items to throw', ThrowButton, 380, true],
])('the %s open and close with a backdrop', (_name, Picker, y, instantly) => {
  vi.mocked(SkinsManager.getSkin).mockReturnValue(undefined);
  // A new list for each case, so that no button of an earlier case is left in it.
  vi.spyOn(Resolution, 'back', 'get').mockReturnValue(new BackList());
  const table = world.show(new Content());
  table.setSize(800, 600);
  const button = world.show(new Picker(), { theme: 'com', style: 'own' });
  button.setHintContainer(table);
  button.showPopout();
  // The order matters: the backdrop has to lie below the panel.
  const [backdrop, above] = table.children as Background[];
  const look = () => [backdrop!.visible, backdrop!.alpha];
  expect(above).toBeInstanceOf(PickerPanel);
  expect([backdrop!.x, backdrop!.y, backdrop!.width, backdrop!.height]).toEqual([0, y, 800, 150]);
  // Visible from the start but still transparent, as the fade has only begun.
  expect(look()).toEqual([true, 0]);
  // Slightly longer than the fade of 0.3 seconds.
  world.wait(310);
  expect(look()).toEqual([true, 1]);
  button.hidePopout(instantly);
  // Instant closing has to show its result without any time passing.
  if (!instantly) world.wait(310);
  expect(look()).toEqual([false, 0]);
});
