import type { SkeletonData } from './spine';
import type { AtlasFrame } from './atlasFrames';

/** One variant of a skin. Its fields depend on its type. See `SkinSourceType`. */
export interface SkinSource {
  type: string;
  /** The frame of a plain image or a colour. For images with several scales, the frame at scale 1. */
  frame?: AtlasFrame;
  /** The same image at other scales. */
  [quality: `frame@${number}`]: AtlasFrame;
  /**
   * The steps of a scalable image, the frames of a clip, or the regions of a skeleton by name. For a quality
   * image, the frames by scale, which are added when the textures are created.
   */
  frames?: AtlasFrame[] | Record<string, AtlasFrame>;
  /** The step that defines the natural size of a scalable image. */
  default?: number;
  /** The untrimmed size of a clip. */
  size?: { w: number; h: number };
  /** Skeleton in the JSON format of its runtime. */
  skelet?: object;
  /** The skeleton after parsing. */
  data?: SkeletonData;
}

/** Description of a skin in an atlas. */
export interface SkinEntry extends Partial<SkinSource> {
  group?: string;
  /** One variant for each state, or rows of variants. */
  skins?: SkinSource[] | SkinSource[][];
  /** The states for each variant. */
  states?: string[][];
}
