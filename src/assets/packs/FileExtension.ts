/** Extensions that are added to the names of pack entries. */
export const FileExtension = {
  JSON: '.json',
  PNG: '.png',
  FNT: '.fnt',
  XML: '.xml',
  ZIP: '.zip',
  SVG: '.svg',
} as const;
