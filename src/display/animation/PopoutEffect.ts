/**
 * Effect names that can stand first in an animation text.
 */
export const PopoutEffect = {
  INSTANTLY: 'instantly',
  FADE: 'fade',
  SLIDE: 'slide',
  SCALE: 'scale',
} as const;
