import type { Texture } from 'pixi.js';
import type { AtlasFrame } from '../../display/skins/atlasFrames';
import type { ScalableSkinResource } from '../../display/skins/skinResources';
import { LocalSkinResource } from './LocalSkinResource';

/** Default index of the size that is used as the core size. */
export const DEFAULT_INDEX = 2;

/** Icon of an atlas in several sizes, smallest first. */
export class LocalScalableResource extends LocalSkinResource implements ScalableSkinResource {
  readonly textures: readonly Texture[];
  readonly defaultIndex: number;

  constructor(id: string, frames: readonly AtlasFrame[], defaultIndex = DEFAULT_INDEX) {
    super(id);
    this.textures = frames.map(frame => frame.texture!);
    this.defaultIndex = defaultIndex < frames.length ? defaultIndex : 0;
  }

  get valid(): boolean {
    return this.textures.length > 0;
  }
}
