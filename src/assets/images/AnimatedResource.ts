import type { Texture } from 'pixi.js';
import { Interfaces } from '../../core/events/Interfaces';
import { Size } from '../../core/geometry/Size';
import { AbstractAsynchronousResource } from '../download/AbstractAsynchronousResource';
import type { Canvas, CanvasMask } from './CanvasUtils';

export interface AnimationConfig {
  /** Cut out of every frame. */
  sourceMask?: CanvasMask | undefined;
}

export interface AnimationFrame {
  /** The whole picture; copy it before asking for the next frame. */
  image?: Canvas;
  /** In place of the image, of clips that come as ready textures. */
  texture?: Texture;
  /** Milliseconds that the frame is shown. */
  delay: number;
  dx: number;
  dy: number;
}

/** An animation that plays frame by frame, or from its document. */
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

  /** Decoding begins with a new source. */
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

  /** What one user needs to compose the frames, if anything. */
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

/** The bytes of an animation, as packs and servers deliver them. */
export type AnimationBytes = ArrayBuffer | Blob;

export function readBytes(source: AnimationBytes): Promise<ArrayBuffer> {
  return source instanceof Blob ? source.arrayBuffer() : Promise.resolve(source);
}
