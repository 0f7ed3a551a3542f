/** The atlases that are filled while the client runs. */
export const AtlasName = {
  SVG: 'svg',
  LOTTIE: 'lottie',
  RASTER_ANIMATION: 'rasterAnimation',
  ICONS: 'icons',
  BANNERS: 'banners',
  AVATARS: 'avatars',
  FONTS: 'fonts',
} as const;

export type AtlasName = (typeof AtlasName)[keyof typeof AtlasName];
