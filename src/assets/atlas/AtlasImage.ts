import { Rectangle, Texture } from 'pixi.js';
import type { PatchedCanvasSource } from '../../display/renderer/PatchedCanvasSource';
import type { Packable } from './DynamicAtlasNode';

/** Sources that an atlas accepts. */
export type AtlasSource = ImageData | HTMLCanvasElement | OffscreenCanvas | HTMLImageElement | ImageBitmap;

/** Raises one of our events ("refresh", "destroyed") on a texture. Listeners add themselves with `on`. */
export const notifyTexture = (texture: Texture, type: string): void => {
  (texture as unknown as { emit(type: string): void }).emit(type);
};

/** Image in a run-time atlas: its source, its position and its texture. */
export class AtlasImage implements Packable {
  readonly texture: Texture;
  /** Position on the canvas, in pixels. */
  x = 0;
  y = 0;

  constructor(
    public id: string,
    /** Source of the image. Drawn again in its current state whenever its canvas is rearranged. */
    readonly cache: AtlasSource,
    source: PatchedCanvasSource,
    /** True if sprites follow automatically when the image moves. */
    dynamic: boolean,
  ) {
    const { resolution } = source;
    const frame = new Rectangle(0, 0, cache.width / resolution, cache.height / resolution);
    this.texture = new Texture({ source, frame, dynamic });
  }

  get source(): PatchedCanvasSource {
    return this.texture.source as PatchedCanvasSource;
  }

  moveTo(x: number, y: number): void {
    this.x = x;
    this.y = y;
    const { frame, source } = this.texture;
    frame.x = x / source.resolution;
    frame.y = y / source.resolution;
  }

  moveToSource(source: PatchedCanvasSource): void {
    if (source === this.source) return;
    this.texture.source = source;
    this.moveTo(this.x, this.y);
  }

  /** Sorts taller images first, then wider ones. */
  static compare(a: AtlasImage, b: AtlasImage): number {
    return b.cache.height - a.cache.height || b.cache.width - a.cache.width;
  }
}
