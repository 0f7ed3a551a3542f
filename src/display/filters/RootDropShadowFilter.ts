/*
 * Applies drop shadow styles, where the offset is the sum of the two length texts and a vector
 * made from distance and rotation.
 */
import { DropShadowFilter } from 'pixi-filters';
import { MathQV } from '../../core/utils/MathQV';
import { Resolution } from '../stage/Resolution';
import type { DropShadowStyle } from './filterStyles';
import { blendModeOf, styledFilter } from './styledFilter';

export class RootDropShadowFilter extends styledFilter<DropShadowStyle, DropShadowFilter>(DropShadowFilter) {
  override update(): void {
    const { offsetX, offsetY, distance = 0, rotation = 0, blendMode, ...style } = this.options;
    const angle = MathQV.rad(rotation);
    // Distance 10 at rotation 90 adds about 0 to x and 10 to y, on top of the converted lengths.
    this.offset = {
      x: Resolution.convertStringValue(offsetX ?? '') + distance * Math.cos(angle),
      y: Resolution.convertStringValue(offsetY ?? '') + distance * Math.sin(angle),
    };
    this.blur = style.blur || 0;
    this.alpha = style.alpha ?? 0.7;
    this.color = style.color || 0;
    this.quality = style.quality ?? 1;
    // A pixel size of 0 also becomes 1.
    this.pixelSize = { x: style.pixelSizeX || 1, y: style.pixelSizeY || 1 };
    if (blendMode !== undefined) this.blendMode = blendModeOf(blendMode);
    this.resolution = Resolution.stage.devicePixelRatio;
  }
}
