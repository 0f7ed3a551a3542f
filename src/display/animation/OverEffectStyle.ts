import { FigureType } from '../../core/geometry/FigureType';
import { PixelPadding } from '../../core/geometry/PixelPadding';
import type { ShapeParams } from '../../core/geometry/ShapeStyle';

/** Style of the overlay that a component shows on hover. */
export class OverEffectStyle {
  /** In seconds. */
  showTime: number;
  hideTime: number;
  padding: PixelPadding;
  /** "shape" or "skin". */
  fillType: string;
  /** The shape, or the name of the skin. */
  fillConfig: ShapeParams | string;

  constructor(fields: Partial<OverEffectStyle> = {}) {
    this.showTime = fields.showTime || 0.2;
    this.hideTime = fields.hideTime || 0.15;
    this.padding = fields.padding || new PixelPadding();
    this.fillType = fields.fillType || 'shape';
    this.fillConfig = fields.fillConfig || { figure: FigureType.RECTANGLE, color: 0xffffff, alpha: 0.15 };
  }
}
