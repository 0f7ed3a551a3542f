import type { SkeletonData } from './spine';
import type { AtlasFrame } from './atlasFrames';

/** One look of a skin; which fields it has depends on its type, see `SkinSourceType`. */
export interface SkinSource {
  type: string;
  /** Of plain images and colour swatches, and at scale 1 of those that come in several scales. */
  frame?: AtlasFrame;
  /** The same image drawn at other scales. */
  [quality: `frame@${number}`]: AtlasFrame;
  /**
   * The steps of a scalable image, the frames of a clip, the regions of a skeleton by name, or, added by the
   * cutting, the frames of a quality image by scale.
   */
  frames?: AtlasFrame[] | Record<string, AtlasFrame>;
  /** The step that gives the core size of a scalable image. */
  default?: number;
  /** The untrimmed size of a clip. */
  size?: { w: number; h: number };
  /** A skeleton in the JSON form of its runtime. */
  skelet?: object;
  /** The skeleton once it has been read. */
  data?: SkeletonData;
}

/** What an atlas says about one skin. */
export interface SkinEntry extends Partial<SkinSource> {
  group?: string;
  /** One look per state, or rows of looks. */
  skins?: SkinSource[] | SkinSource[][];
  /** The states that each look serves. */
  states?: string[][];
}
