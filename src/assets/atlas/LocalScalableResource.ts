import type { Texture } from 'pixi.js';
import type { AtlasFrame } from '../../display/skins/atlasFrames';
import type { ScalableSkinResource } from '../../display/skins/skinResources';
import { LocalSkinResource } from './LocalSkinResource';

/** The step that gives the core size when nobody says which. */
export const DEFAULT_INDEX = 2;

/** An icon of an atlas, drawn at growing sizes. */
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
