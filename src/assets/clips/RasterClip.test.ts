// @vitest-environment happy-dom
import { Container, Texture, TextureSource, Ticker } from 'pixi.js';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Resolution } from '../../display/stage/Resolution';
import { AnimatedResource, type AnimationFrame } from '../images/AnimatedResource';
import { LocalClipResource } from './LocalClipResource';
import { RasterClip } from './RasterClip';

const texture = () => new Texture({ source: new TextureSource({ width: 8, height: 4 }) });

/** Three frames with different times. */
class Blink extends AnimatedResource<AnimationFrame[]> {
  override extractFrame(frame: number) {
    return this._source![frame];
  }
  protected override async initFrames() {
    this._totalFrames = this._source!.length;
    return super.initFrames();
  }
}

let drawn: string[] = [];
/**
 * Records each picture as "milliseconds:index", so "200:1" is the second picture after 200 ms. The
 * getter always returns the empty texture, so the clip assigns every frame again and an endless
 * clip never rests. It must be in place before the clip gets a parent, which lets drawing begin.
 */
const start = (clip: RasterClip, ...frames: Texture[]) => {
  const begin = Date.now();
  Object.defineProperty(clip, 'texture', {
    get: () => Texture.EMPTY,
    set: (value: Texture) => {
      if (frames.includes(value)) drawn.push(`${Date.now() - begin}:${frames.indexOf(value)}`);
    },
  });
  new Container().addChild(clip);
};

beforeEach(() => {
  drawn = [];
  // The fake clock also drives Date.now, so the recorded times are exact.
  vi.useFakeTimers();
});
afterEach(() => void vi.useRealTimers());

test('shows each frame for its time multiplied by the scale, or for one screen frame if it has no time', async () => {
  const frames = [texture(), texture(), texture()];
  const resource = new Blink('blink');
  const clip = new RasterClip(resource, 2);
  clip.timeScale = 2;
  start(clip, ...frames);
  resource.source = frames.map((texture, index) => ({ texture, delay: [100, 0, 50][index]!, dx: 0, dy: 0 }));
  await vi.advanceTimersByTimeAsync(1000);
  // With scale 2, the first picture takes 200 ms. The second has no time and takes a screen frame
  // of 16.67 ms twice, about 33 ms. The third takes 100 ms, so the second round starts at 333.
  expect(drawn).toEqual(['0:0', '200:1', '233:2', '333:0', '533:1', '566:2']);
  expect([clip.isPlaying(), clip.currentFrame]).toEqual([false, 0]);
});

test('plays the pictures of an atlas once when it is added to a parent, or backwards without end', async () => {
  const frames = [texture(), texture(), texture()];
  const source = {
    type: 'clip',
    size: { w: 8, h: 4 },
    frames: frames.map(texture => ({ f: { w: 8, h: 4 }, texture })),
  };
  const clip = new RasterClip(new LocalClipResource('clip', source));
  // Without a parent the loop only waits, so no picture is lost before the recording starts.
  await vi.advanceTimersByTimeAsync(100);
  start(clip, ...frames);
  await vi.advanceTimersByTimeAsync(100);
  expect([drawn.map(entry => entry.at(-1)), clip.isPlaying(), clip.getCoreSize()]).toEqual([
    ['0', '1', '2'],
    false,
    { width: 8, height: 4 },
  ]);
  drawn = [];
  clip.repeat = clip.reverse = true;
  void clip.play();
  // Only the running loop continues.
  clip.pause();
  // The first call has already drawn picture 2 and moved to 1, where this call goes on. The older
  // loop ends after its delay, so no picture is skipped or drawn twice.
  void clip.play();
  await vi.advanceTimersByTimeAsync(80);
  expect(drawn.map(entry => entry.at(-1)).slice(0, 4)).toEqual(['2', '1', '0', '2']);
  clip.gotoAndStop(7);
  // Frame 7 is limited to 2, the last of three.
  expect([clip.currentFrame, clip.isPlaying()]).toEqual([2, false]);
  clip.destructor();
  await vi.advanceTimersByTimeAsync(80);
  expect(clip.valid).toBe(false);
});

test('a clip continues when the page returns after a minute in the background', async () => {
  const ticker = new Ticker();
  vi.spyOn(Ticker, 'system', 'get').mockReturnValue(ticker);
  // The ticker limits its delta to 100 ms by default, so both pictures are drawn within 200 ms. A
  // delay taken from the full elapsed time would hold the first one for a minute.
  ticker.update(60_000);
  const frames = [texture(), texture()];
  const resource = new Blink('blink');
  start(new RasterClip(resource), ...frames);
  resource.source = frames.map(texture => ({ texture, delay: 0, dx: 0, dy: 0 }));
  await vi.advanceTimersByTimeAsync(200);
  expect(drawn).toHaveLength(2);
});

test('an endless clip pauses while it is not visible, except for its first picture', async () => {
  const stage = new Container();
  const page = new Container();
  vi.spyOn(Resolution, 'stage', 'get').mockReturnValue(stage as never);
  const resource = new Blink('blink');
  const clip = page.addChild(new RasterClip(resource, 0));
  resource.source = [texture(), texture()].map(texture => ({ texture, delay: 100, dx: 0, dy: 0 }));
  const pictures = async () => {
    const seen = new Set<Texture>();
    // Steps of 50 ms are half of a picture's time, so no picture is missed.
    for (let time = 0; time < 1000; time += 50) {
      await vi.advanceTimersByTimeAsync(50);
      seen.add(clip.texture);
    }
    return seen.size;
  };
  const found = [await pictures()];
  stage.addChild(page);
  found.push(await pictures());
  page.visible = false;
  await vi.advanceTimersByTimeAsync(100);
  found.push(await pictures());
  // Off the stage the clip draws one picture, because it doesn't rest while its texture is empty.
  // On the stage both alternate, and on the hidden page the last one stays.
  expect(found).toEqual([1, 2, 1]);
  clip.destructor();
});
