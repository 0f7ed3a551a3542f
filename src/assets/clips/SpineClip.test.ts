// @vitest-environment happy-dom
import { gsap } from 'gsap';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { EventCaller } from '../../core/events/EventCaller';
import { QVLog } from '../../core/log/QVLog';
import { Resolution } from '../../display/stage/Resolution';
import { ResolutionCall } from '../../display/stage/ResolutionCall';
import { SpineAnimator } from '../../display/stage/SpineAnimator';
import { SpineClip } from './SpineClip';
import { makeSkeleton, skelet } from './testSkeleton';

const stage = new EventCaller();
/**
 * Clips move only when a test raises this event, so the tests decide how much time passes.
 */
const step = (milliseconds: number) => stage.callEvent(ResolutionCall.ENTER_FRAME, milliseconds);

/**
 * Each clip gets its own skeleton data. Array events end with the clip itself, so only their first
 * two items are recorded.
 */
function makeClip(): { clip: SpineClip; heard: unknown[][] } {
  const clip = new SpineClip({ type: 'spine', size: { w: 100, h: 50 }, skelet, data: makeSkeleton() });
  const heard: unknown[][] = [];
  for (const type of ['start', 'complete', 'action', 'sound']) {
    clip.addEvent(type, (_type, _target, event) => {
      heard.push([type, Array.isArray(event) ? event.slice(0, 2) : event]);
    });
  }
  return { clip, heard };
}

/**
 * Tells whether the animator still updates the skeleton, which is not the same as isPlaying: a
 * paused clip is still moved.
 */
const isMoved = (clip: SpineClip) => SpineAnimator.instance.isPlaying(clip.armature!);

beforeEach(() => {
  vi.spyOn(Resolution, 'stage', 'get').mockReturnValue(stage as never);
  vi.spyOn(QVLog, 'info').mockImplementation(() => {});
});
afterEach(() => void vi.restoreAllMocks());

test('a counted animation raises the events of each round, then stops using frames', () => {
  const { clip, heard } = makeClip();
  clip.play('wave', 2);
  expect(heard).toEqual([['start', ['wave', 0]]]);
  // The animation has 30 frames, which take one second. Four steps make 1040 ms, just enough to
  // end one round.
  for (let i = 0; i < 4; i++) step(260);
  const ring = { name: 'ring', audioPath: 'bell.mp3', volume: 0.5, balance: -1 };
  const round = [
    ['action', { action: 'clap', trackIndex: 0 }],
    ['sound', expect.objectContaining(ring)],
    ['complete', 0],
  ];
  // The next round is started before COMPLETE is raised, yet its start is heard afterwards,
  // because the library queues events raised while it is handling another.
  expect(heard).toEqual([['start', ['wave', 0]], ...round, ['start', ['wave', 0]]]);
  expect([clip.isPlaying(), isMoved(clip)]).toEqual([true, true]);
  for (let i = 0; i < 4; i++) step(260);
  // The first five records are the start, the three events of round one and the second start.
  expect(heard.slice(5)).toEqual(round);
  expect([clip.isPlaying(), isMoved(clip), clip.getCurrentFrame()]).toEqual([false, false, 30]);
});

test('an endless animation has no end time, and an instant one ends immediately', () => {
  const { clip, heard } = makeClip();
  clip.play('wave', true);
  step(1100);
  expect([heard.at(-1), clip.data]).toEqual([['start', ['wave', 0]], Number.MAX_VALUE]);
  clip.stop();
  heard.length = 0;
  // The track time jumps to the end, so all events are raised inside play and the arm has its last
  // rotation. The clip has already ended when play checks whether it needs frames.
  clip.play('wave', false, 1, true);
  expect(heard.map(([type]) => type)).toEqual(['start', 'action', 'sound', 'complete']);
  expect([clip.isPlaying(), isMoved(clip), clip.armature!.skeleton.findBone('arm')!.pose.rotation]).toEqual([
    false,
    false,
    90,
  ]);
});

test('frame numbers wrap, and showing a frame raises no end event', () => {
  const { clip, heard } = makeClip();
  // Frames 0 to 30 make 31 positions, so -1 becomes 30 and 31 becomes 0. Frame 30 raises no end
  // event, because the track's time scale is 0 by then.
  const frames = [-1, 31, 12, 30].map(frame => {
    clip.gotoAndStop(frame, 0, 'wave');
    return clip.getCurrentFrame();
  });
  expect(frames).toEqual([30, 0, 12, 30]);
  expect([clip.isPlaying(), heard.some(([type]) => type === 'complete')]).toEqual([false, false]);
  // Frame 45 lies beyond the end. An endless animation continues at 45 - 30 = 15, while a single
  // round stays at frame 30.
  const played = [0, 1].map(count => {
    clip.gotoAndPlay(45, 0, 'wave', count);
    return clip.getCurrentFrame();
  });
  expect(played).toEqual([15, 30]);
  const short = [0, 1].map(count => {
    clip.gotoAndPlay(1, 0, 'blink', count);
    return clip.getTrack(0)!.trackTime;
  });
  // A frame takes about 0.033 s, yet the single round is held at 0.02 s and the endless one is
  // back at 0. Three digits of precision allow for the 0.0001 s that gotoAndPlay adds.
  expect(short).toEqual([expect.closeTo(0, 3), expect.closeTo(0.02, 3)]);
});

test('tracks stop, pause and reset separately', () => {
  const warn = vi.spyOn(QVLog, 'warn').mockImplementation(() => {});
  const error = vi.spyOn(QVLog, 'error').mockImplementation(() => {});
  const { clip, heard } = makeClip();
  clip.stop();
  clip.play('idle', true);
  clip.play('wave', true, 1);
  clip.stop(1);
  expect([clip.getCurrentFrame(1), clip.isPlaying(), isMoved(clip)]).toEqual([-1, true, true]);
  clip.pause();
  expect([clip.isPlaying(), isMoved(clip)]).toEqual([false, true]);
  // Without a name, the track's last animation starts again, which also ends the pause.
  clip.play();
  expect([clip.currentAnimation, clip.isPlaying()]).toEqual(['idle', true]);
  heard.length = 0;
  // Stopping takes the listener off before the pose is shown, so no event is heard.
  clip.reset('wave');
  clip.reset('nothing');
  expect([heard, clip.isPlaying(), isMoved(clip)]).toEqual([[], false, false]);
  clip.play('nothing');
  clip.play();
  clip.gotoAndPlay(3, 2);
  expect(error.mock.calls.map(([text]) => text)).toEqual([
    "[skins][spine] Try to play, missed animation 'nothing'!",
    "[skins][spine] Try to play, missed animation ''!",
  ]);
  expect(warn.mock.calls.at(-1)![0]).toBe(`[skins][spine] No such trackId (gotoAndPlay): 2 . ${clip.name}`);
});

test('scaled animations play at the same time and end with the clip', () => {
  // Keeps real time from moving the tweens. From here on only the updateRoot calls do, until the
  // ticker gets its callback back at the end.
  gsap.ticker.remove(gsap.updateRoot);
  const { clip, heard } = makeClip();
  clip.play('idle', true);
  // playScaled does nothing on a track without a record, so both tracks first get a stopped
  // animation.
  for (const track of [1, 2]) clip.gotoAndStop(0, track, 'wave');
  const done = vi.fn();
  const start = gsap.globalTimeline.time();
  clip.playScaled(2, 15, 3, done, 'second');
  clip.playScaled(1, 15, 1, done, 'first');
  // After two seconds the tween of one second is over and the one of three seconds is still
  // running. The frame of track 1 is -1 because its record was cleared, while the library's entry
  // stays at 15 / 30 = 0.5 s.
  gsap.updateRoot(start + 2);
  expect([done.mock.calls, heard.at(-1), clip.getCurrentFrame(1)]).toEqual([
    [['first']],
    ['complete', ['complete', 1]],
    -1,
  ]);
  expect(clip.getTrack(1)!.trackTime).toBe(0.5);
  const entry = clip.getTrack(2)!;
  const { trackTime } = entry;
  // With the default easing, two thirds of the way to 0.5 s gives about 0.375 s.
  expect(trackTime).toBeGreaterThan(0.2);
  clip.destructor();
  gsap.updateRoot(start + 4);
  // The destructor kills the running tween, so neither its callback nor its track time moves on.
  expect([done.mock.calls.length, entry.trackTime]).toEqual([1, trackTime]);
  gsap.ticker.add(gsap.updateRoot);
});

test('a listener can set a frame when the clip ends', () => {
  const { clip, heard } = makeClip();
  // By then the endless animation has already begun its next round, and this call replaces it. The
  // queued start of that round no longer matches the track's entry and is ignored, so one start is
  // heard. The frame shown is the last one, but it raises no second end event.
  clip.addEvent('complete', () => clip.gotoAndStop(-1, 0, 'wave'));
  clip.play('wave', true);
  heard.length = 0;
  step(1100);
  step(1100);
  expect(heard.filter(([type]) => type === 'complete' || type === 'start')).toEqual([
    ['complete', 0],
    ['start', ['wave', 0]],
  ]);
  expect([clip.isPlaying(), clip.getCurrentFrame()]).toEqual([false, 30]);
});

test('an error in a listener does not stop other events', () => {
  const error = vi.spyOn(QVLog, 'error').mockImplementation(() => {});
  const { clip, heard } = makeClip();
  clip.addEvent('action', () => {
    throw new Error('Oops');
  });
  clip.play('wave');
  step(1100);
  expect([heard.at(-1), error.mock.calls.length]).toEqual([['complete', 0], 1]);
});

test('a listener can destroy the clip when it ends', () => {
  const { clip } = makeClip();
  // Kept in a variable because the clip gives up its armature when it is destroyed.
  const armature = clip.armature!;
  clip.addEvent('complete', () => clip.destructor());
  clip.play('wave', true);
  step(1100);
  // One more frame must not reach the destroyed skeleton, and a second destructor call must do
  // nothing.
  step(16);
  expect([clip.destroyed, armature.destroyed, clip.armature]).toEqual([true, true, undefined]);
  clip.destructor();
});
