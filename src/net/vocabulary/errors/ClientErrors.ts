// The errors of the web services: the codes of each kind, and the response with its fields.
type Code<T extends { code: object }> = T['code'][keyof T['code']];

/**
 * An identifier cannot start with a digit, hence the underscores in the keys. The values are
 * texts, so compare with '1001' and not 1001. `as const` keeps them as literals, without which the
 * type of the code would be any string.
 */
export const ClientError = {
  code: {
    _1001: '1001',
    _1002: '1002',
    _1003: '1003',
    _1004: '1004',
    _1005: '1005',
    _1006: '1006',
    _1007: '1007',
    _1008: '1008',
    _1009: '1009',
    _1010: '1010',
    _1012: '1012',
    _1013: '1013',
    _1016: '1016',
    _1017: '1017',
    _1018: '1018',
    _1019: '1019',
    _1020: '1020',
    _1021: '1021',
    _1022: '1022',
    _1024: '1024',
    _1025: '1025',
    _1026: '1026',
    _2000: '2000',
    _3003: '3003',
    _3127: '3127',
    OBJECT_NOT_FOUND: 'OBJECT_NOT_FOUND',
    GAME_RESTRICTION_LIMIT_EXCEEDED: 'GAME_RESTRICTION_LIMIT_EXCEEDED',
    INTERRUPTED_GAME: 'INTERRUPTED_GAME',
    CASINO_GAME_ERROR: 'CASINO_GAME_ERROR',
  },
} as const;

/**
 * Shares its name with the constant above. Types and values have separate namespaces, so one
 * import gives both.
 */
export interface ClientError {
  /**
   * Follows the constant: a code added there is allowed here too.
   */
  code: Code<typeof ClientError>;
  description?: string;
}

export const ClientErrorRetryLater = {
  code: {
    _1023: '1023',
  },
} as const;

export interface ClientErrorRetryLater {
  code: Code<typeof ClientErrorRetryLater>;
  /** In seconds. */
  nextRetry: number;
  /** "{0}" is the placeholder for the waiting time. */
  description?: string;
}

/**
 * The kinds of the second factor stand beside `code` and not in it, so they do not become error
 * codes.
 */
export const ClientErrorTwoFa = {
  code: {
    _3000: '3000',
    _3006: '3006',
    _3007: '3007',
  },
  twoFaType: { SMS: 'SMS', TOTP: 'TOTP', EMAIL: 'EMAIL' },
} as const;

export interface ClientErrorTwoFa {
  code: Code<typeof ClientErrorTwoFa>;
  /**
   * One of the three values of the constant. It can be missing, so handle undefined.
   */
  twoFaType?: (typeof ClientErrorTwoFa.twoFaType)[keyof typeof ClientErrorTwoFa.twoFaType];
}

export const ClientErrorWithTime = {
  code: {
    _1014: '1014',
    _1015: '1015',
  },
} as const;

export interface ClientErrorWithTime {
  /**
   * Decides how to read `time`, so check it before using that number.
   */
  code: Code<typeof ClientErrorWithTime>;
  /** With "1014", the waiting time in milliseconds. With "1015", a date. */
  time?: number;
}

export const ClientErrorWithTmpPassword = {
  code: {
    _1011: '1011',
  },
} as const;

export interface ClientErrorWithTmpPassword {
  code: Code<typeof ClientErrorWithTmpPassword>;
  /** The length of the new password. */
  minLength: number;
  maxLength: number;
}

export const ClientValidationError = {
  code: {
    FIELD_VALIDATION: 'FIELD_VALIDATION',
  },
} as const;

export interface ClientValidationError {
  code: Code<typeof ClientValidationError>;
  /**
   * Unlike the description of a ClientError, the one of an item is required.
   */
  items: { description: string }[];
}
