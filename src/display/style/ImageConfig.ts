import type { ShapeStyle } from '../../core/geometry/ShapeStyle';

/** How a component handles the images it shows. */
export interface ImageConfig {
  fillType?: string | string[];
  scaleType?: string;
  /** Seconds that an image takes to appear once it is loaded. */
  fadeOnValid?: number;
  sourceMask?: ShapeStyle;
  /** The run-time atlas that the image is packed into. */
  dynamicAtlasId?: string;
  /** Rendered at the size at which it is displayed. */
  isMultiScaleImage?: boolean;
}
