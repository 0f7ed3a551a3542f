/*
 * Wraps one atlas frame that may be missing, in which case the resource is invalid, has no texture
 * and reports a zero size.
 */
import type { Texture } from 'pixi.js';
import { Interfaces } from '../../core/events/Interfaces';
import { Size } from '../../core/geometry/Size';
import type { AtlasFrame } from '../../display/skins/atlasFrames';
import type { ImageSkinResource } from '../../display/skins/skinResources';
import { LocalSkinResource } from './LocalSkinResource';

/** Plain image of an atlas. */
export class LocalImageResource extends LocalSkinResource implements ImageSkinResource {
  constructor(
    id: string,
    private readonly _frame: AtlasFrame | undefined,
  ) {
    super(id);
  }

  get valid(): boolean {
    return Boolean(this._frame);
  }

  get texture(): Texture | undefined {
    return this._frame?.texture;
  }

  /**
   * Ratio of stored pixels to layout units: a frame with `s.w` 64 and a layout width of 32 gives
   * 2. Without a frame or `s` it is 1.
   */
  get density(): number {
    const { s, size } = this._frame ?? {};
    return s && size ? s.w / size.width : 1;
  }

  getCoreSize(): Size {
    return this._frame?.size ?? Size.ZERO;
  }

  renderSize(): void {}
}

Interfaces.mark(LocalImageResource, 'ICoreSize');
