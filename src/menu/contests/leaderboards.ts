// The tables of a contest, with their columns, rows and cell texts.
import { Screening } from '../../core/xml/Screening';
import type { Prizes } from '../../net/parsers/lobby/PromotionsDataParser.prizes';
import { FormatIds } from '../../net/vocabulary/keys/FormatIds';
import { ContestType } from '../../net/vocabulary/lobby/ContestType';
import { ContestInfo } from '../../sessions/lobby/promotions/ContestInfo';
import { dateText, type PrizeFormats, prizeTexts } from '../../sessions/lobby/promotions/contestTexts';
import { cardsText } from './contestLines';

/**
 * Raw values by field name. They stay unformatted until cellText turns one into a label template.
 */
export type BoardRow = Readonly<Record<string, unknown>>;
/**
 * In each board built here the percents add up to 100, so a column that is added or dropped needs
 * the others adjusted.
 */
export type Column = readonly [field: string, percent: number];

export interface Board {
  readonly columns: readonly Column[];
  readonly rows: readonly BoardRow[];
  /** Key of the text for a table without rows. */
  readonly empty: string;
}

/**
 * Text keys by column field. Fields with different data may share a header, as `comment` and
 * `prizes` do.
 */
export const HEADERS: Readonly<Record<string, string>> = {
  number: 'STR_LEADERBOARDS_TICKET',
  ticket: 'STR_LEADERBOARDS_TICKET',
  issueDate: 'STR_CONTEST_LOTTERY_HEADER_ISSUE_DATE',
  drawDate: 'STR_CONTEST_LOTTERY_HEADER_DRAW_DATE',
  place: 'STR_LEADERBOARDS_PLACE',
  nickname: 'STR_LEADERBOARDS_PLAYER',
  points: 'STR_LEADERBOARDS_POINTS',
  hhbCards: 'STR_LEADERBOARDS_COMBINATION',
  comment: 'STR_LEADERBOARDS_PRIZE',
  prizes: 'STR_LEADERBOARDS_PRIZE',
};

const PRIZE_FORMATS: PrizeFormats = {
  money: FormatIds.MONEY_TEXT,
  ticket: FormatIds.TICKET_TEXT,
  cpLevel: FormatIds.CP_LEVEL_TEXT,
  offlinePrize: FormatIds.OFFLINE_PRIZE_TEXT,
  randomPrize: FormatIds.RANDOM_PRIZE_TEXT,
  flatAmount: '',
  upgradeCpLevel: '',
};

const plain = (text: unknown) => Screening.convertRawString(text);
/**
 * Object.entries keeps the order in which the widths are written, so that order is also the order
 * of the columns. The rows are passed on without a copy.
 */
const board = (
  rows: readonly object[],
  widths: Record<string, number>,
  empty = 'STR_LEADERBOARDS_NO_PARTICIPANTS',
): Board => ({
  rows: rows as BoardRow[],
  columns: Object.entries(widths),
  empty,
});

/** Returns the player's tickets whose digits begin with the search text. Highlights that text. */
export function ticketsBoard(
  { myTicketsList = [], lotteryPrefix = '#' }: ContestInfo,
  search: string,
): Board {
  // The prefix counts a leading "#" that ticket numbers don't have. For "#AB-" the digits start at
  // index 3, and for the default "#" at index 0.
  const series = lotteryPrefix.length - 1;
  // Length of the part to highlight, series included. It is 0 without a search text, so the whole
  // number then goes into the plain part.
  const marked = search ? series + search.length : 0;
  const rows = myTicketsList
    .filter(({ number }) => number.startsWith(search, series))
    .map(({ number, issueDate }) => {
      // Cuts the raw number first and converts each piece afterwards, so the offsets count the
      // number's own characters. For "AB-1234" and the search "12", `marked` is 3 + 2 = 5, which
      // gives "#AB-12" highlighted and "34" plain.
      const start = `#${plain(number.slice(0, marked))}`;
      const match = search ? `{format|${start}|cellContestLeaderboardListInternalText.lotteryMatch}` : start;
      return { number: match + plain(number.slice(marked)), issueDate };
    });
  return board(rows, { number: 50, issueDate: 50 }, '');
}

/** With `history`, returns the payouts of a cash drop instead of the winners. */
export function resultsBoard(info: ContestInfo, history: boolean): Board {
  const { winners, hidePrizes } = info;
  // The order of these checks decides the table when several flags are set: a lottery wins over
  // both kinds of cash drop, and those win over the contest type. `history` matters only for
  // isCashdropV2.
  if (info.isLottery)
    return board(info.lotteryWinners, { ticket: 25, nickname: 25, comment: 25, drawDate: 25 });
  if (info.isCashdropV2 && history)
    return board(info.historyPayout, { drop: 75, dropDate: 25 }, 'STR_CONTEST_NO_DROPS');
  if (info.isCashdropV2) return board(winners, { nickname: 30, prizes: 70 }, 'STR_CONTEST_NO_WINNERS_YET');
  if (info.isCashdrop) return board(winners, { nickname: 35, prizes: 65 });
  if (info.type === ContestType.HHB)
    return board(
      winners,
      hidePrizes
        ? { place: 18, nickname: 29, hhbCards: 53 }
        : { place: 18, nickname: 20, hhbCards: 35, prizes: 27 },
    );
  return board(
    winners,
    hidePrizes
      ? { place: 18, nickname: 47, points: 35 }
      : { place: 18, nickname: 25, points: 20, prizes: 37 },
  );
}

/** Returns a label template. It is empty for an empty cell. */
export function cellText(row: BoardRow, field: string, runtimeOffset: number): string {
  // A value under the field's name plus "Format" wins over the raw one, for example `pointsFormat`
  // over `points`. Only null or undefined falls back, so an empty string there gives an empty
  // cell.
  const value = row[`${field}Format`] ?? row[field];
  // Zero is not empty: 0 points go on to the switch and become "{number|0}".
  if (value === undefined || value === '' || Number.isNaN(value)) return '';
  switch (field) {
    case 'hhbCards':
      return cardsText(value as string);
    case 'drawDate':
      return dateText(Number(value));
    case 'issueDate':
      return `{date|DF_dateLottery|${Number(value)}}`;
    case 'ticket':
      return `#${plain(value)}`;
    case 'points':
      // Keeps -1 as literal text, outside the number format. Other points are rounded down, so 7.9
      // gives "{number|7}".
      return value === -1 ? '-1' : `{number|${Math.floor(Number(value))}}`;
    case 'prizes':
      // Puts each prize on its own line and drops empty texts, which would leave blank lines.
      return prizeTexts(value as Prizes, PRIZE_FORMATS, runtimeOffset)
        .filter(Boolean)
        .join('\n');
    default:
      return String(value as string);
  }
}
