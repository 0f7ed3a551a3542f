/** An address or a JSON text for the log: a one-time code logs its holder in. */
export const withoutOtp = (text: string): string =>
  text.replace(/\b(otp=)[^&#\s"']*|("otp":\s*")[^"]*/gi, '$1$2');
