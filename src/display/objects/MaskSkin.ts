import type { ShapeStyle, ShapeParams } from '../../core/geometry/ShapeStyle';
import { SimpleShape } from './SimpleShape';

/** Shape that is used as a mask and never drawn itself. */
export class MaskSkin extends SimpleShape {
  constructor(style?: ShapeStyle | ShapeParams | string | null) {
    super(style);
    this.includeInBuild = false;
    this.measurable = false;
    this.clickable = false;
  }
}
