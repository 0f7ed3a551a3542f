/** Constants of all skeletons. */
export const SpineState = {
  /** Frames per second, independent of the skeleton's own frame rate. */
  FPS: 30,
  /** Shown while nothing plays. */
  STATE_IDLE: 'idle',
  /** Played if no name is given. */
  ANIMATION_DEFAULT: 'animation',
} as const;
