/** Splits "Full house, queens over threes, 78%" into "Full house" and ", 78%". */
const PARTS = /^([^,]*)(?:, .*?)??((?:, (?:<b>)?[\d.]+%.*)?)$/;
/** Average width of a letter at the smallest readable size. */
const LETTER = 7;

/**
 * Shortens the name of a hand to fit the width, but keeps the chance to win. Without a width, keeps all words
 * of the kind.
 */
export function shortHand(text: string, width = 0): string {
  const [, kind, chance = ''] = (!text.includes('{') && PARTS.exec(text)) || [];
  if (!kind) return text;
  const room = width ? Math.floor(width / LETTER) - chance.replace(/<.*?>/g, '').length : Infinity;
  return (kind.length > room ? `${kind.slice(0, room).replace(/ \S*$/, '')}…` : kind) + chance;
}
