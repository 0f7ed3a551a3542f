/** How a page or screen takes the place of another. */
export const SwitchPageType = {
  INSTANTLY: 'instantly',
  /** In from the right. */
  FRONT: 'front',
  /** In from the left. */
  BACK: 'back',
  /** The page is made ready, and waits to be told how. */
  MANUAL: 'manual',
} as const;

export type SwitchPageType = (typeof SwitchPageType)[keyof typeof SwitchPageType];
