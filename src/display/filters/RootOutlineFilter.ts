/*
 * Applies outline styles, where a missing or zero thickness becomes 1, while an alpha of 0 is
 * kept.
 */
import { OutlineFilter } from 'pixi-filters';
import { Resolution } from '../stage/Resolution';
import type { OutlineStyle } from './filterStyles';
import { styledFilter } from './styledFilter';

export class RootOutlineFilter extends styledFilter<OutlineStyle, OutlineFilter>(OutlineFilter) {
  override update(): void {
    const { color, alpha, thickness } = this.options;
    this.color = color || 0;
    this.alpha = alpha ?? 1;
    this.thickness = thickness || 1;
    this.resolution = Resolution.stage.devicePixelRatio;
  }
}
