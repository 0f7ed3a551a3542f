/** The kinds of rows that a tooltip can show. */
export const ToolTipItemType = {
  TEXT: 'text',
  EMOTION_TEXT: 'emotionText',
  VALUE_LABEL: 'valueLabel',
  SEPARATOR: 'separator',
  EMPTY: 'empty',
  CLASS: 'class',
} as const;

export type ToolTipItemType = (typeof ToolTipItemType)[keyof typeof ToolTipItemType];

/** A row of a tooltip; what the tooltip does not read itself becomes a property of the row's component. */
export interface ToolTipItem {
  readonly type: ToolTipItemType;
  readonly [property: string]: unknown;
}

const LOCALE_KEY = 'STR_';

/** The label template of a hint, which may be a locale key. */
export const hintTemplate = (hint: string): string =>
  hint.startsWith(LOCALE_KEY) ? `{locale|${hint}}` : hint;

/** A tooltip of one text. */
export const textToolTip = (dataLabel: string): ToolTipItem[] => [
  { type: ToolTipItemType.TEXT, dataLabel, multiline: true, isAutoSize: true, textStyle: 'hint' },
];
