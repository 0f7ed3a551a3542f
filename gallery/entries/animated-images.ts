/*
 * Reads animations frame by frame and shows the pictures as sprites, one row for each source.
 * readFrames downloads an image, picks the resource class by its type and extracts the frames
 * itself, or leaves a Lottie animation to drawLottie, which needs a player and a canvas.
 * cutPictures adds a row of masked and resized pictures. The entry starts the rows together, draws
 * them in order and returns a function that destroys the sprites with their textures.
 */
import { CanvasSource, Sprite, Text, Texture } from 'pixi.js';
import { ApngResource } from '../../src/assets/images/ApngResource';
import type { AnimatedResource } from '../../src/assets/images/AnimatedResource';
import { CanvasUtils, type Canvas, type CanvasMask } from '../../src/assets/images/CanvasUtils';
import { GifResource } from '../../src/assets/images/GifResource';
import { ImageResizer } from '../../src/assets/images/ImageResizer';
import { loadLottiePlayer } from '../../src/assets/images/lottiePlayer';
import { LottieResource } from '../../src/assets/images/LottieResource';
import { ServerAssets } from '../../src/assets/download/ServerAssets';
import { WebpResource } from '../../src/assets/images/WebpResource';
import type { GalleryEntry } from '../GalleryEntry';
import { quarters } from '../quarters';
import { sharedStyle } from '../sharedStyle';
import halves from '../samples/halves.webp?url';
import patchesGif from '../samples/patches.gif?url';
import patchesPng from '../samples/patches.png?url';
import turn from '../samples/turn.json?url';

const SIDE = 120;
const STEP = 140;

/**
 * The keys are values of resourceType. A type without a key gives undefined, which readFrames
 * turns into an error.
 */
const KINDS: Partial<Record<string, new (id: string) => AnimatedResource>> = {
  gif: GifResource,
  apng: ApngResource,
  webp: WebpResource,
  lottie: LottieResource,
};

async function readFrames(url: string): Promise<Canvas[]> {
  const asset = await ServerAssets.receive('image', url);
  const Resource = KINDS[asset?.resourceType ?? ''];
  if (!asset || !Resource) throw new Error(`${url} is no animation`);
  const resource = new Resource(url);
  const isLottie = resource instanceof LottieResource;
  // A Lottie source is JSON text, so its bytes are decoded and parsed first; the other classes
  // receive the source as it was downloaded.
  resource.source = isLottie ? JSON.parse(new TextDecoder().decode(asset.source)) : asset.source;
  if (!(await resource.validate())) throw new Error(`${url} can not be played`);
  if (isLottie) return drawLottie(resource);
  // One cache serves the whole loop, which asks for the frames in rising order and then for the
  // first one again. With 4 frames, the indices 0 to 4 give the frames 0, 1, 2, 3 and 0.
  const cache = resource.createCache();
  // Also read the frame after the last one, because the second round must begin like the first.
  const frames = Array.from({ length: resource.totalFrames! + 1 }, (_, index) => {
    const { image } = resource.extractFrame(index % resource.totalFrames!, cache)!;
    return CanvasUtils.extractImage(image!);
  });
  resource.destructor();
  return frames;
}

async function drawLottie(resource: LottieResource): Promise<Canvas[]> {
  const DotLottie = await loadLottiePlayer();
  const { width, height } = resource.getCoreSize();
  const canvas = CanvasUtils.createPageCanvas(width, height);
  const player = new DotLottie({ canvas, data: resource.animationConfig!, autoplay: false });
  // Waits for the player to load before the first setFrame. A load error rejects the promise and
  // so fails the row.
  await new Promise((resolve, reject) => {
    player.addEventListener('load', resolve);
    player.addEventListener('loadError', ({ error }) => reject(error));
  });
  const frames: Canvas[] = [];
  // Both frames are drawn on the same canvas, so the picture must be extracted before the next
  // setFrame.
  for (const frame of [0, 20]) {
    await player.setFrame(frame);
    frames.push(CanvasUtils.extractImage(canvas));
  }
  player.destroy();
  return frames;
}

/** Returns masked pictures and a smaller version of a picture. */
async function cutPictures(): Promise<Canvas[]> {
  const canvas = quarters(SIDE, SIDE, ['#f00', '#0f0', '#00f', '#ff0']);
  const masks: CanvasMask[] = [
    { figure: 'ellipse|4' },
    { figure: 'rect|40,0,40,0' },
    { figure: 'rect', region: 'right,bottom,60,60' },
  ];
  return [
    ...masks.map(mask => CanvasUtils.extractImage(canvas, mask)),
    await ImageResizer.resizeToCanvas(canvas, 24, 24),
  ];
}

/** The frames of each animation, as the clips receive them. */
export default {
  group: 'clips',
  title: 'Frames of animated images',
  async show({ root }) {
    // The calls start at once, so the downloads can overlap, while the loop below awaits the rows
    // one by one and keeps their order.
    const rows: [string, Promise<Canvas[]>][] = [
      ['GIF', readFrames(patchesGif)],
      ['APNG', readFrames(patchesPng)],
      ['WebP', readFrames(halves)],
      ['Lottie', readFrames(turn)],
      ['Cut', cutPictures()],
    ];
    const sprites: Sprite[] = [];
    for (const [row, [title, pictures]] of rows.entries()) {
      const style = sharedStyle({ fontFamily: 'sans-serif', fontSize: 22, fill: 0xffffff });
      const text = new Text({ text: title, style });
      text.position.set(10, row * STEP + 60);
      root.addChild(text);
      for (const [column, picture] of (await pictures).entries()) {
        const sprite = new Sprite(new Texture({ source: new CanvasSource({ resource: picture }) }));
        sprite.setSize(SIDE, SIDE);
        sprite.position.set(100 + column * STEP * 0.88, row * STEP + 10);
        root.addChild(sprite);
        sprites.push(sprite);
      }
    }
    // Each sprite has a texture and a source of its own, so both can go with it.
    return () => sprites.forEach(sprite => sprite.destroy({ texture: true, textureSource: true }));
  },
} satisfies GalleryEntry;
