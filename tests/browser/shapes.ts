import type { BrowserContextOptions } from 'playwright-core';

/** Screen sizes for tests and the tour, in page pixels. `ratio` is the device pixel ratio. */
export const SHAPES = {
  phone: { width: 360, height: 640, ratio: 2 },
  tall: { width: 360, height: 780, ratio: 2 },
  wide: { width: 780, height: 360, ratio: 2 },
  tablet: { width: 1200, height: 900, ratio: 1 },
} as const;

export type Shape = keyof typeof SHAPES;

export function toShape(name: string): Shape {
  if (name in SHAPES) return name as Shape;
  throw new Error(`No shape '${name}': there are ${Object.keys(SHAPES).join(', ')}`);
}

export function screenOf(shape: Shape): BrowserContextOptions {
  const { width, height, ratio } = SHAPES[shape];
  return { viewport: { width, height }, deviceScaleFactor: ratio, hasTouch: true };
}
