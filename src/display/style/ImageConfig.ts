import type { ShapeStyle } from '../../core/geometry/ShapeStyle';

/** Settings for the images of a component. */
export interface ImageConfig {
  fillType?: string | string[];
  scaleType?: string;
  /** Duration of the fade-in after loading, in seconds. */
  fadeOnValid?: number;
  sourceMask?: ShapeStyle;
  /** The run-time atlas for the image. */
  dynamicAtlasId?: string;
  /** True if the image is rendered at its displayed size. */
  isMultiScaleImage?: boolean;
}
