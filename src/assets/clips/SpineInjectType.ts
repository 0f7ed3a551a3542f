/** How something is put into a slot of a skeleton. */
export const SpineInjectType = {
  /** A texture in place of the slot's picture. */
  TEXTURE: 'texture',
  /** A picture taken of a display object. */
  SCREEN_OBJECT: 'screenObject',
  /** The display object itself. */
  DISPLAY_OBJECT: 'displayObject',
} as const;
export type SpineInjectType = (typeof SpineInjectType)[keyof typeof SpineInjectType];
