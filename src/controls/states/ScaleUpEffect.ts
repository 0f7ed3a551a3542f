import { ScaleEffect } from './ScaleEffect';

/** A release: the target swells beyond its size and settles. */
export class ScaleUpEffect extends ScaleEffect {
  constructor(initialScale: number, maxScale: number, durationToMax: number, durationToNormal: number) {
    const swell = [maxScale, durationToMax] as const;
    super(initialScale, [swell, [1, durationToNormal]], 'power1.out');
  }
}
