import type { AtlasFrame } from '../../display/skins/atlasFrames';
import type { ImageConfig } from '../../display/style/ImageConfig';

/** Additional data of a vector image, in units of the image. */
export interface VectorSkin {
  /** Lines that cut it into slices. */
  slice?: NonNullable<AtlasFrame['l']>;
  /** Margins that are drawn outside the layout size. */
  ob?: Partial<NonNullable<AtlasFrame['ob']>>;
  noSmoothing?: boolean;
  /** States that each file of a bundle is for. */
  statesMap?: Record<string, string[]>;
}

/** Settings for creating the skin of a downloaded or vector image. */
export interface SkinConfig extends ImageConfig {
  svgConfig?: VectorSkin;
  /** Index of the size that a scalable image uses as its core size. */
  defaultIndex?: number;
  /** Names of the files in an archive with the skeleton and its atlas. */
  skeletonId?: string;
  atlasId?: string;
}
