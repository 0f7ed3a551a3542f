/** Types of pack entries, loaded resources and downloaded files. */
export const ResourceType = {
  JSON: 'json',
  XML: 'xml',
  TYPE_DYNAMIC_ATLAS: 'dynamicAtlas',
  ATLAS: 'atlas',
  IMAGE: 'image',
  VECTOR_BUNDLE: 'vectorBundle',
  VECTOR_IMAGE: 'vectorImage',
  LOTTIE: 'lottie',
  GIF: 'gif',
  APNG: 'apng',
  WEBP: 'webp',
  FONT: 'font',
  MSDF_FONT: 'MSDFfont',
  SOUND: 'sound',
  BACKGROUND_SOUND: 'backgroundSound',
  ZIP: 'zip',
} as const;

/**
 * Union of the string values in the object above, such as 'atlas' or 'MSDFfont', so a new entry
 * there widens this type without a second edit.
 */
export type ResourceType = (typeof ResourceType)[keyof typeof ResourceType];
