/** The prefix tests with which data paths and named patterns are parsed; both look past a leading "!". */
export class FormattingAbbreviations {
  static hasAbbreviation(text: string, ...prefixes: readonly string[]): boolean {
    const start = text.startsWith('!') ? 1 : 0;
    return prefixes.some(prefix => text.startsWith(prefix, start) && text.length - start > prefix.length);
  }

  /** The text without the first prefix that it begins with; a leading "!" stays. */
  static cutAbbreviation(text: string, ...prefixes: readonly string[]): string {
    const prefix = prefixes.find(prefix => FormattingAbbreviations.hasAbbreviation(text, prefix));
    if (prefix === undefined) return text;
    return text.startsWith('!') ? `!${text.slice(prefix.length + 1)}` : text.slice(prefix.length);
  }
}
