// How the lines of a table's chat are put together. They are label templates with sections that the views expand.
import { Screening } from '../../../core/xml/Screening';
import { Lang } from '../../../format/locale/Lang';

export const ChatMessageLevel = {
  INFO: 'INFO',
  PLAYER: 'PLAYER',
  DEALER: 'DEALER',
  SUMMARY: 'SUMMARY',
  ADMIN: 'ADMIN',
  /** The line that opens a hand. */
  ETCH: 'handEtch',
} as const;

export type ChatMessageLevel = (typeof ChatMessageLevel)[keyof typeof ChatMessageLevel];
export type MessageLevel = Exclude<ChatMessageLevel, typeof ChatMessageLevel.ETCH>;

export interface ChatLine {
  id: number;
  level: ChatMessageLevel;
  simpleText: string;
  /** The setting under which a view may hide the line. */
  hideIf?: string;
  /** The player has written it. */
  me?: boolean;
}

/** A line before the log has numbered it. */
export type NewLine = Omit<ChatLine, 'id'>;

/** The format of a level's messages; those of its authors and time stamps end in "Author" and "Timestamp". */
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
  // Joined, the text is one piece: the log keeps thousands, and a sum would keep all of its parts.
  return [
    section('showTimeStamp', stamp),
    section('showTimeStamp', ' '),
    author,
    setFormat(text, format),
  ].join('');
}

/** A name is never broken over two lines. */
export const screenPlayerName = (name: string | undefined): string =>
  name ? `<text>${name.replace(/\s/g, '\u00a0')}</text>` : '';

/** Who has written a line. In a format of its own, so that nobody can type what looks like the line of another. */
export const authorOf = (name: string): string =>
  setFormat(`${name}: `, `${LEVEL_FORMATS[ChatMessageLevel.PLAYER]}Author`);

/** What somebody typed shows as typed: it is neither markup, nor a template, nor a service symbol. */
export const typed = (text: string | null | undefined): string =>
  `<text excludeProcessors='serviceBMP'>${Screening.convertRawString(Screening.encodeXMLSymbols(text))}</text>`;

/** A text of the locale with its places filled in order; bold and doubled places count as plain ones. */
export function fill(key: string, ...items: readonly (string | number)[]): string {
  let index = 0;
  return Lang.lang(key)
    .replace(/<b%\w>/g, '%s')
    .replace(/%[^\Ws]%\w/g, '%s')
    .replace(/%s/g, place => String(items[index++] ?? place));
}

/** Only with a capital rank does a code become a picture, and not every server writes it so. */
const cardCode = (value: string): string =>
  value.replace(/\W/g, '').replace(/^[akqjt](?=[dhcs]$)/, rank => rank.toUpperCase());

export const getCards = (cards: readonly { value: string }[] | null | undefined): string =>
  cards ? `\n${cards.map(({ value }) => `${cardCode(value)} `).join('')} ` : '';

export const formatPot = (pot: number): string => selected(`#${pot}`);
