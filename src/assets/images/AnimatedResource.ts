import type { Texture } from 'pixi.js';
import { Interfaces } from '../../core/events/Interfaces';
import { Size } from '../../core/geometry/Size';
import { AbstractAsynchronousResource } from '../download/AbstractAsynchronousResource';
import type { Canvas, CanvasMask } from './CanvasUtils';

export interface AnimationConfig {
  /** Applied to every frame. */
  sourceMask?: CanvasMask | undefined;
}

export interface AnimationFrame {
  /** The whole picture. The next frame may overwrite it, so make a copy first. */
  image?: Canvas;
  /** Set instead of `image` for clips with existing textures. */
  texture?: Texture;
  /** Time of the frame, in milliseconds. */
  delay: number;
  dx: number;
  dy: number;
}

/** Animation that plays frame by frame or from JSON data. */
export class AnimatedResource<Source = any, Cache = any> extends AbstractAsynchronousResource {
  protected _source: Source | undefined = undefined;
  protected _totalFrames: number | undefined = undefined;
  protected _coreSize: Size | undefined = undefined;

  constructor(
    id: string,
    readonly config?: AnimationConfig,
  ) {
    super(id);
  }

  override get dynamic(): boolean {
    return true;
  }

  get totalFrames(): number | undefined {
    return this._totalFrames;
  }

  get source(): Source | undefined {
    return this._source;
  }

  /** Sets the source and starts to decode it. */
  set source(value: Source | undefined) {
    if (value === this._source) return;
    this._source = value;
    void this.initFrames();
  }

  override destructor(): void {
    super.destructor();
    this._source = undefined;
  }

  getCoreSize(_scale?: number): Size {
    return this._coreSize ?? new Size();
  }

  /** Returns the data that one clip needs to compose the frames, if any. */
  createCache(): Cache | undefined {
    return undefined;
  }

  extractFrame(_frameNumber: number, _cache?: Cache): AnimationFrame | undefined {
    return undefined;
  }

  protected async initFrames(): Promise<void> {
    if (this._totalFrames) this.validateComplete();
  }
}

Interfaces.mark(AnimatedResource, 'ICoreSize');

/** Bytes of an animation, as packs and servers provide them. */
export type AnimationBytes = ArrayBuffer | Blob;

export function readBytes(source: AnimationBytes): Promise<ArrayBuffer> {
  return source instanceof Blob ? source.arrayBuffer() : Promise.resolve(source);
}
