// The texts of contests.
import { Screening } from '../../../core/xml/Screening';
import { ComplexFormat } from '../../../format/ComplexFormat';
import { PLURALS_BY_DIGITS } from '../../../format/FormatModuleLang';
import { FormatService } from '../../../format/FormatService';
import { Lang } from '../../../format/locale/Lang';
import type { ContestDetails } from '../../../net/parsers/lobby/PromotionsDataParser.contests';
import type { Prizes } from '../../../net/parsers/lobby/PromotionsDataParser.prizes';
import { FormatIds } from '../../../net/vocabulary/keys/FormatIds';
import { ContestStatus } from '../../../net/vocabulary/lobby/ContestStatus';
import { ContestType } from '../../../net/vocabulary/lobby/ContestType';

/**
 * `history` is optional in the details, so it's made non-null before the type of one drop is taken
 * from its list.
 */
export type Drop = NonNullable<ContestDetails['history']>['dropHistory'][number];

interface Ending {
  readonly status: string;
  readonly isLottery: boolean;
  readonly isCashdrop: boolean;
  readonly endDate: number;
  readonly drawDate?: number | undefined;
}

/**
 * Money types for which `wonPrizes` looks for an unpaid counterpart. Paid money of the other types
 * stands alone.
 */
const ADDED_MONEY = ['CASH', 'BM', 'GB', 'TM'];
/**
 * Both the display order and a filter: `wonPrizes` picks money type by type from this list, so a
 * type missing here isn't shown.
 */
const MONEY_ORDER = [...ADDED_MONEY, 'Ticket', 'CpLevel', 'OfflinePrize', 'RandomPrize'];

/** Returns the number of the plural form of "players" for a count. */
export function playersForm(players: number): 1 | 2 | 3 {
  // These languages distinguish just one and many, so form 2 isn't used for them.
  if (!PLURALS_BY_DIGITS.includes(Lang.locale)) return players === 1 ? 1 : 3;
  const digit = players % 10;
  // The last two digits are tested before the last one decides: 112 ends in 12 and gives 3, while
  // 22 gives 2 and 21 gives 1.
  if ((players % 100 >= 5 && players % 100 <= 19) || digit === 0 || digit > 4) return 3;
  return digit === 1 ? 1 : 2;
}

export function dropText({ prize, prizeWallet, players: count }: Drop, number: number): string {
  // A count that isn't a number becomes 0, because `Math.trunc` gives NaN for it and NaN is falsy.
  const players = Math.trunc(count) || 0;
  let template = `{locale|STR_CONTEST_NO_WINNERS|${number}}`;
  // A prize decides first, whatever the number of players. Without a prize, a positive count gives
  // the draw text, and a count of 0 keeps the text about no winners.
  if (prize > 0) {
    const paid = `{locale|STR_CONTEST_PAID_PLAYER${players > 1 ? 'S' : ''}}`;
    template = `{locale|STR_CONTEST_HISTORY_DROP|${number}|{currency|${prize}|${prizeWallet}}|${players}} ${paid}`;
  } else if (players > 0) {
    template = `{locale|STR_CONTEST_DRAW_ON} ${number}: ${players} {locale|STR_CONTEST_WIN_PLAYER_${playersForm(players)}}`;
  }
  return ComplexFormat.getLabel(template);
}

export function resultsText({ type, myResults }: ContestDetails): string {
  const points = Math.trunc(myResults?.points || 0);
  const place = myResults?.place || 0;
  if (type === ContestType.LOTTERY) {
    return points > 0
      ? `{locale|STR_CONTEST_MY_RESULTS_TICKETS|{number|${points}}}`
      : '{locale|STR_CONTEST_LOTTERY_NO_TICKETS}';
  }
  // This type needs no points once there is a place. With place 0 it falls through to the general
  // rule below.
  if (type === ContestType.HHB && place) return `{locale|STR_CONTEST_MY_RESULTS_PLACE|${place}}`;
  // Zero points normally give an empty text, but CASH_DROP_V2 shows its place and points even
  // then, as long as there are results.
  if (!myResults || !(points > 0 || type === ContestType.CASH_DROP_V2)) return '';
  return `{locale|STR_CONTEST_MY_RESULTS_PLACE|{number|${place}}} | {locale|STR_CONTEST_MY_RESULTS_POINTS|{number|${points}}}`;
}

/** Returns the text of a prize for a label template. Special characters in its name are escaped. */
export const prizeText = (id: string, prize: object, runtimeOffset: number): string =>
  Screening.convertRawString(FormatService.format(id, prize, runtimeOffset), true);

/** The format of each kind of prize, in display order. Empty for kinds that aren't shown. */
export type PrizeFormats = Readonly<Record<keyof Prizes, string>>;

/**
 * The key order of `formats` sets the order of the kinds, and an empty format id drops a whole
 * kind. `except` compares objects by identity, so callers must pass the same objects, not equal
 * copies.
 */
export const prizeTexts = (
  prizes: { readonly [Kind in keyof Prizes]: readonly object[] | undefined },
  formats: PrizeFormats,
  runtimeOffset: number,
  except?: ReadonlySet<object>,
): string[] =>
  Object.entries(formats).flatMap(([kind, id]) =>
    (prizes[kind as keyof Prizes] ?? [])
      .filter(prize => id && !except?.has(prize))
      .map(prize => prizeText(id, prize, runtimeOffset)),
  );

/** The player's prizes, as label templates: at most one paid prize, and the unpaid ones of the same kind. */
export interface WonPrize {
  /**
   * Empty if the entry stands for an unpaid prize without a paid one beside it.
   */
  readonly paid: string;
  readonly unpaid: readonly string[];
}

const WON: PrizeFormats = {
  money: FormatIds.MONEY_TEXT,
  ticket: FormatIds.TICKET_TEXT,
  randomPrize: FormatIds.RANDOM_PRIZE_TEXT,
  offlinePrize: FormatIds.OFFLINE_PRIZE_TEXT,
  flatAmount: '',
  cpLevel: '',
  upgradeCpLevel: '',
};

/** Returns an entry for each paid prize, then one for each other unpaid prize. */
export function wonPrizes(paid: Prizes, unpaid: Prizes, runtimeOffset: number): WonPrize[] {
  // Unpaid prizes already shown beside a paid one. `won` fills this set and the pass over the rest
  // skips its members.
  const merged = new Set<object>();
  const won = (id: string, prize: object, owed: readonly (object | undefined)[] = []) => {
    // A failed search passes `[undefined]`, which is dropped here.
    const found = owed.filter(other => other !== undefined);
    for (const other of found) merged.add(other);
    const texts = found.map(other => prizeText(id, other, runtimeOffset));
    return { paid: prizeText(id, prize, runtimeOffset), unpaid: texts.filter(Boolean) };
  };
  // Filtering keeps the original objects, which the identity check against `merged` depends on.
  const ordered = ({ money = [] }: Prizes) =>
    MONEY_ORDER.flatMap(type => money.filter(prize => prize.type === type));
  // Must be built before `rest`, because building it fills `merged`. All unpaid random prizes go
  // beside each paid one: paid a and b with unpaid c give a+c and b+c.
  const told = [
    ...ordered(paid).map(prize => {
      // Both type and wallet must match, so unpaid EUR isn't put beside paid USD. It then gets its
      // own entry from `rest`.
      const same = unpaid.money?.find(({ type, wallet }) => type === prize.type && wallet === prize.wallet);
      return won(WON.money, prize, ADDED_MONEY.includes(prize.type) ? [same] : []);
    }),
    ...(paid.ticket ?? []).map(prize => {
      const same = unpaid.ticket?.find(other => other.tournamentSettingsId === prize.tournamentSettingsId);
      return won(WON.ticket, prize, [same]);
    }),
    ...(paid.randomPrize ?? []).map(prize => won(WON.randomPrize, prize, unpaid.randomPrize)),
  ];
  const rest = prizeTexts({ ...unpaid, money: ordered(unpaid) }, WON, runtimeOffset, merged);
  // Entries whose texts all came out empty are removed.
  return [...told, ...rest.map(text => ({ paid: '', unpaid: text ? [text] : [] }))].filter(
    prize => prize.paid || prize.unpaid.length,
  );
}

/** Returns a date without the year if `yearOf` is in the current year. */
export function dateText(time: number, yearOf = time): string {
  // The year of `yearOf`, not of `time`, selects the format. `endText` passes the end date, so a
  // draw date is shown in the same form as the end date would be.
  const thisYear = new Date(yearOf).getFullYear() === new Date().getFullYear();
  return `{date|${thisYear ? 'DF_dayTime' : 'DF_dayTimeFull'}|${time}}`;
}

/** Returns when a contest ends, or how much time is left. */
export function endText(
  { status, isLottery, isCashdrop, endDate, drawDate }: Ending,
  offset: number,
  dressDate: (text: string) => string,
  dressLeft = dressDate,
): string {
  const dated = (key: string, time: number) => `{locale|${key}} ${dressDate(dateText(time, endDate))}`;
  // Unfinished lotteries and cash drops show a date instead of the time left. A cash drop without
  // a draw date falls back to "after" the end date.
  if (status !== ContestStatus.COMPLETED && (isLottery || isCashdrop))
    return dated(
      isLottery || drawDate ? 'STR_CONTEST_DRAW_ON' : 'STR_CONTEST_DRAW_AFTER',
      drawDate || endDate,
    );
  // Completed lotteries and cash drops also arrive here and get the ended text. Beyond this line
  // the contest is active.
  if (status !== ContestStatus.ACTIVE) return dated('STR_CONTEST_ENDED', endDate);
  const left = `{timeDiv|${endDate}|${offset}|showSeconds|allShort|hideMinutes|usePrefix}`;
  const ends = `{locale|STR_CONTEST_ENDS} ${dressLeft(left)}`;
  // The template carries both the text with the time left and the finished text, along with the
  // end date and the offset.
  return `%DU%1000%{timeUpdate|${ends}|${endDate}|${offset}|${dated('STR_CONTEST_ENDED', endDate)}}`;
}
