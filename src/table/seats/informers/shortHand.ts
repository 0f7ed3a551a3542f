/** "Full house" and ", 78%" of "Full house, queens over threes, 78%". */
const PARTS = /^([^,]*)(?:, .*?)??((?:, (?:<b>)?[\d.]+%.*)?)$/;
/** What a letter takes at the least size that is still read. */
const LETTER = 7;

/** The kind of a hand, in as many words as the width allows, with its whole chance to win. Without a width all fit. */
export function shortHand(text: string, width = 0): string {
  const [, kind, chance = ''] = (!text.includes('{') && PARTS.exec(text)) || [];
  if (!kind) return text;
  const room = width ? Math.floor(width / LETTER) - chance.replace(/<.*?>/g, '').length : Infinity;
  return (kind.length > room ? `${kind.slice(0, room).replace(/ \S*$/, '')}…` : kind) + chance;
}
