/** Layers of the application, from bottom to top. */
export const StageLayerMobile = {
  /** Contains all pages. The only opaque layer. */
  MAIN: 'main',
  /** Above an embedded web page. */
  WEB: 'web',
  /** Contains the loading screen and other elements above everything else. */
  OVERLAY: 'overlay',
} as const;

export type StageLayerMobile = (typeof StageLayerMobile)[keyof typeof StageLayerMobile];
