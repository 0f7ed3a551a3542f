/** Converts a text from a configuration or an address to a boolean or a number, if it looks like one. */
export function convertText(text: string): string | number | boolean {
  if (text === 'true' || text === 'false') return text === 'true';
  const number = text.trim() ? Number(text) : NaN;
  return Number.isNaN(number) ? text : number;
}
