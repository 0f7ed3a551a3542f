import { FormatIdType } from '../../display/style/FormatIdType';
import { QVStyleSheet } from '../../display/style/QVStyleSheet';
import type { TextFormat } from '../../display/style/textFormat';

export const STYLE_SEPARATOR = '-';
export const MOD_SEPARATOR = '~';
const WORD_DELIMITERS = ' -\'"({[&';

export const CompositeTextMod = {
  LOWERCASE: 'lowercase',
  UPPERCASE: 'uppercase',
  CAPITALIZED_WORDS: 'capitalizedWords',
} as const;

/**
 * Returns the format for a state, such as "title-over", if the description has it. Otherwise returns the
 * plain format.
 */
export function formatForState(
  theme: string,
  component: string,
  format: string,
  state: string,
): TextFormat | undefined {
  const find = (id: string) => QVStyleSheet.getFormat(FormatIdType.BY_STYLE, theme, component, id);
  const special =
    state && !format.includes(STYLE_SEPARATOR) ? find(format + STYLE_SEPARATOR + state) : undefined;
  return special ?? find(format);
}

/** Changes the case of a text, but not of its tags. "uppercase" has priority over other modifiers. */
export function applyModifiers(label: string, modifiers: ReadonlySet<string>): string {
  if (!modifiers.size) return label;
  const upper = modifiers.has(CompositeTextMod.UPPERCASE);
  const lower = modifiers.has(CompositeTextMod.LOWERCASE);
  const capitalized = modifiers.has(CompositeTextMod.CAPITALIZED_WORDS);
  let startsWord = true;
  return label.replace(/<[^>]*>?|./gsu, piece => {
    const first = startsWord;
    const tag = piece.startsWith('<');
    startsWord = tag || WORD_DELIMITERS.includes(piece);
    if (tag) return piece;
    if (upper || (capitalized && first)) return piece.toUpperCase();
    return lower ? piece.toLowerCase() : piece;
  });
}
