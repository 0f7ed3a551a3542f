// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { EventCaller } from '../../core/events/EventCaller';
import { QVLog } from '../../core/log/QVLog';
import { RootContainer } from '../../display/objects/RootContainer';
import { Resolution } from '../../display/stage/Resolution';
import { SpineClip } from './SpineClip';
import { makeSkeleton, skelet } from './testSkeleton';

beforeEach(() => void vi.spyOn(Resolution, 'stage', 'get').mockReturnValue(new EventCaller() as never));
afterEach(() => void vi.restoreAllMocks());

/**
 * All clips of these tests share this skeleton data. The colour test depends on that, and its
 * change stays in the data for whatever runs after it.
 */
const data = makeSkeleton();
const makeClip = () => new SpineClip({ type: 'spine', size: { w: 100, h: 50 }, skelet, data });

test('an element replaces the picture, even after a new pose, until it is replaced itself', () => {
  const clip = makeClip();
  const [first, second] = [new RootContainer(), new RootContainer()];
  clip.injectElement('hand', first, { x: 1, y: 4 });
  expect([first.width, first.height, clip.getSlotData('hand')!.currentSprite]).toEqual([20, 10, first]);
  const corner = first.toGlobal({ x: 0, y: 0 });
  expect([Math.round(corner.x), Math.round(corner.y)]).toEqual([-14, -3]);
  clip.injectElement('hand', second);
  clip.reset();
  const slot = clip.getSlotData('hand')!;
  expect([slot.currentSprite, slot.pose.attachment!.name]).toEqual([second, 'zqv_hand']);
  // Hiding the picture is a matter of one clip: a new clip with the same data still has its own
  // "hand".
  expect(makeClip().getSlotData('hand')!.pose.attachment!.name).toBe('hand');
  clip.changeSkin('hand', 'hand');
  clip.armature!.update(0);
  expect([slot.currentSprite, slot.pose.attachment!.name]).toEqual([undefined, 'hand']);
  clip.destructor();
  // The first element was replaced but still sits in its holder, so the clip kept its record and
  // destroys it too.
  expect([first.destroyed, second.destroyed]).toEqual([true, true]);
});

test('a removed element does not belong to the clip any more', () => {
  const clip = makeClip();
  const elements = [new RootContainer(), new RootContainer(), new RootContainer()];
  for (const element of elements) {
    clip.injectElement('hand', element);
    if (element !== elements[2]) element.removeFromParent();
  }
  // Each injection first forgets elements that have left their holders, so only the third record
  // remains.
  expect(clip._injections).toHaveLength(1);
  elements[2]!.removeFromParent();
  clip.destructor();
  expect(elements.map(({ destroyed }) => destroyed)).toEqual([false, false, false]);
});

test('only the first box under a point is hit, at the scale of the clip', () => {
  const clip = makeClip();
  // The clip is 100 by 50, so this makes it twice as wide. The point (50, -20) is looked up at
  // (25, -20) in the skeleton, and (70, -20) at (35, -20).
  clip.setSize(200, 50);
  clip.addHitAreaName('far');
  expect([clip.contains(50, -20), clip.contains(70, -20), clip.contains(10, -5)]).toEqual([
    true,
    false,
    false,
  ]);
  expect(clip.checkHit(10, -5, 'near')).toBe(true);
  // This name was never added, so nothing is removed and "far" can still be hit.
  clip.removeHitAreaName('near');
  expect(clip.contains(50, -20)).toBe(true);
  clip.removeHitAreaName();
  expect(clip.contains(50, -20)).toBe(false);
});

test('changing a colour of an animation affects all clips of the skin', () => {
  const warn = vi.spyOn(QVLog, 'warn').mockImplementation(() => {});
  const [clip, other] = [makeClip(), makeClip()];
  // Five digits are too few, so nothing changes. The second colour has six digits and has already
  // got its FF for alpha in the message.
  clip.changeColorInAnimation('wave', '0x29DCA', '0xFFFFFF');
  expect(warn.mock.calls[0]![0]).toBe(
    '[skins][spine] Wrong format of color! RRGGBBAA needed. 29DCA FFFFFFFF',
  );
  clip.changeColorInAnimation('wave', '0x29DCA0', '0xFF000040');
  const colorAt = (frame: number) => {
    other.gotoAndStop(frame, 0, 'wave');
    const { r, g, b, a } = other.getSlotData('hand')!.pose.color;
    return [r, g, b, a].map(value => Math.round(value * 255));
  };
  // The old colour is read as 29DCA0FF. Frame 30 has the same red, green and blue but alpha 128
  // instead of 255, so it does not match and stays.
  expect([colorAt(0), colorAt(30)]).toEqual([
    [255, 0, 0, 64],
    [41, 220, 160, 128],
  ]);
  expect([other.getEvent('clap')!.time, other.getEvent('nothing')]).toEqual([expect.closeTo(0.2), undefined]);
});
