/** Tests and removes prefixes of data paths and named patterns. Both methods ignore a leading "!". */
export class FormattingAbbreviations {
  static hasAbbreviation(text: string, ...prefixes: readonly string[]): boolean {
    const start = text.startsWith('!') ? 1 : 0;
    return prefixes.some(prefix => text.startsWith(prefix, start) && text.length - start > prefix.length);
  }

  /** Removes the first matching prefix from a text. Keeps a leading "!". */
  static cutAbbreviation(text: string, ...prefixes: readonly string[]): string {
    const prefix = prefixes.find(prefix => FormattingAbbreviations.hasAbbreviation(text, prefix));
    if (prefix === undefined) return text;
    return text.startsWith('!') ? `!${text.slice(prefix.length + 1)}` : text.slice(prefix.length);
  }
}
