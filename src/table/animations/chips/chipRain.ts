// Calculations for the falling chips of a jackpot.
import type { PointData } from 'pixi.js';

/** Returns the chip value just below the average, two lower values and the next higher one. */
export function rainValues(values: readonly number[], average: number): number[] {
  let best = 0;
  values.forEach((value, index) => {
    if (value < average && average - value < Math.abs(average - values[best]!)) best = index;
  });
  return values.slice(Math.max(0, best - 2), best + 2);
}

/** Returns a random point in an ellipse around the origin. Points near the centre are more likely. */
export function landingPoint(width: number, height: number, random = Math.random): PointData {
  const signed = (value: number) => (random() > 0.5 ? -value : value);
  const radius = (random() * height) / 2;
  const y = signed(random() * radius);
  return { x: signed((Math.sqrt(radius ** 2 - y ** 2) * width) / (height || 1)), y };
}
