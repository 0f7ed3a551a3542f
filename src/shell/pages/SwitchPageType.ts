/** Animation from one page or screen to the next. */
export const SwitchPageType = {
  INSTANTLY: 'instantly',
  /** The new view slides in from the right. */
  FRONT: 'front',
  /** The new view slides in from the left. */
  BACK: 'back',
  /** The page is prepared, and waits for a call that sets the animation. */
  MANUAL: 'manual',
} as const;

export type SwitchPageType = (typeof SwitchPageType)[keyof typeof SwitchPageType];
