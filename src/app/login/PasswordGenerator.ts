/*
 * Rates passwords with a point system and draws random ones until the same rating accepts one. The
 * levels are compared by their index in `LEVELS`, so that list must stay ordered from weakest to
 * strongest.
 */
import { QVLog } from '../../core/log/QVLog';

const LEVELS = ['TOO_SHORT', 'WEAK', 'MEDIUM', 'STRONG', 'BEST'] as const;

export type PasswordStrength = (typeof LEVELS)[number];

const CONSONANTS = 'qwrtpsdfghjklzxcvbnmQWRTPSDFGHJKLZXCVBNM';
const VOWELS = 'eyuioaEYUIOA';
const DIGITS = '0123456789';
const SPECIAL_SYMBOLS = '!@#$%^&*()-+';
const ATTEMPTS = 300;

/**
 * Brackets, `-` and `+` don't count as symbols here, although the generator may use them. The
 * patterns have no `g` flag, so `test` keeps no position between calls.
 */
const [LOWER, UPPER, DIGIT, SYMBOL] = [/[a-z]/, /[A-Z]/, /\d/, /[!,@#$%^&*?_~]/];

/** Points for a password that matches all patterns of a row. */
const RULES: readonly (readonly [points: number, ...patterns: RegExp[]])[] = [
  [9, LOWER],
  [10, UPPER],
  [10, DIGIT],
  [10, /(?:\d\D*){3}/],
  [10, new RegExp(`.${SYMBOL.source}`, 's')],
  [10, new RegExp(`${SYMBOL.source}.*${SYMBOL.source}`, 's')],
  [7, LOWER, UPPER],
  [7, /[a-z]/i, DIGIT],
  [15, /[a-z\d]/i, SYMBOL],
];

const lengthPoints = ({ length }: string) => (length < 5 ? 7 : length < 8 ? 14 : length < 16 ? 17 : 23);

/** Rates passwords, and proposes random ones. */
export class PasswordGenerator {
  static readonly MIN_PASSWORD_LENGTH = 3;
  static readonly MIN_GENERATED_LENGTH = 8;
  static readonly PASSWORD_LEVELS = LEVELS;

  static checkStrength(text: string): PasswordStrength {
    if (text.length < this.MIN_PASSWORD_LENGTH) return 'TOO_SHORT';
    // '!abcdefg' gets 17 for its length, 9 for lower case and 15 for a letter with a symbol: 41,
    // MEDIUM. 'abcdefg!' gets 10 more for a symbol after the first character: 51, STRONG.
    const total = RULES.reduce(
      (sum, [points, ...patterns]) => (patterns.every(pattern => pattern.test(text)) ? sum + points : sum),
      lengthPoints(text),
    );
    return total <= 30 ? 'WEAK' : total <= 50 ? 'MEDIUM' : total <= 70 ? 'STRONG' : 'BEST';
  }

  /** Returns the first password that is strong enough, or the strongest of all attempts. */
  static generatePassword(special = true, length = 8, minimum: PasswordStrength = 'BEST'): string {
    // The vowels are in the alphabet twice, so each is drawn twice as often as a given digit.
    const alphabet = VOWELS + DIGITS + (special ? SPECIAL_SYMBOLS : '') + VOWELS;
    // Below 8 characters the goal is MEDIUM, whatever `minimum` says.
    const wanted = LEVELS.indexOf(length < this.MIN_GENERATED_LENGTH ? 'MEDIUM' : minimum);
    const pick = (from: string) => from[this.mRandI(0, from.length - 1)];
    // -1 is below every index, so the first attempt always replaces this entry.
    let best = { text: '', level: -1 };
    for (let attempt = 0; attempt < ATTEMPTS; attempt++) {
      const text = Array.from({ length }, (_, at) => pick(at ? alphabet : CONSONANTS)).join('');
      const level = LEVELS.indexOf(this.checkStrength(text));
      if (level >= wanted) return text;
      if (level > best.level) best = { text, level };
    }
    QVLog.error('Password generator failed..', '[PasswordGenerator]');
    return best.text;
  }

  /** Returns a random integer. `from` and `to` are included. */
  static mRandI(from: number, to: number): number {
    // `to` must not be below `from`: a count of 0 makes the limit NaN, and the loop would never
    // end. For a count of 10, the six highest of the 2 ** 32 values are drawn again.
    const count = to - from + 1;
    // Higher numbers are drawn again. Otherwise, low results would be more likely.
    const limit = 2 ** 32 - (2 ** 32 % count);
    for (;;) {
      const drawn = crypto.getRandomValues(new Uint32Array(1))[0]!;
      if (drawn < limit) return from + (drawn % count);
    }
  }
}
