/**
 * Removes one-time codes from an address or a JSON text for the log, because anyone can log in with such a
 * code.
 */
export const withoutOtp = (text: string): string =>
  text.replace(/\b(otp=)[^&#\s"']*|("otp":\s*")[^"]*/gi, '$1$2');
