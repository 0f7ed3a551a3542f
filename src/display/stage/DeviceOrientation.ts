/**
 * Names the orientations of the stage, as values and as a type.
 */
export const DeviceOrientation = {
  LANDSCAPE: 'Landscape',
  PORTRAIT: 'Portrait',
  NONE: 'None',
} as const;

export type DeviceOrientation = (typeof DeviceOrientation)[keyof typeof DeviceOrientation];
