import { Sprite } from 'pixi.js';
import { ImageResource } from '../../src/assets/packs/ImageResource';
import { ResourceManager } from '../../src/assets/packs/ResourceManager';
import { SkinsManager } from '../../src/assets/skins/SkinsManager';
import { AppInfo } from '../../src/core/environment/AppInfo';
import { CoreClientType } from '../../src/core/environment/CoreClientType';
import type { BitmapImage } from '../../src/display/skins/BitmapImage';
import { CanvasStage } from '../../src/display/stage/CanvasStage';
import { Resolution } from '../../src/display/stage/Resolution';
import type { FigureRow } from '../measure';

/** Both are available because of the browser's start options. */
declare const gc: () => void;
declare const performance: Performance & { memory: { usedJSHeapSize: number } };

const frame = { f: { x: 0, y: 0, w: 32, h: 32 } };
const data = { id: 'Bench', skinsIds: ['icon'], skinsInfo: { icon: { type: 'simple', frame } } };
/** A small number, so that there is no garbage collection during a round. */
const ROUNDS = 2000;

/** Returns a function that counts the uploads to the graphics processor. */
function countUploads(gl: WebGL2RenderingContext): () => number {
  let count = 0;
  for (const name of ['texImage2D', 'texSubImage2D'] as const) {
    const upload = gl[name].bind(gl) as (...args: unknown[]) => void;
    gl[name] = (...args: unknown[]) => {
      count++;
      upload(...args);
    };
  }
  return () => count;
}

/** Returns the number of bytes that a call leaves for the garbage collector. */
function garbageOf(work: () => void): number {
  // Run it often first, because compiling also needs memory.
  for (let i = 0; i < 10 * ROUNDS; i++) work();
  const bytes = Array.from({ length: 5 }, () => {
    gc();
    const { usedJSHeapSize } = performance.memory;
    for (let i = 0; i < ROUNDS; i++) work();
    return performance.memory.usedJSHeapSize - usedJSHeapSize;
  });
  return Math.min(...bytes) / ROUNDS;
}

/** Compares a skin from the pool with a new sprite for each view. */
async function measure(): Promise<[number, number]> {
  AppInfo.construct(CoreClientType.MOBILE, 'bench', 'Bench');
  const stage = await CanvasStage.create(0, ['main']);
  Resolution.construct(stage);
  const source = Object.assign(document.createElement('canvas'), { width: 64, height: 64 });
  const atlas = Object.assign(new ImageResource('atlas'), { data, source });
  ResourceManager.onLoadingComplete(new Map([['com', new Map([['Bench', atlas]])]]));

  const take = () => SkinsManager.getSkin('com', 'icon') as BitmapImage;
  const show = () => {
    const skin = take();
    stage.addElement(skin);
    stage.requestRender();
    SkinsManager.storeSkin(skin);
    return skin;
  };
  const { texture } = show();
  const uploads = countUploads(stage.renderer.gl);
  show();
  if (uploads()) throw new Error('A texture was uploaded again');
  return [garbageOf(() => SkinsManager.storeSkin(take())), garbageOf(() => new Sprite(texture).destroy())];
}

export const figures: FigureRow[] = [
  {
    name: 'garbage after taking a skin from the pool and returning it, against a new sprite',
    unit: 'bytes',
    figures: measure,
    limit: 0.05,
  },
];
