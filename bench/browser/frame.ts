import { Container, Sprite, Texture } from 'pixi.js';
import { AppInfo } from '../../src/core/environment/AppInfo';
import { CoreClientType } from '../../src/core/environment/CoreClientType';
import { QVTicker } from '../../src/core/time/QVTicker';
import { InteractiveContainer } from '../../src/display/objects/InteractiveContainer';
import { RootSprite } from '../../src/display/objects/RootSprite';
import { createRenderer } from '../../src/display/renderer/createRenderer';
import { CanvasStage } from '../../src/display/stage/CanvasStage';
import { Resolution } from '../../src/display/stage/Resolution';
import type { BenchRow } from '../measure';

const SPRITES = 5000;
/** A small surface, so that software drawing does not hide the time of the frame itself. */
const SURFACE = 8;
const LIMIT = 1.2;

/** Sprite that counts how often it is drawn. */
class CountingSprite extends RootSprite {
  static drawn = 0;

  override drawSize(horizontal: boolean, vertical: boolean): void {
    CountingSprite.drawn++;
    super.drawSize(horizontal, vertical);
  }

  override drawPosition(horizontal: boolean, vertical: boolean): void {
    CountingSprite.drawn++;
    super.drawPosition(horizontal, vertical);
  }
}

const times = <T>(make: () => T): T[] => Array.from({ length: SPRITES }, make);

/** Compares a complete frame of the stage with a frame of the renderer alone. */
export async function setup(): Promise<readonly BenchRow[]> {
  AppInfo.construct(CoreClientType.MOBILE, 'bench', 'Bench');
  const stage = await CanvasStage.create(0, ['main']);
  Resolution.construct(stage);
  QVTicker.instance.removeEvent('frame', Resolution.render, Resolution);
  Resolution.render();
  stage.setViewport(SURFACE, SURFACE, SURFACE, SURFACE);
  const root = new InteractiveContainer();
  const ours = times(() => new CountingSprite(Texture.WHITE));
  root.addChild(...ours);
  stage.addElement(root);

  const renderer = (await createRenderer({ width: SURFACE, height: SURFACE }))!;
  const container = new Container();
  const theirs = times(() => new Sprite(Texture.WHITE));
  container.addChild(...theirs);

  // Turn off drawing. It runs in another process, and waiting for it would hide the time of the frame itself.
  Object.assign(WebGL2RenderingContext.prototype, { clear() {}, drawElements() {}, bufferSubData() {} });

  let step = 0;
  return [
    {
      name: `frame of ${SPRITES} moving sprites`,
      limit: LIMIT,
      ours() {
        const x = ++step % SURFACE;
        for (const sprite of ours) sprite.setPosition(x, x);
        Resolution.render();
      },
      theirs() {
        const x = ++step % SURFACE;
        for (const sprite of theirs) sprite.position.set(x, x);
        renderer.render({ container });
      },
    },
    {
      name: `frame of ${SPRITES} still sprites`,
      limit: LIMIT,
      ours() {
        const { drawn } = CountingSprite;
        Resolution.render();
        if (CountingSprite.drawn !== drawn) throw new Error('A still frame laid something out');
      },
      theirs: () => renderer.render({ container }),
    },
  ];
}
