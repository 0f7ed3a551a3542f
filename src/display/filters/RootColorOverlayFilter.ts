/*
 * Applies color overlay styles, where a missing color becomes 0 and a missing alpha 1, but a
 * missing blend mode keeps the current one.
 */
import { ColorOverlayFilter } from 'pixi-filters';
import { Resolution } from '../stage/Resolution';
import type { ColorOverlayStyle } from './filterStyles';
import { blendModeOf, styledFilter } from './styledFilter';

export class RootColorOverlayFilter extends styledFilter<ColorOverlayStyle, ColorOverlayFilter>(
  ColorOverlayFilter,
) {
  override update(): void {
    const { color, alpha, blendMode } = this.options;
    this.color = color || 0;
    // An alpha of 0 is kept.
    this.alpha = alpha ?? 1;
    if (blendMode !== undefined) this.blendMode = blendModeOf(blendMode);
    this.resolution = Resolution.stage.devicePixelRatio;
  }
}
