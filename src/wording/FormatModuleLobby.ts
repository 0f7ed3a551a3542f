/*
 * Produces texts for balances, tickets, prizes, levels and tournament results in the lobby. Some
 * methods return finished text, while others return templates: units in braces such as
 * {locale|KEY} that are expanded later by ComplexFormat. Because names and other free text end up
 * inside such templates, they pass through screen first, so that their characters aren't read as
 * syntax. Times are compared with the server time, and several texts are shorter or differently
 * styled on mobile.
 */
import { Lang } from '../format/locale/Lang';
import { AppInfo } from '../core/environment/AppInfo';
import type { RankedRecord } from '../net/parsers/table/GameStateDataParser.tournament';
import type { ServerInfo } from '../net/parsers/lobby/LobbyDataParser.answers';
import { LobbyServices } from '../net/parsers/LobbyServices';
import { FormatIds } from '../net/vocabulary/keys/FormatIds';
import { TableTypes } from '../net/vocabulary/tables/TableTypes';
import { TournamentStatusOrder } from '../net/vocabulary/tournaments/TournamentStatusOrder';
import { ComplexFormat } from '../format/ComplexFormat';
import { CurrencyModeTypes } from '../format/money/CurrencyModeTypes';
import { FormatService } from '../format/FormatService';
import { toFlag, toNumber } from '../format/templateValue';
import { serverNow, TimeMeasures } from '../format/time/TimeMeasures';
import type { Balance } from './FormatModuleWindowTitle';
import { FormatTypeTimeEvent } from './FormatUnitTimeEvent';
import { TextModule } from './TextModule';
import { type Cash, locale, money, number, pocketModifier, screen, styled } from './texts';

export const FormatModifierLobby = {
  /** Shows the money in play instead of the available money. */
  IN_GAME: 'inGame',
} as const;

/**
 * An empty or missing nickname means that the payout is announced by the number of winners.
 */
export interface LotteryPayout {
  readonly nickname?: string;
  readonly ticketComment?: string;
  readonly ticketNumber?: string;
  readonly winnersCount?: number | string;
}

export interface TicketPrize {
  readonly numberOfPrizes?: number;
  readonly to?: string;
  readonly tournamentType?: string;
  readonly tournamentStart?: number;
  readonly tournamentStatus?: string;
}

/**
 * Only the two places are required; prizes and names may be missing.
 */
type RankedChange = Pick<RankedRecord, 'placeFrom' | 'placeTo'> & Partial<RankedRecord>;

/**
 * Accepts both the long names and the pocket codes and leads them to the pocket code. Any other
 * type has no entry, so its money is shown without a pocket.
 */
const POCKETS: Readonly<Record<string, string>> = {
  [CurrencyModeTypes.GAME_BONUS]: CurrencyModeTypes.POCKET_GB,
  [CurrencyModeTypes.POCKET_GB]: CurrencyModeTypes.POCKET_GB,
  [CurrencyModeTypes.TOURNAMENT_MONEY]: CurrencyModeTypes.POCKET_TM,
  [CurrencyModeTypes.POCKET_TM]: CurrencyModeTypes.POCKET_TM,
  [CurrencyModeTypes.BONUS]: CurrencyModeTypes.POCKET_BM,
  [CurrencyModeTypes.POCKET_BM]: CurrencyModeTypes.POCKET_BM,
};
/**
 * Only tickets for these types show a start time.
 */
const SCHEDULED: readonly unknown[] = [
  TableTypes.SCHEDULED_TOURNAMENT,
  TableTypes.REMOTE_SCHEDULED_TOURNAMENT,
];

/**
 * Joins the parts to a template unit: ("locale", "STR_BREAK") gives {locale|STR_BREAK}. Undefined
 * parts become empty but keep their position. Free text must be screened before, as a "|" or a
 * brace would change the unit.
 */
const unit = (...parts: unknown[]): string => `{${parts.join('|')}}`;
/**
 * Zero and undefined give no prefix, while 3 gives "3 x ".
 */
const count = (prizes: number | undefined): string => (prizes ? `${prizes} x ` : '');

/** Short texts of the lobby. Some of them are templates that labels expand. */
export class FormatModuleLobby extends TextModule {
  readonly ids = [
    FormatIds.LOTTERY_PAYOUT,
    FormatIds.MONEY_INFO,
    FormatIds.TABLE_INFO_HEADER,
    FormatIds.SERVER_INFO,
    FormatIds.TOURNAMENT_PLAYER_RANKED,
    FormatIds.TICKET_TEXT,
    FormatIds.MONEY_TEXT,
    FormatIds.RANDOM_PRIZE_TEXT,
    FormatIds.OFFLINE_PRIZE_TEXT,
    FormatIds.CP_LEVEL_TEXT,
    FormatIds.TOURNAMENT_TIME,
  ];

  /** Returns a template. */
  lotteryPayout(payout: LotteryPayout, part?: unknown): string {
    const { nickname, ticketNumber = '' } = payout;
    const { mobile } = AppInfo;
    // The style passed in applies on mobile only; desktop uses one style for all values.
    const value = (text: unknown, style = 'selected'): string =>
      unit('format', screen(text), mobile ? style : 'dialogFormats.textValue');
    const ticketId = ticketNumber.startsWith('#') ? ticketNumber : `#${ticketNumber}`;
    const prize = unit('locale', 'STR_LOTTERY_PRIZE', value(payout.ticketComment));
    // A ticket belongs to a single winner, so it is empty without a nickname, also when it is
    // requested as a part.
    const ticket = nickname ? unit('locale', 'STR_LOTTERY_TICKET', value(ticketId)) : '';
    if (part === 'ticketText') return ticket;
    if (part === 'prizeText') return prize;
    const message = nickname
      ? unit('locale', 'STR_LOTTERY_WINNER', value(nickname, 'nick'))
      : unit('locale', 'STR_LOTTERY_WINNERS', value(payout.winnersCount));
    // Dropping empty parts avoids a blank last line when there is no ticket.
    return mobile ? [message, prize, ticket].filter(Boolean).join('\n') : message;
  }

  moneyInfo(
    balance?: Balance,
    hidden?: unknown,
    showTip?: unknown,
    hideTip?: unknown,
    ...modifiers: unknown[]
  ): string {
    const tips = [
      toFlag(hideTip) ? locale('STR_MAINSCREEN_TXT_HIDE_BALANCE') : '',
      toFlag(showTip) ? locale('STR_MAINSCREEN_TXT_SHOW_BALANCE') : '',
    ].join('');
    // The order is part of the result: tips replace the balance, and a hidden balance shows stars
    // even when no balance has arrived yet.
    if (toFlag(hideTip) || toFlag(showTip)) return tips;
    if (toFlag(hidden)) return '*****';
    if (!balance) return '';
    const inGame = modifiers.includes(FormatModifierLobby.IN_GAME);
    return money(inGame ? balance.inPlay : balance.available, { mode: balance.wallet });
  }

  tableInfoHeader(poker?: unknown, windfall?: unknown, table?: string, tournament?: string): string {
    if (!toFlag(poker)) return locale('STR_MAINSCREEN_TXT_GAME_INFORMAION_HEADER');
    // The last resort is a space and not an empty string, so the header always has some content
    // here.
    return toFlag(windfall) ? locale('STR_RECENT_WINNERS') : table || tournament || ' ';
  }

  serverInfo(info: ServerInfo = {}, style?: unknown): string {
    const { playersOnTables = 0, remainingInTournaments = 0, remainingInSitAndGo = 0 } = info;
    const { playersCount = 0, activeTournaments = 0, activeSitAndGo = 0, activeTables = 0 } = info;
    // The sum may lag behind or lead the separate count, and the larger one is shown: 1000 + 5 + 0
    // against 12 gives 1005.
    const players = Math.max(playersOnTables + remainingInTournaments + remainingInSitAndGo, playersCount);
    const value = (amount: number): string => styled(number(amount), style);
    return [
      `${value(players)} ${locale('STR_SERVERINFO_PLAYERS_AFTER')}`,
      `${value(activeTables)} ${locale('STR_SERVERINFO_TABLES_AFTER')}`,
      `${value(activeTournaments + activeSitAndGo)} - ${locale('STR_SERVERINFO_TOURNAMENTS')}`,
    ].join('  ');
  }

  /** Returns a template with the place and the prizes of a player who leaves a tournament. */
  tournamentPlayerRanked(
    change: RankedChange,
    baseKey: string,
    addNickname?: unknown,
    isMine?: unknown,
    mode?: Cash['mode'],
    pocket?: Cash['pocket'],
    style = '',
  ): string {
    const { placeFrom, placeTo, cashPayout = 0, knockoutBounty = 0 } = change;
    // A list with one or no element, so that spreading it adds no empty argument. With a nickname
    // all later values move by one position, so the text behind baseKey has to fit addNickname.
    const nickname = toFlag(addNickname) ? [screen(change.nickname || change.anonym)] : [];
    const thanks = toFlag(isMine)
      ? `\n${unit('locale', 'STR_MESSAGE_PLAYER_TAKES_THANK_FOR_PARTICIPATING')}`
      : '';
    // A place of zero or less means that there is no rank. This text gets neither prizes nor the
    // tournament name.
    if (placeFrom <= 0 || placeTo <= 0) {
      return unit('localeAsc', `${baseKey}_FINISHED_ON_LATE`, ...nickname) + thanks;
    }
    const ticket = screen(change.ticketTournament);
    // The order of the pieces must match the text keys. Place 3 with cash 5 and a ticket gives
    // _PRIZE_PLACE_TICKET_AND_CASH; places 3 to 4 with cash and a bounty give
    // _PRIZE_PLACES_BOUNTY. A bounty alone doesn't add _PRIZE.
    const suffix = [
      cashPayout > 0 || ticket ? '_PRIZE' : '',
      placeFrom === placeTo ? '_PLACE' : '_PLACES',
      ticket && '_TICKET',
      ticket && cashPayout > 0 ? '_AND_CASH' : '',
      knockoutBounty > 0 ? '_BOUNTY' : '',
    ].join('');
    // Stays a template unit, which is then nested in the outer one and formatted when the label is
    // expanded.
    const amount = (value: number): string => unit('currency', value, mode, pocketModifier(pocket));
    const shown = (value: unknown): unknown => (style ? unit('format', value, style) : value);
    // All five values are passed for every suffix, even zero amounts, so each keeps its position
    // whichever text is chosen.
    const values = [
      shown(placeFrom),
      shown(placeTo),
      shown(amount(cashPayout)),
      shown(style && ticket ? `'${ticket}'` : ticket),
      shown(amount(knockoutBounty)),
    ];
    // Stands in front of the template as screened text, separated by a blank line.
    const title = change.tournamentName ? `${screen(change.tournamentName)}\n\n` : '';
    return title + unit('localeAsc', baseKey + suffix, ...nickname, ...values) + thanks;
  }

  ticketText(ticket: TicketPrize, runtimeOffset?: unknown): string {
    const name = `'${screen(ticket.to)}'`;
    const prize = unit('locale', 'STR_TLOBBY_REPORT_PRIZEINFO_TXT_TICKET_TO', name);
    // An offset that is missing or not a number counts as 0.
    const time = ticketTime(ticket, toNumber(runtimeOffset) || 0);
    // Expands the units at once, so this returns finished text. An empty time also drops the
    // parentheses.
    return ComplexFormat.getLabel(count(ticket.numberOfPrizes) + prize + (time && ` (${time})`));
  }

  moneyText(prize: { readonly type?: string; readonly amount: number; readonly wallet: string }): string {
    // TOURNAMENT_MONEY with 5 USD becomes "$5 T".
    return money(prize.amount, { mode: prize.wallet, pocket: POCKETS[prize.type ?? ''] });
  }

  randomPrizeText(prize: { readonly name: string }): string {
    // The name is handled as a template, so units inside it are expanded.
    return ComplexFormat.getLabel(prize.name);
  }

  offlinePrizeText(prize: { readonly numberOfPrizes?: number; readonly comment: string }): string {
    return ComplexFormat.getLabel(count(prize.numberOfPrizes) + prize.comment);
  }

  cpLevelText({ level, levelName }: { readonly level: number; readonly levelName?: string }): string {
    const key = `STR_LEVEL_${level}`;
    // The server's name comes first, then a localized one, then the name in the record and at last
    // the number. The localized name stays a unit, while the others are screened as free text.
    const name =
      screen(LobbyServices.appearance.optional?.getLevelName(level)) ||
      (Lang.exist(key) ? unit('locale', key) : screen(levelName || level));
    return name && ComplexFormat.getLabel(`${unit('locale', 'STR_LEVEL')} ${name}`);
  }

  tournamentTime(startTime?: unknown, runtimeOffset?: unknown): string {
    const offset = toNumber(runtimeOffset) || 0;
    const event = (type: string): string =>
      FormatService.format(FormatIds.TIME_EVENT, startTime, type, offset);
    const countdown = event(FormatTypeTimeEvent.TIME_LEFT);
    // No countdown is available once the start has passed, so the date stands alone.
    if (!countdown) return event(FormatTypeTimeEvent.DATE);
    // The text for less than a minute already contains "in".
    const isLong = toNumber(startTime) - serverNow(offset) > TimeMeasures.MINUTE;
    const text = (isLong ? `${locale('STR_IN')} ` : '') + styled(countdown, 'grey');
    return `${event(FormatTypeTimeEvent.DATE)} (${text})`;
  }
}

/** Returns a template with the start time of the tournament for a ticket. */
function ticketTime(ticket: TicketPrize, runtimeOffset: number): string {
  const start = ticket.tournamentStart;
  // Without a start time, or for another type of tournament, there is nothing to add to the
  // ticket.
  if (!start || !SCHEDULED.includes(ticket.tournamentType)) return '';
  const toCome = start > serverNow(runtimeOffset);
  // A past start isn't enough to call the tournament finished: while its status is one of those in
  // play, the text tells when it started.
  if (!toCome && !TournamentStatusOrder.STATUS_IN_PLAY.includes(ticket.tournamentStatus ?? '')) {
    return '{locale|STR_CONTEST_TOURNAMENT_FINISHED}';
  }
  // Builds a unit and not a text, because ticketText expands the whole line in one go.
  const event = (type: string): string => unit(FormatIds.TIME_EVENT, start, type, runtimeOffset);
  if (AppInfo.mobile) return event(FormatTypeTimeEvent.START);
  const label = toCome ? '{locale|STR_CONTEST_TOURNAMENT_STARTS}' : '{locale|STR_CONTEST_TOURNAMENT_STARTED}';
  return `${label} ${event(FormatTypeTimeEvent.DATE)}`;
}
