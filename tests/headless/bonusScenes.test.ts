// @vitest-environment happy-dom
// Tests the bonus scenes and the bonus button with their real skeletons, but without pictures. The test
// controls the clock.
import { Rectangle, Texture, TextureSource } from 'pixi.js';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { bonus } from '../../art/client_mobile/bonus.mjs';
import { bonusScenes } from '../../art/client_mobile/bonusScenes.mjs';
import { SpineClip } from '../../src/assets/clips/SpineClip';
import { SkinsManager } from '../../src/assets/skins/SkinsManager';
import { AudioPlayer } from '../../src/assets/sound/AudioPlayer';
import { BonusButton } from '../../src/controls/bonus/BonusButton';
import { TButton } from '../../src/controls/buttons/TButton';
import { tap, useControls } from '../../src/controls/testControls';
import { QVLog } from '../../src/core/log/QVLog';
import { readSkeleton } from '../../src/display/skins/spine';
import { Resolution } from '../../src/display/stage/Resolution';
import { SpineAnimator } from '../../src/display/stage/SpineAnimator';
import { openSession } from '../../src/format/testSession';
import { AnimationLayer } from '../../src/lobby/bonuses/AnimationLayer';

const scene = useControls();
const SKINS: Record<string, any> = { ...bonus, ...bonusScenes };

function clipOf({ w, h, frames, skelet }: any): SpineClip {
  const source = new TextureSource({ width: 8, height: 8 });
  const frame = { f: { w: 8, h: 8 }, texture: new Texture({ source, frame: new Rectangle(0, 0, 8, 8) }) };
  const data = readSkeleton(Object.fromEntries(Object.keys(frames).map(name => [name, frame])), skelet);
  return new SpineClip({ type: 'spine', size: { w, h }, skelet, data });
}

beforeEach(() => {
  openSession();
  // Must be taken before the mock gets its new implementation, because it supplies the skins that
  // have no skeleton in SKINS. Taken afterwards, it would be the new function, which would then
  // call itself without end. `getSkin` must already be a mock here.
  const plain = vi.mocked(SkinsManager.getSkin).getMockImplementation()!;
  vi.mocked(SkinsManager.getSkin).mockImplementation((theme, name, ...rest) =>
    SKINS[name]?.skelet ? clipOf(SKINS[name]) : plain(theme, name, ...rest),
  );
  vi.spyOn(Resolution, 'isPortrait').mockReturnValue(true);
  vi.spyOn(AudioPlayer, 'play').mockReturnValue(undefined as never);
  vi.spyOn(QVLog, 'info').mockReturnValue();
});
afterEach(() => SpineAnimator.instance.stop());

/**
 * Moves the stage's frames and the scene's clock together in steps of 100 ms, so `pass(2.5)` makes
 * 25 steps. A time between two steps is rounded up: 0.25 would take 300 ms.
 */
function pass(seconds: number): void {
  for (let step = 0; step < seconds * 10; step++) {
    scene.stage.callEvent('enterFrame', 100);
    scene.wait(100);
  }
}

function showLayer() {
  const layer = scene.show(new AnimationLayer(), { theme: 'com', width: 722, height: 1146 });
  const heard: string[] = [];
  // Shortens an action to what follows the last `Animation` in its name and appends the id if
  // there is one, as in `MarkAsSeen b,a`.
  layer.addEvent('action', (_type, _layer, { action, id = '' }) =>
    heard.push(action.replace(/^.*Animation/, '') + (id && ` ${id}`)),
  );
  return { layer, heard };
}

const CASH = [{ amount: 5, wallet: 'USD', type: 'CASH' }];
/**
 * Makes one bonus for each character of `ids`, so 'ab' gives the bonuses a and b with the same
 * prizes.
 */
const unseen = (ids: string, prizes: object = { money: CASH }) => ({
  unseenPromoUsages: { bonuses: [...ids].map(id => ({ id, name: 'PReward', ...prizes })) },
});

test.each([{ money: CASH }, { flatAmount: CASH }])(
  'bonuses of %j end automatically, one after another',
  prizes => {
    const { layer, heard } = showLayer();
    layer.bonusesAnimation.playAnimation(unseen('a', prizes));
    pass(1);
    // The second list arrives before the first has completed, and contains `a` again. It must only
    // add `b`: `a` is reported once, and there is one Start and one Complete.
    layer.bonusesAnimation.playAnimation(unseen('ab', prizes));
    pass(24);
    expect(heard).toEqual(['Start', 'MarkAsSeen a', 'MarkAsSeen b', 'Complete']);
    expect(layer.children).toEqual([]);
  },
);

test.each([
  [true, ['MarkAsSeen b,a', 'Complete']],
  [false, ['Complete']],
])(
  'skipped by the player: %s; reports the remaining bonuses as %j, and can play again',
  (skips, reported) => {
    const { layer, heard } = showLayer();
    const reveal = layer.bonusesAnimation;
    reveal.playAnimation(unseen('ab'));
    // Four seconds are enough for `a` to be reported as seen. The skip button then reports both
    // ids in one action, while `clear` reports none, and either way the animation completes.
    pass(4);
    if (skips) tap(reveal.children.find(child => child instanceof TButton)!);
    else layer.clear();
    pass(0.5);
    expect(heard.splice(0)).toEqual(['Start', 'MarkAsSeen a', ...reported]);
    reveal.playAnimation(unseen('a'));
    pass(13);
    expect(heard).toEqual(['Start', 'MarkAsSeen a', 'Complete']);
  },
);

test.each([
  ['CANCELED', true],
  ['ACTIVE', false],
])('a picked bonus that is %s closes without being collected: %s', (status, atOnce) => {
  const { layer, heard } = showLayer();
  const pick = layer.randomBonusesAnimation;
  const touch = (stageY: number) => pick.callEvent('mouseClick', { stageX: 361, stageY });
  pick.playAnimation({ id: 'r', bonusSetting: [{ money: CASH }] });
  pass(1);
  // This touch comes too early and has no effect. Of the two touches 7 s later, only one makes a
  // choice.
  touch(612);
  expect(heard).toEqual(['Start']);
  pass(7);
  touch(612);
  touch(612);
  expect(heard).toEqual(['Start', 'Choose r']);
  // The second call delivers the bonus for the choice. Half a second after the next touch, a
  // CANCELED bonus has completed, but an ACTIVE one needs some of the following 3 s. Neither may
  // complete twice.
  pick.playAnimation({ unsealedRandomBonus: { bonus: { status, money: CASH } } });
  pass(6);
  touch(980);
  pass(0.5);
  expect(heard.includes('Complete')).toBe(atOnce);
  pass(3);
  expect(heard.filter(action => action === 'Complete')).toHaveLength(1);
});

test('the button includes the message about a new bonus while it is visible', () => {
  const button = scene.show(new BonusButton(), { theme: 'com', skin: 'buttonBonus', width: 80, height: 80 });
  // The button is 80 wide, so the points lie to its left, inside it and to its right. The message
  // extends the area to the left only: -250 is hit after 1 s, but not after 3.5 s.
  const hits = () => [-250, 40, 200].map(x => button.hitArea!.contains(x, 40));
  button.playAnimation({ globalState: 'common', type: 'CONTEST_FINAL' });
  scene.stage.pass();
  pass(1);
  expect(hits()).toEqual([true, true, false]);
  pass(2.5);
  expect(hits()).toEqual([false, true, false]);
});
