/** A rule of the style sheet that changes one property with the stage's scale or the text's size. */
export interface TextResizeRule {
  /** "byCoef", "linearScale" or "linearSize". */
  readonly type: string;
  readonly propertyToChange: string;
  readonly min?: number | undefined;
  readonly max?: number | undefined;
  readonly coef?: number | undefined;
  readonly links?:
    readonly { readonly value?: string | undefined; inRange(value: number): boolean }[] | undefined;
}

/**
 * How a text is drawn. A field has one style for its whole text (the default style), and each symbol may carry a
 * custom style of its own over it. A key that is absent or undefined is not set.
 */
export interface TextStyle {
  fontName?: string | undefined;
  size?: number | undefined;
  color?: number | undefined;
  alpha?: number | undefined;
  bold?: boolean | undefined;
  italic?: boolean | undefined;
  underline?: boolean | undefined;
  resizeConfig?: readonly TextResizeRule[] | undefined;

  // Of a field's own style only.
  align?: string | undefined;
  lineSpacing?: number | undefined;
  letterSpacing?: number | undefined;
  selectable?: boolean | undefined;
  wordWrap?: boolean | undefined;
  autoScale?: boolean | undefined;
  filtersConfig?: readonly object[] | undefined;
  /** Lowered step by step while a field shrinks its text to fit. */
  sizeModifierAutoScale?: number | undefined;

  // Of custom styles only.
  sizeModifier?: number | undefined;
  strike?: boolean | undefined;
  subscript?: boolean | undefined;
  superscript?: boolean | undefined;
  /** Index of the link the symbol belongs to; -1 after a link. */
  linkIndex?: number | undefined;
  listItemIndent?: number | undefined;
  /** Number of the next list item; -1 for a bullet. */
  nextListItemMark?: number | undefined;
  /** "all", or the ids of processors, separated by "|", that leave the symbol alone. */
  specialSymbolsForbiddenProcessors?: string | undefined;
}

/** A copy that holds only the keys that are set. */
export function copyTextStyle(style: TextStyle | undefined): TextStyle {
  const copy: Record<string, unknown> = {};
  for (const key in style) {
    const value = style[key as keyof TextStyle];
    if (value !== undefined) copy[key] = value;
  }
  return copy;
}
