/** Rule of the style sheet that changes one property depending on the stage's scale or the text's size. */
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
 * Style of a text. A field has one default style for its whole text. Each symbol may also have a custom
 * style, which overrides it. Missing or undefined keys are not set.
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

  // Only in the style of a field.
  align?: string | undefined;
  lineSpacing?: number | undefined;
  letterSpacing?: number | undefined;
  selectable?: boolean | undefined;
  wordWrap?: boolean | undefined;
  autoScale?: boolean | undefined;
  filtersConfig?: readonly object[] | undefined;
  /** Reduced step by step while a field shrinks its text. */
  sizeModifierAutoScale?: number | undefined;

  // Only in custom styles.
  sizeModifier?: number | undefined;
  strike?: boolean | undefined;
  subscript?: boolean | undefined;
  superscript?: boolean | undefined;
  /** Index of the symbol's link, or -1 after a link. */
  linkIndex?: number | undefined;
  listItemIndent?: number | undefined;
  /** Number of the next list item, or -1 for a bullet. */
  nextListItemMark?: number | undefined;
  /** "all", or ids of processors joined by "|". These processors ignore the symbol. */
  specialSymbolsForbiddenProcessors?: string | undefined;
}

/** Returns a copy with only the keys that are set. */
export function copyTextStyle(style: TextStyle | undefined): TextStyle {
  const copy: Record<string, unknown> = {};
  for (const key in style) {
    const value = style[key as keyof TextStyle];
    if (value !== undefined) copy[key] = value;
  }
  return copy;
}
