/*
 * Applies gradient styles and gives each missing field a default, so an update keeps nothing from
 * the style that was set before.
 */
import { ColorGradientFilter } from 'pixi-filters';
import { Resolution } from '../stage/Resolution';
import type { GradientStop, GradientStyle } from './filterStyles';
import { blendModeOf, styledFilter } from './styledFilter';

export class RootGradientFilter extends styledFilter<GradientStyle, ColorGradientFilter>(
  ColorGradientFilter,
) {
  static readonly DEFAULT_STOPS: GradientStop[] = [
    { color: 0xffffff, alpha: 1, offset: 0 },
    { color: 0xffffff, alpha: 0, offset: 1 },
  ];

  override update(): void {
    const { gradientType, alpha, angle, maxColors, stops, blendMode } = this.options;
    this.type = gradientType ?? ColorGradientFilter.LINEAR;
    this.alpha = alpha ?? 1;
    this.angle = angle ?? 180;
    this.maxColors = maxColors ?? 0;
    // Only missing stops are replaced by the white fade. An empty list is passed on as it is.
    this.stops = stops ?? RootGradientFilter.DEFAULT_STOPS;
    this.blendMode = blendModeOf(blendMode);
    this.resolution = Resolution.stage.devicePixelRatio;
  }
}
