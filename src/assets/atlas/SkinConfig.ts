import type { AtlasFrame } from '../../display/skins/atlasFrames';
import type { ImageConfig } from '../../display/style/ImageConfig';

/** What the data beside a vector image says of it, in units of the image. */
export interface VectorSkin {
  /** Lines that cut it into slices. */
  slice?: NonNullable<AtlasFrame['l']>;
  /** Margins drawn outside the laid-out size. */
  ob?: Partial<NonNullable<AtlasFrame['ob']>>;
  noSmoothing?: boolean;
  /** The states that each file of a bundle serves. */
  statesMap?: Record<string, string[]>;
}

/** How the skin of a downloaded or vector image is made. */
export interface SkinConfig extends ImageConfig {
  svgConfig?: VectorSkin;
  /** The step of a scalable image that gives its core size. */
  defaultIndex?: number;
  /** The files of an archive that hold the skeleton and its atlas. */
  skeletonId?: string;
  atlasId?: string;
}
