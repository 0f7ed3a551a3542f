/** Parts that the format "html" can remove from a text. */
export const FormatModifierHtmlCut = {
  IGNORE_IMAGE_SIZE: 'ignoreImageSize',
  IMAGES: 'cutImages',
  BREAKS: 'cutBreaks',
  COLOR: 'cutColor',
} as const;
