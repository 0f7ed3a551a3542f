import { Rectangle, Texture } from 'pixi.js';
import type { PatchedCanvasSource } from '../../display/renderer/PatchedCanvasSource';
import type { Packable } from './DynamicAtlasNode';

/** What an atlas can take in. */
export type AtlasSource = ImageData | HTMLCanvasElement | OffscreenCanvas | HTMLImageElement | ImageBitmap;

/** Sends an event of ours ("refresh", "destroyed") on a texture, which its holders hear with `on`. */
export const notifyTexture = (texture: Texture, type: string): void => {
  (texture as unknown as { emit(type: string): void }).emit(type);
};

/** One image of a run-time atlas: its source, its place and the texture that its holders show. */
export class AtlasImage implements Packable {
  readonly texture: Texture;
  /** The place on the canvas, in pixels. */
  x = 0;
  y = 0;

  constructor(
    public id: string,
    /** Drawn anew, as it is then, whenever its canvas is rearranged. */
    readonly cache: AtlasSource,
    source: PatchedCanvasSource,
    /** Whether sprites follow by themselves when the image moves. */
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

  /** Moves the texture to another canvas. */
  moveToSource(source: PatchedCanvasSource): void {
    if (source === this.source) return;
    this.texture.source = source;
    this.moveTo(this.x, this.y);
  }

  /** Taller first, then wider. */
  static compare(a: AtlasImage, b: AtlasImage): number {
    return b.cache.height - a.cache.height || b.cache.width - a.cache.width;
  }
}
