/** What the format "html" leaves out of a text. */
export const FormatModifierHtmlCut = {
  IGNORE_IMAGE_SIZE: 'ignoreImageSize',
  IMAGES: 'cutImages',
  BREAKS: 'cutBreaks',
  COLOR: 'cutColor',
} as const;
