/** What all skeletons have in common. */
export const SpineState = {
  /** Frames in a second, whatever the skeleton was drawn with. */
  FPS: 30,
  /** Shown while nothing plays. */
  STATE_IDLE: 'idle',
  /** Played when none is named. */
  ANIMATION_DEFAULT: 'animation',
} as const;
