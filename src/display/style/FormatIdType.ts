/** Ways to find a text format. */
export const FormatIdType = {
  /** By style class: "title_text". */
  BY_CLASS: 0,
  /** By style id and field id. */
  BY_STYLE: 1,
  /** By format name: "title" or "title.text". */
  BY_FORMAT: 2,
} as const;

export type FormatIdType = (typeof FormatIdType)[keyof typeof FormatIdType];
