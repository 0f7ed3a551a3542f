/*
 * Applies blur styles to the Pixi filter, where a missing field keeps the filter's current value
 * and the resolution follows `constrainScale` as well as the device pixel ratio.
 */
import { BlurFilter } from 'pixi.js';
import { Resolution } from '../stage/Resolution';
import type { BlurStyle } from './filterStyles';
import { styledFilter } from './styledFilter';

export class RootBlurFilter extends styledFilter<BlurStyle, BlurFilter>(BlurFilter) {
  override update(): void {
    const { blur, quality } = this.options;
    if (blur !== undefined) this.strength = blur;
    if (quality !== undefined) this.quality = quality;
    this.resolution = Resolution.constrainScale * Resolution.stage.devicePixelRatio;
  }
}
