import { Resolution } from '../../display/stage/Resolution';

/** Returns the number of device pixels in a layout unit, or 1 if there is no stage. */
export const devicePixelRatio = (): number =>
  (Resolution.stage as typeof Resolution.stage | undefined)?.devicePixelRatio ?? 1;
