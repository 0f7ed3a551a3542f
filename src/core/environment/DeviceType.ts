/** The class of a device, by its size. */
export const DeviceType = {
  PHONE: 'phone',
  NOTE: 'note',
  TAB: 'tab',
  PAD: 'pad',
  DESKTOP: 'desktop',
} as const;

export type DeviceType = (typeof DeviceType)[keyof typeof DeviceType];

/** In the order of size; names of resources carry these as tokens. */
export const DEVICE_TYPES: readonly DeviceType[] = Object.values(DeviceType);
