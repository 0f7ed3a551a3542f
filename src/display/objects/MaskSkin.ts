import type { ShapeStyle, ShapeParams } from '../../core/geometry/ShapeStyle';
import { SimpleShape } from './SimpleShape';

/** A shape that cuts out what another object shows; it is never drawn itself. */
export class MaskSkin extends SimpleShape {
  constructor(style?: ShapeStyle | ShapeParams | string | null) {
    super(style);
    this.includeInBuild = false;
    this.measurable = false;
    this.clickable = false;
  }
}
