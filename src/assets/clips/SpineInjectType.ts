/** Ways to put an object into a slot of a skeleton. */
export const SpineInjectType = {
  /** A texture replaces the slot's picture. */
  TEXTURE: 'texture',
  /** A picture of a display object. */
  SCREEN_OBJECT: 'screenObject',
  /** The display object itself. */
  DISPLAY_OBJECT: 'displayObject',
} as const;
export type SpineInjectType = (typeof SpineInjectType)[keyof typeof SpineInjectType];
