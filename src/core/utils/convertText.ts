/** The value that a text of a configuration or an address reads as: a boolean, a number or the text itself. */
export function convertText(text: string): string | number | boolean {
  if (text === 'true' || text === 'false') return text === 'true';
  const number = text.trim() ? Number(text) : NaN;
  return Number.isNaN(number) ? text : number;
}
