/** Ways to draw texts. */
export const RenderStrategy = {
  BITMAP: 'bitmap',
  MIXED: 'mixed',
  MSDF: 'msdf',
} as const;

export type RenderStrategy = (typeof RenderStrategy)[keyof typeof RenderStrategy];
