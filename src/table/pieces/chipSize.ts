import type { PixelSize } from '../../core/geometry/PixelSize';
import { Resolution } from '../../display/stage/Resolution';
import type { ControlsConfigurator } from '../../display/style/ControlsConfigurator';

/** Returns the size of chips for a style, at the current scale of the stage. */
export function chipSizeOf(style: ControlsConfigurator): { width: number; height: number } {
  const sizes: (PixelSize | undefined)[] = [style.size('chipSizeNormal'), style.size('chipSizeMin')];
  const length = (side: 'width' | 'height') =>
    Resolution.convertPixelValue(Math.max(...sizes.map(size => size?.[side].value ?? 0)), 'sp');
  return { width: length('width'), height: length('height') };
}
