/** Modifiers of money and number formats: "name=value" or only a name. */
export const FormatModifierCurrency = {
  /** Uses a short form with a postfix if no digit is lost. */
  LARGE: 'large',
  /** Number of decimals after a conversion. Below 0 means 2. */
  ROUND: 'round',
  POCKET: 'pocket',
  /** A `DisplayType`. After "blinds" follow ":" and the big blind. */
  DISPLAY: 'display',
  /** From this value on, a plain number is shown in its simple short form. */
  THRESHOLD: 'threshold',
  /** `RoundType` of a conversion. */
  ROUND_TYPE: 'roundType',
  CUT_FRACTION: 'cutFraction',
  /** For stacks: a short-form modifier for each value, with the same separator as the values. */
  VALUE_LARGES: 'valueLarges',
  /** For stacks: a text format for each value, with the same separator as the values. */
  VALUE_FORMATS: 'valueFormats',
  HIDE_CURRENCY: 'hideCurrency',
  /** Converts from the shown wallet back to the wallet of the amount. */
  REVERSE_CONVERT: 'reverseConvert',
  CUT_ZERO_INTEGER: 'cutZeroInteger',
  TRIM_TRAILING_ZEROS: 'trimTrailingZeros',
  /** Uses a short form with a postfix even if digits are lost. Marks it with "+" then. */
  LARGE_WITH_LOSSES: 'largeWithLosses',
  DECIMAL_SEPARATOR: 'decimalSeparator',
  FRACTION_PRECISION: 'fractionPrecision',
  THOUSAND_SEPARATOR: 'thousandSeparator',
  /** Ignores the display wallet that the player has chosen. */
  IGNORE_SETTINGS_MODE: 'ignoreSettingsMode',
  FRACTION_PRECISION_FULL: 'fractionPrecisionFull',
} as const;

export const DisplayType = { CLIENT: 'client', NONE: 'none', BLINDS: 'blinds' } as const;
