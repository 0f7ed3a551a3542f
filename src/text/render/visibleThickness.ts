import { Resolution } from '../../display/stage/Resolution';
import { devicePixelRatio } from '../layout/devicePixelRatio';

/**
 * Returns a thickness of at least one device pixel. A thinner line may fall between two rows of pixels and
 * disappear.
 */
export const visibleThickness = (thickness: number): number =>
  Math.max(thickness, 1 / (devicePixelRatio() * (Resolution.stage.scaleY || 1)));
