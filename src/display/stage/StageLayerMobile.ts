/** The layers of the application, bottom to top. */
export const StageLayerMobile = {
  /** Every page; the only opaque layer. */
  MAIN: 'main',
  /** Shown over an embedded web page. */
  WEB: 'web',
  /** The busy screen and other things above everything. */
  OVERLAY: 'overlay',
} as const;

export type StageLayerMobile = (typeof StageLayerMobile)[keyof typeof StageLayerMobile];
