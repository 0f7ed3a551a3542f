// @vitest-environment happy-dom
import { Howler } from 'howler';
import { beforeEach, expect, test, vi } from 'vitest';
import { QVLog } from '../../core/log/QVLog';
import { AppSettings } from '../../core/settings/AppSettings';
import { ResourceManager } from '../packs/ResourceManager';
import { AudioPlayer } from './AudioPlayer';
import { SimpleSoundPlayer } from './SimpleSoundPlayer';

/**
 * Replaces the library's sound class and records what the player does to it. It must be hoisted,
 * because the `vi.mock` factory below is moved above the imports. The methods return the object
 * itself, since the player chains its calls.
 */
const { Sound } = vi.hoisted(() => ({
  Sound: class {
    level = 1;
    silent = false;
    /**
     * Keeps one listener per event type. Nothing fires by itself, so the tests call the listeners
     * to simulate events.
     */
    listeners: Record<string, () => void> = {};
    volume = (value: number) => Object.assign(this, { level: value });
    mute = (value: boolean) => Object.assign(this, { silent: value });
    on = (type: string, listener: () => void) =>
      Object.assign(this, { listeners: { ...this.listeners, [type]: listener } });
    off = () => Object.assign(this, { listeners: {} });
    loop = () => this;
    play = () => this;
    stop = () => this;
    unload = () => this;
    /**
     * The player only keeps and reuses loaded sounds.
     */
    state = () => 'loaded';
  },
}));

// With an empty `Howler`, sounds don't count as blocked and are unloaded after use. Tests that
// need Web Audio set its fields and switch it off again, as the object is shared.
vi.mock('howler', () => ({ Howl: Sound, Howler: {} }));

let player: SimpleSoundPlayer;
const play = (...args: Parameters<SimpleSoundPlayer['play']>) =>
  player.play(...args) as unknown as InstanceType<typeof Sound> | undefined;

beforeEach(() => {
  // `raise` takes its volume of 0.5 from `bet`, `fold` is silenced, and `tick` has no settings.
  const settings: Record<string, string> = { raiseRedirect: 'bet', bet: '0.5', foldMute: 'false' };
  const sound = { src: 'a.mp3', soundCategory: 'sound' };
  vi.spyOn(ResourceManager, 'getSounds').mockReturnValue({ raise: sound, fold: sound, tick: sound });
  vi.spyOn(AppSettings, 'string').mockImplementation(path => settings[path] ?? '');
  vi.spyOn(AppSettings, 'number').mockImplementation(path => Number(settings[path] ?? -1));
  vi.spyOn(AppSettings, 'boolean').mockImplementation(path => settings[path] !== 'false');
  player = new SimpleSoundPlayer();
});

test("a sound's own or shared setting overrides the requested volume", () => {
  player.volume = 0.8;
  const sound = play('raise', 0, 1)!;
  // 0.8 * 0.5 = 0.4. The requested volume of 1 doesn't count.
  expect(sound.level).toBe(0.4);
  player.volume = 0.5;
  // A playing sound follows the player's volume: 0.5 * 0.5 = 0.25.
  expect(sound.level).toBe(0.25);
  expect(play('fold')).toBeUndefined();
});

test('while muted, only endless sounds start, and they become audible later', () => {
  player.muted = true;
  expect(play('tick')).toBeUndefined();
  const sound = play('tick', -1)!;
  expect(sound.silent).toBe(true);
  player.muted = false;
  expect(sound.silent).toBe(false);
});

test('the end is reported once after the last play, and not for a stopped sound', () => {
  const ended = vi.fn();
  const twice = play('tick', 2, -1, false, ended)!;
  // The first of two plays ends, so one is left and nothing is reported yet.
  twice.listeners.end!();
  expect(ended).not.toHaveBeenCalled();
  twice.listeners.end!();
  const stopped = play('tick', 0, -1, false, ended)!;
  player.stop('tick');
  // Both sounds have lost their listeners by now, one by ending and one by being stopped, so the
  // count stays at 1.
  for (const sound of [twice, stopped]) sound.listeners.end?.();
  expect(ended).toHaveBeenCalledOnce();
});

test('a sound counts as ended if its file cannot be loaded', () => {
  const warn = vi.spyOn(QVLog, 'warn').mockReturnValue();
  const ended = vi.fn();
  // The error reports the end at once, although three plays were requested.
  play('tick', 3, -1, false, ended)!.listeners.loaderror!();
  expect([ended.mock.calls.length, warn.mock.calls[0]?.[0]]).toEqual([1, 'Sound playing error id=tick']);
});

test('stopping one sound does not stop others with the same id', () => {
  const [stopped, other] = [play('tick')!, play('tick')!];
  player.stopChannel(stopped as never);
  // Muting shows which sounds the player still holds: it reaches `other`, but no longer the
  // stopped one.
  player.muted = true;
  expect([stopped.silent, stopped.listeners.end, other.silent]).toEqual([false, undefined, true]);
});

test('a stopped sound is reused, and a late end event of its first use has no effect', () => {
  // Sounds are only kept for reuse with Web Audio and a running context.
  Object.assign(Howler, { usingWebAudio: true, ctx: { state: 'running' } });
  const sound = play('tick')!;
  // Saved now, because stopping removes the listeners.
  const lateEnd = sound.listeners.end!;
  player.stop('tick');
  // The first call takes the only spare sound, so the second must create a new one.
  expect([play('tick'), play('tick') === sound]).toEqual([sound, false]);
  lateEnd();
  player.muted = true;
  // The late event belongs to the first use. The second use is still registered, so muting reaches
  // it.
  expect(sound.silent).toBe(true);
  Howler.usingWebAudio = false;
});

test('a sound that was stopped before the browser allowed it to play is not reused', () => {
  Object.assign(Howler, { usingWebAudio: true, ctx: { state: 'suspended' } });
  const sound = play('tick');
  player.stop('tick');
  expect(play('tick')).not.toBe(sound);
  Howler.usingWebAudio = false;
});

test.each([
  ['suspended', 1],
  ['running', 0],
])('a sound that the browser blocks ends after a while: context %s', (state, ends) => {
  // Must come before `play`, which starts the wait for a blocked sound.
  vi.useFakeTimers();
  Object.assign(Howler, { usingWebAudio: true, ctx: { state } });
  const ended = vi.fn();
  const endless = play('tick', -1, -1, false, ended)!;
  const once = play('tick', 0, -1, false, ended)!;
  vi.advanceTimersByTime(5000);
  player.muted = true;
  // While suspended, only the sound with an end is reported and dropped, so muting no longer
  // reaches it. The endless one stays in both cases.
  expect([ended.mock.calls.length, once.silent, endless.silent]).toEqual([ends, !ends, true]);
  Howler.usingWebAudio = false;
  vi.useRealTimers();
});

test('a sample plays even if sound is off', () => {
  Object.assign(AudioPlayer, { enabled: false, mute: true, volume: 0.5 });
  // No volume is requested, so the sample gets the 0.5 set above, while the normal call is
  // refused.
  const sample = AudioPlayer.play('tick', 0, -1, false, true, true) as unknown as InstanceType<typeof Sound>;
  expect([AudioPlayer.play('tick'), sample.level, sample.silent]).toEqual([undefined, 0.5, false]);
});
