/** What a lookup of a text format is given. */
export const FormatIdType = {
  /** A style class: "title_text". */
  BY_CLASS: 0,
  /** A style id and a field id. */
  BY_STYLE: 1,
  /** A format name: "title" or "title.text". */
  BY_FORMAT: 2,
} as const;

export type FormatIdType = (typeof FormatIdType)[keyof typeof FormatIdType];
