/**
 * Screen shapes: a ratio of 1.5 is still square, 1.67 is wide.
 */
export const DeviceAspect = {
  SQUARE: 'square',
  WIDE: 'wide',
} as const;

export type DeviceAspect = (typeof DeviceAspect)[keyof typeof DeviceAspect];
