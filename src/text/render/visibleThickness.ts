import { Resolution } from '../../display/stage/Resolution';
import { devicePixelRatio } from '../layout/devicePixelRatio';

/** At least one pixel of the device: a thinner line may fall between two rows, and is then not drawn at all. */
export const visibleThickness = (thickness: number): number =>
  Math.max(thickness, 1 / (devicePixelRatio() * (Resolution.stage.scaleY || 1)));
