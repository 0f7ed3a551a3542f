import { Container, RenderTexture, Sprite, type Filter } from 'pixi.js';
import { drawToTexture } from '../renderer/drawToTexture';
import type { StageRenderer } from '../renderer/createRenderer';
import { Resolution } from '../stage/Resolution';

/** Takes pictures of display objects, so that their filters need not run in every frame. */
export class CacheContainer {
  /**
   * A sprite that shows the object as it is drawn now, in the same place of the same parent; nothing when there is
   * nothing to see. Whoever holds the sprite owns its texture. The picture exists in the given renderer only.
   */
  static getScreenshot(
    object: Container,
    renderer: StageRenderer = Resolution.stage.renderer,
  ): Sprite | undefined {
    const { parent } = object;
    const index = parent ? parent.getChildIndex(object) : -1;
    const holder = new Container({ isRenderGroup: true });
    holder.addChild(object);
    try {
      return this.capture(holder, paddingOf(object), renderer);
    } finally {
      holder.removeChild(object);
      if (parent) parent.addChildAt(object, index);
      holder.destroy();
    }
  }

  private static capture(holder: Container, padding: number, renderer: StageRenderer): Sprite | undefined {
    const { minX, minY, maxX, maxY } = holder.getLocalBounds();
    if (maxX <= minX || maxY <= minY) return undefined;

    // As dense as the stage is drawn, from whole pixel to whole pixel.
    const resolution = renderer.resolution * (Resolution.stage.scaleX || 1);
    const down = (value: number) => Math.floor(value * resolution) / resolution;
    const up = (value: number) => Math.ceil(value * resolution) / resolution;
    const x = down(minX - padding);
    const y = down(minY - padding);
    const width = up(maxX + padding) - x;
    const height = up(maxY + padding) - y;

    const texture = RenderTexture.create({ width, height, resolution });
    holder.position.set(-x, -y);
    drawToTexture(renderer, holder, texture);
    const sprite = new Sprite({ texture, roundPixels: true });
    sprite.position.set(x, y);
    return sprite;
  }
}

/** The room that the object's filters draw in around it. */
function paddingOf(object: Container): number {
  const filters = (object.filters ?? []) as readonly Filter[];
  return filters.reduce((padding, filter) => Math.max(padding, filter.padding), 0);
}
