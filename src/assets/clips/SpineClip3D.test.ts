// @vitest-environment happy-dom
import { Container, Texture } from 'pixi.js';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { EventCaller } from '../../core/events/EventCaller';
import { QVLog } from '../../core/log/QVLog';
import { Resolution } from '../../display/stage/Resolution';
import { ResolutionCall } from '../../display/stage/ResolutionCall';
import { LocalSpineResource } from '../atlas/LocalSpineResource';
import { SpineClip3D } from './SpineClip3D';
import { makeSkeleton, skelet } from './testSkeleton';

/**
 * The clip removes its listener from the stage's context when it is released, so the context must
 * be an event caller of its own.
 */
const stage = Object.assign(new EventCaller(), { context: new EventCaller() });
const step = (milliseconds: number) => stage.callEvent(ResolutionCall.ENTER_FRAME, milliseconds);
const makeClip = () => new SpineClip3D(new LocalSpineResource('arm', skelet, makeSkeleton()));

beforeEach(() => {
  vi.spyOn(Resolution, 'stage', 'get').mockReturnValue(stage as never);
  vi.spyOn(QVLog, 'info').mockImplementation(() => {});
});
afterEach(() => void vi.restoreAllMocks());

test('has the size of its skeleton until it gets another size', () => {
  const clip = makeClip();
  // A loaded resource is configured inside the constructor, so size and armature can be read
  // without waiting.
  expect([clip.valid, clip.getCoreSize(), clip.width]).toEqual([true, { width: 40, height: 10 }, 40]);
  // Width 80 over the skeleton's 40 gives scale 2, and height 10 over 10 gives 1.
  clip.setSize(80, 10);
  expect([clip.scaleX, clip.scaleY]).toEqual([2, 1]);
  // The other direction: the setter writes the height as 10 * 3 = 30.
  clip.scaleY = 3;
  expect(clip.height).toBe(30);
});

test('ends once, together with its last track', () => {
  const clip = makeClip();
  const heard: string[] = [];
  for (const type of ['start', 'stop', 'complete', 'action', 'sound']) {
    clip.addEvent(type, (_type, _target, data) => {
      heard.push([type, data?.trackIndex ?? '', data?.name ?? ''].join(' ').trim());
    });
  }
  // Two tracks run side by side, so the end of track 1 alone must not raise 'complete'.
  clip.play('wave', false, 1);
  clip.play('idle', false, 2);
  // Five frames of 450 ms make 2250 ms, enough for both animations to end.
  for (let i = 0; i < 5; i++) step(450);
  expect(heard).toEqual([
    'start 1',
    'start 2',
    'action 1 clap',
    'sound 1 ring',
    'stop 1',
    'stop 2',
    'complete',
  ]);
  expect(clip.isPlaying()).toBe(false);

  heard.length = 0;
  clip.play('idle', true);
  // The second 'start 0' comes from the pose that reset shows, although the clip no longer counts
  // as playing.
  clip.reset();
  expect([heard, clip.isPlaying()]).toEqual([['start 0', 'start 0'], false]);

  // Added after the recording listeners, so 'complete' is noted before the 'start 0' that this
  // reset causes. The remaining frames must not raise a second 'complete'.
  clip.addEvent('complete', () => clip.reset());
  clip.play('idle');
  heard.length = 0;
  for (let i = 0; i < 5; i++) step(450);
  expect(heard).toEqual(['stop 0', 'complete', 'start 0']);
});

test('refuses objects that do not fit into a slot', () => {
  const error = vi.spyOn(QVLog, 'error').mockImplementation(() => {});
  const clip = makeClip();
  clip.injectElement(Texture.WHITE, { slotName: 'hand', type: 'displayObject' });
  // Without a type the object counts as 'screenObject', so it passes the first check and fails at
  // saveSize.
  clip.injectElement(new Container(), { slotName: 'hand', saveSize: true });
  clip.injectElement(new Container(), { slotName: 'foot' });
  // No name is given, so play looks for 'animation', which this skeleton lacks.
  clip.play();
  expect(error.mock.calls.map(([text]) => text)).toEqual([
    '[skins][spine] Wrong inject type in config.',
    "[skins][spine] Property 'saveSize' can be use only with DisplayObject.",
    '[skins][spine] Slot is not found: foot',
    "[skins][spine] Try to play, missed animation 'animation'!",
  ]);
});

test('raises an event if its resource fails, unless it is already destroyed', async () => {
  const warn = vi.spyOn(QVLog, 'warn').mockImplementation(() => {});
  const broken = () => new SpineClip3D(new LocalSpineResource('none', undefined, undefined));
  const [kept, dropped] = [broken(), broken()];
  const heard = vi.fn();
  for (const clip of [kept, dropped]) clip.addEvent('valid', (_type, target, valid) => heard(target, valid));
  // Both clips still wait for validation here. This one loses its source first, so it must later
  // return without an event or a warning.
  dropped.destructor();
  // Lets the waiting configurate calls continue, as they resume only after the synchronous code.
  await Promise.resolve();
  expect(heard.mock.calls).toEqual([[kept, false]]);
  expect([kept.getCoreSize(), warn.mock.calls.length]).toEqual([{ width: 1, height: 1 }, 1]);
});
