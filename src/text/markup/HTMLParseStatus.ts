/** Result of a parsing step. */
export const HTMLParseStatus = {
  PARSING_OK: 0,
  ERROR_UNEXPECTED_TAG_END: 1,
  ERROR_CLOSING_TAG_WITHOUT_OPENING_ONE: 2,
  ERROR_OPENING_AND_CLOSING_TAG_MISMATCH: 3,
  ERROR_UNSUPPORTED_TAG: 4,
  ERROR_UNEXPECTED_NESTED_TAG: 5,
  ERROR_NULL_PARAMETERS: 6,
  ERROR_UNKNOWN_TAG_NAME: 7,
} as const;

/**
 * A union of the numbers 0 to 7. It shares the name of the constant, so one import brings both.
 */
export type HTMLParseStatus = (typeof HTMLParseStatus)[keyof typeof HTMLParseStatus];

/**
 * Keys are the numbers of `HTMLParseStatus`. The values 0 and 7 have no entry and get the generic
 * text.
 */
const MESSAGES: Readonly<Record<number, string>> = {
  1: 'unexpected tag end',
  2: 'closing tag without opening one',
  3: 'opening and closing tag mismatch',
  4: 'unsupported tag',
  5: 'unexpected nested tag inside another tag',
  6: 'some parser parameters are null',
};

export function parseStatusMessage(status: HTMLParseStatus): string {
  return MESSAGES[status] ?? 'generic HTML parser error';
}
