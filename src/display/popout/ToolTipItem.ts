export const ToolTipItemType = {
  TEXT: 'text',
  EMOTION_TEXT: 'emotionText',
  VALUE_LABEL: 'valueLabel',
  SEPARATOR: 'separator',
  EMPTY: 'empty',
  CLASS: 'class',
} as const;

export type ToolTipItemType = (typeof ToolTipItemType)[keyof typeof ToolTipItemType];

/** Row of a tooltip. Fields that the tooltip doesn't use itself are set on the component of the row. */
export interface ToolTipItem {
  readonly type: ToolTipItemType;
  readonly [property: string]: unknown;
}

const LOCALE_KEY = 'STR_';

/** Returns the label template of a hint. The hint may be a locale key. */
export const hintTemplate = (hint: string): string =>
  hint.startsWith(LOCALE_KEY) ? `{locale|${hint}}` : hint;

/** Returns the rows of a tooltip that only has a text. */
export const textToolTip = (dataLabel: string): ToolTipItem[] => [
  { type: ToolTipItemType.TEXT, dataLabel, multiline: true, isAutoSize: true, textStyle: 'hint' },
];
