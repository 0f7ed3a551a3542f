/** The modifiers of money and number formats: "name=value" or a bare name. */
export const FormatModifierCurrency = {
  /** A short form with a postfix, when it loses no digit. */
  LARGE: 'large',
  /** Decimals of a conversion; below 0 means 2. */
  ROUND: 'round',
  POCKET: 'pocket',
  /** A `DisplayType`; "blinds" is followed by ":" and the big blind. */
  DISPLAY: 'display',
  /** From this value on a plain number is shown in its simple short form. */
  THRESHOLD: 'threshold',
  /** The `RoundType` of a conversion. */
  ROUND_TYPE: 'roundType',
  CUT_FRACTION: 'cutFraction',
  /** Stacks: a short form modifier for each value, separated like the values … */
  VALUE_LARGES: 'valueLarges',
  /** … and a text format for each. */
  VALUE_FORMATS: 'valueFormats',
  HIDE_CURRENCY: 'hideCurrency',
  /** From what is shown back into the wallet of the amount. */
  REVERSE_CONVERT: 'reverseConvert',
  CUT_ZERO_INTEGER: 'cutZeroInteger',
  TRIM_TRAILING_ZEROS: 'trimTrailingZeros',
  /** A short form with a postfix that may cut digits, then marked by "+". */
  LARGE_WITH_LOSSES: 'largeWithLosses',
  DECIMAL_SEPARATOR: 'decimalSeparator',
  FRACTION_PRECISION: 'fractionPrecision',
  THOUSAND_SEPARATOR: 'thousandSeparator',
  /** The wallet that the player chose for display does not apply. */
  IGNORE_SETTINGS_MODE: 'ignoreSettingsMode',
  FRACTION_PRECISION_FULL: 'fractionPrecisionFull',
} as const;

export const DisplayType = { CLIENT: 'client', NONE: 'none', BLINDS: 'blinds' } as const;
