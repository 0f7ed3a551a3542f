/** Units of style lengths. */
export const Measure = {
  SCALABLE_PIXEL: 'sp',
  HAIR_LINE: 'hl',
  /** Also the first character of "%w" and "%h". */
  PERCENT: '%',
  SPACE: 'space',
} as const;
