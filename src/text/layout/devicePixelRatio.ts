import { Resolution } from '../../display/stage/Resolution';

/** Device pixels in a unit of the layout; 1 while there is no stage. */
export const devicePixelRatio = (): number =>
  (Resolution.stage as typeof Resolution.stage | undefined)?.devicePixelRatio ?? 1;
