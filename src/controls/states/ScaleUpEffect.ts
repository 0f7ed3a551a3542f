import { ScaleEffect } from './ScaleEffect';

/** Effect of a release: the target grows beyond its size and then returns to it. */
export class ScaleUpEffect extends ScaleEffect {
  constructor(initialScale: number, maxScale: number, durationToMax: number, durationToNormal: number) {
    const swell = [maxScale, durationToMax] as const;
    super(initialScale, [swell, [1, durationToNormal]], 'power1.out');
  }
}
