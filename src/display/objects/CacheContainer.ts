import { Container, RenderTexture, Sprite, type Filter } from 'pixi.js';
import { drawToTexture } from '../renderer/drawToTexture';
import type { StageRenderer } from '../renderer/createRenderer';
import { Resolution } from '../stage/Resolution';

/** Takes screenshots of display objects, so that their filters don't run in each frame. */
export class CacheContainer {
  /**
   * Returns a sprite with the current look of the object, at the same position in the same parent. Returns
   * undefined if nothing is visible.
   * The caller owns the texture of the sprite. It only exists in the given renderer.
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

    // Use the pixel density of the stage and whole pixels.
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

/** Returns the space around the object that its filters need. */
function paddingOf(object: Container): number {
  const filters = (object.filters ?? []) as readonly Filter[];
  return filters.reduce((padding, filter) => Math.max(padding, filter.padding), 0);
}
