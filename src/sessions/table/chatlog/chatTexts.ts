// Builds the lines of a table's chat. They are label templates with sections that the views expand.
import { Screening } from '../../../core/xml/Screening';
import { Lang } from '../../../format/locale/Lang';

export const ChatMessageLevel = {
  INFO: 'INFO',
  PLAYER: 'PLAYER',
  DEALER: 'DEALER',
  SUMMARY: 'SUMMARY',
  ADMIN: 'ADMIN',
  /** The first line of a hand. */
  ETCH: 'handEtch',
} as const;

export type ChatMessageLevel = (typeof ChatMessageLevel)[keyof typeof ChatMessageLevel];
export type MessageLevel = Exclude<ChatMessageLevel, typeof ChatMessageLevel.ETCH>;

export interface ChatLine {
  id: number;
  level: ChatMessageLevel;
  simpleText: string;
  /** The setting that hides the line. */
  hideIf?: string;
  /** True if the player wrote the line. */
  me?: boolean;
}

/** A line that has no id yet. */
export type NewLine = Omit<ChatLine, 'id'>;

/**
 * The format for each level. Authors and time stamps have the same format name, with "Author" or "Timestamp" at the
 * end.
 */
export const LEVEL_FORMATS: Readonly<Record<MessageLevel, string>> = {
  INFO: 'levelInfo',
  PLAYER: 'levelPlayer',
  DEALER: 'levelDealer',
  SUMMARY: 'levelSummary',
  ADMIN: 'levelAdmin',
};

export const unit = (...parts: readonly (string | number)[]): string => `{${parts.join('|')}}`;
export const setFormat = (text: string, format: string): string => unit('format', text, format);
export const selected = (text: string): string => setFormat(text, 'selection');
export const section = (flag: string, text: string, shown = true): string =>
  `{{${shown ? '#' : '^'}${flag}}}${text}{{/${flag}}}`;

export function produceMessage(text: string, level: MessageLevel, time: number): string {
  const format = LEVEL_FORMATS[level];
  const stamp = setFormat(`[${unit('date', '#timeFull', Math.round(time))}]`, `${format}Timestamp`);
  let author = '';
  if (level === ChatMessageLevel.DEALER) {
    const word = setFormat(`${Lang.lang('STR_CHAT_DEALER')}:`, `${format}Author`);
    author = `${section('showDealerChip', '(dealer)')}${section('showDealerChip', word, false)} `;
  }
  // Use join instead of +: the engine would keep all parts of a sum in memory, for thousands of lines.
  return [
    section('showTimeStamp', stamp),
    section('showTimeStamp', ' '),
    author,
    setFormat(text, format),
  ].join('');
}

/** Prevents line breaks at the spaces of a name. */
export const screenPlayerName = (name: string | undefined): string =>
  name ? `<text>${name.replace(/\s/g, '\u00a0')}</text>` : '';

/**
 * Returns the author of a line. It has its own format, so that no player can type a line that looks like another
 * player's.
 */
export const authorOf = (name: string): string =>
  setFormat(`${name}: `, `${LEVEL_FORMATS[ChatMessageLevel.PLAYER]}Author`);

/** Escapes a text that a player typed: markup, templates and service symbols are shown as plain text. */
export const typed = (text: string | null | undefined): string =>
  `<text excludeProcessors='serviceBMP'>${Screening.convertRawString(Screening.encodeXMLSymbols(text))}</text>`;

/**
 * Returns a text of the locale and replaces its placeholders in order. Bold and double placeholders count as plain
 * ones.
 */
export function fill(key: string, ...items: readonly (string | number)[]): string {
  let index = 0;
  return Lang.lang(key)
    .replace(/<b%\w>/g, '%s')
    .replace(/%[^\Ws]%\w/g, '%s')
    .replace(/%s/g, place => String(items[index++] ?? place));
}

/** A card code becomes a picture only if its rank is a capital letter, but some servers send small ones. */
const cardCode = (value: string): string =>
  value.replace(/\W/g, '').replace(/^[akqjt](?=[dhcs]$)/, rank => rank.toUpperCase());

export const getCards = (cards: readonly { value: string }[] | null | undefined): string =>
  cards ? `\n${cards.map(({ value }) => `${cardCode(value)} `).join('')} ` : '';

export const formatPot = (pot: number): string => selected(`#${pot}`);
