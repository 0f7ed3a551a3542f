/** Class of a device, by screen size. */
export const DeviceType = {
  PHONE: 'phone',
  NOTE: 'note',
  TAB: 'tab',
  PAD: 'pad',
  DESKTOP: 'desktop',
} as const;

export type DeviceType = (typeof DeviceType)[keyof typeof DeviceType];

/** All device types, smallest first. Names of resources contain them as tokens. */
export const DEVICE_TYPES: readonly DeviceType[] = Object.values(DeviceType);
