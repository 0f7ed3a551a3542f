/** Atlases that are filled at run time. Any other name creates a separate atlas. */
export const AtlasName = {
  /** Vector images, drawn at their displayed size. */
  SVG: 'svg',
  /** Frames of vector animations. */
  LOTTIE: 'lottie',
  RASTER_ANIMATION: 'rasterAnimation',
  /** Small images from the server. */
  ICONS: 'icons',
  BANNERS: 'banners',
  AVATARS: 'avatars',
  /** Glyphs of fonts. */
  FONTS: 'fonts',
} as const;

export type AtlasName = (typeof AtlasName)[keyof typeof AtlasName];
