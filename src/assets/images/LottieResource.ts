import { Size } from '../../core/geometry/Size';
import { AnimatedResource } from './AnimatedResource';

/** JSON data of a vector animation. */
export interface LottieDocument {
  w: number;
  h: number;
  /** Frames per second. */
  fr: number;
  [field: string]: unknown;
}

export class LottieResource extends AnimatedResource<LottieDocument> {
  get animationConfig(): LottieDocument | undefined {
    return this._source;
  }

  /** Only the scale of the first call has an effect. */
  override getCoreSize(scale = 1): Size {
    if (!this._source) return this._coreSize ?? new Size();
    const { w, h } = this._source;
    return (this._coreSize ??= new Size(Number(w) * scale, Number(h) * scale));
  }

  protected override async initFrames(): Promise<void> {
    if (this._source) this.validateComplete();
  }
}
