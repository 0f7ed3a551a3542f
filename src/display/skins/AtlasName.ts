/** The atlases that are filled while the client runs. Any other name makes an atlas of its own. */
export const AtlasName = {
  /** Vector images, drawn at the size at which they show. */
  SVG: 'svg',
  /** Frames of vector animations. */
  LOTTIE: 'lottie',
  /** Frames of animated images. */
  RASTER_ANIMATION: 'rasterAnimation',
  /** Small images of the server. */
  ICONS: 'icons',
  BANNERS: 'banners',
  AVATARS: 'avatars',
  /** Glyphs. */
  FONTS: 'fonts',
} as const;

export type AtlasName = (typeof AtlasName)[keyof typeof AtlasName];
