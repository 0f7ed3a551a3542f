import { Sprite } from 'pixi.js';
import { ImageResource } from '../../src/assets/packs/ImageResource';
import { ResourceManager } from '../../src/assets/packs/ResourceManager';
import { SkinsManager } from '../../src/assets/skins/SkinsManager';
import { AppInfo } from '../../src/core/environment/AppInfo';
import { CoreClientType } from '../../src/core/environment/CoreClientType';
import type { BitmapImage } from '../../src/display/skins/BitmapImage';
import { CanvasStage } from '../../src/display/stage/CanvasStage';
import { Resolution } from '../../src/display/stage/Resolution';
import type { BenchRow } from '../measure';

const frame = { f: { x: 0, y: 0, w: 32, h: 32 } };
const data = { id: 'Bench', skinsIds: ['icon'], skinsInfo: { icon: { type: 'simple', frame } } };

/** Counts what is sent to the graphics processor. */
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

/** An object of a shipped skin beside a new object for every view. */
export async function setup(): Promise<readonly BenchRow[]> {
  AppInfo.construct(CoreClientType.MOBILE, 'bench', 'Bench');
  const stage = await CanvasStage.create(0, ['main']);
  Resolution.construct(stage);
  const source = Object.assign(document.createElement('canvas'), { width: 64, height: 64 });
  const atlas = Object.assign(new ImageResource('atlas'), { data, source });
  ResourceManager.onLoadingComplete(new Map([['com', new Map([['Bench', atlas]])]]));

  const take = () => {
    const skin = SkinsManager.getSkin('com', 'icon')!;
    stage.addElement(skin);
    return skin;
  };
  const pooled = take() as BitmapImage;
  const { texture } = pooled;
  stage.requestRender();
  const uploads = countUploads(stage.renderer.gl);
  SkinsManager.storeSkin(pooled);
  take();
  stage.requestRender();
  SkinsManager.storeSkin(pooled);
  if (uploads()) throw new Error('A texture was uploaded again');

  return [
    {
      name: 'taking a skin from the pool and putting it back, against a new sprite',
      limit: 1,
      ours() {
        const skin = take();
        if (skin !== pooled) throw new Error('The pool made a new object');
        SkinsManager.storeSkin(skin);
      },
      theirs() {
        const sprite = new Sprite(texture);
        stage.getContainer().addChild(sprite);
        sprite.destroy();
      },
    },
  ];
}
