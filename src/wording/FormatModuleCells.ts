/*
 * Turns rows of the lobby lists into the short texts of their cells. Each method takes a record,
 * picks the case by the game, the type or the status, and puts the text together from localized
 * keys and formatted amounts. A missing record gives an empty string, so a cell can be formatted
 * before its data is there. The methods keep no state, but the results depend on the current
 * language texts, one setting and, for closing tables, the server time.
 */
import { ClientSettings } from '../core/settings/ClientSettings';
import { AppSettings } from '../core/settings/AppSettings';
import { FormatIds } from '../net/vocabulary/keys/FormatIds';
import { GameTypes } from '../net/vocabulary/tables/GameTypes';
import { ProtocolData } from '../net/vocabulary/protocol/ProtocolData';
import { TableTypes } from '../net/vocabulary/tables/TableTypes';
import { TournamentRegistrationTypes } from '../net/vocabulary/tournaments/TournamentRegistrationTypes';
import { TournamentStatus } from '../net/vocabulary/tournaments/TournamentStatus';
import { CoreFormatIds } from '../format/CoreFormatIds';
import { CurrencyModeTypes } from '../format/money/CurrencyModeTypes';
import { FormatService } from '../format/FormatService';
import { serverNow } from '../format/time/TimeMeasures';
import { TextModule } from './TextModule';
import { largeMoney, locale, money, plural, stakes, timeLeft } from './texts';

interface Game {
  readonly type?: string;
  /** The game type with its limit. */
  readonly game: string;
  /**
   * Used with limitType for windfall tournaments only; other records are named by the combined
   * game field.
   */
  readonly gameType?: string;
  readonly limitType?: string;
  /**
   * One fantasy rule, or several joined by "|".
   */
  readonly fantasy?: string;
  readonly isChina?: boolean;
  readonly mode?: string;
}

/** Cash table in the lobby lists. Only contains the fields for these texts. */
export interface TableCell extends Game {
  /**
   * Only checked for the button blind, which changes how the stakes are written.
   */
  readonly attrs?: readonly string[];
  readonly ante?: string;
  /**
   * Zero or a missing date means that the table isn't about to close. A positive one replaces the
   * stakes by a countdown.
   */
  readonly expirationDate?: number;
  readonly runtimeOffset?: number;
  readonly stakesSortSource?: number;
  readonly stakesSortSource1?: number;
  /**
   * The stake of Chinese games, shown in place of the low and high stakes.
   */
  readonly pointScoreSortSource?: number;
}

/** Tournament in the lobby lists. Only contains the fields for these texts. */
export interface TournamentCell extends Game {
  /**
   * One or more types joined by "|". The buy-in cell needs this field, as it is read without a
   * check for undefined.
   */
  readonly registrationTypes: string;
  /**
   * Exactly 0 stands for a freeroll.
   */
  readonly buyInSort0Source?: number;
  readonly tourneyPrizePoolSort0?: number;
  readonly timeLimited?: boolean;
  readonly satellites?: string;
  readonly playersSort0?: number;
  readonly playersMin?: number;
  readonly running?: boolean;
}

/** Row in the level list of a tournament: a level, a break or the end of a period. */
export interface LevelRow {
  readonly lowStake?: number;
  readonly highStake?: number;
  readonly ante?: number;
  readonly pointScore?: number;
  readonly break?: boolean;
  readonly addonBreak?: boolean;
  /** Only rows for the end of a period have these fields. */
  readonly lateRegPeriodEnd?: boolean;
  readonly rebuyPeriodEnd?: boolean;
}

/**
 * A jackpot win doesn't use the multiplier; for other wins it is part of the text.
 */
export interface WindfallWinner {
  readonly jackpotPrize?: boolean;
  readonly prizePool: number;
  readonly buyIn: number;
  readonly multiplier?: number;
  readonly mode?: string;
}

/**
 * While registration is open, seats and players give the number of missing players; afterwards
 * rank and placeRemaining are shown.
 */
export interface WindfallEntry {
  readonly status?: string;
  readonly seats: number;
  readonly players: number;
  readonly rank?: number;
  readonly placeRemaining?: number;
}

const { OFC_PINEAPPLE, JOKER_PINEAPPLE, TEEN_PATTI, ANTE_GAMES } = GameTypes;

/**
 * Without a colour the text comes back without a font tag, so callers can pass an optional colour
 * straight on.
 */
const coloured = (text: unknown, color: unknown): string =>
  FormatService.format(CoreFormatIds.COLOR, text, color);
/**
 * Compares beginnings because the game may carry its limit or a variant: JOKER_PINEAPPLE_OH counts
 * as JOKER_PINEAPPLE.
 */
const beginsWith = (game: string, ...games: readonly string[]): boolean =>
  games.some(name => game.startsWith(name));

/** Texts of the lobby lists. */
export class FormatModuleCells extends TextModule {
  /**
   * One id for each public method below, in the same order.
   */
  readonly ids = [
    FormatIds.CELL_GAME_INFO,
    FormatIds.CELL_GAME_STAKES,
    FormatIds.CELL_TOURNEY_BUY_IN,
    FormatIds.CELL_TOURNEY_PRIZE,
    FormatIds.CELL_TOURNEY_PLAYERS,
    FormatIds.CELL_TOURNEY_PLAYER,
    FormatIds.CELL_TOURNEY_LEVEL_INFO,
    FormatIds.CELL_WINDFALL_WIN,
    FormatIds.CELL_WINDFALL_INFO,
  ];

  /**
   * Builds the text key from the record. A windfall with OMAHA and POT_LIMIT gives
   * STR_OMAHA_POT_LIMIT_SHORT, or STR_OMAHA if the setting hides limits or the record has none.
   */
  cellGameInfo(record?: Game): string {
    if (!record) return '';
    const { game, gameType, fantasy } = record;
    if (record.type === TableTypes.WINDFALL_TOURNAMENT) {
      const shown = AppSettings.boolean(ClientSettings.WINDFALL_SHOW_GAME_LIMIT, true);
      const limit = shown && (record.limitType || fantasy);
      return locale(limit ? `STR_${gameType}_${limit}_SHORT` : `STR_${gameType}`);
    }
    if (!record.isChina) return locale(`STR_${game}_SHORT`);
    // A row without a specific rule contains all rules, for the filters.
    if (fantasy?.includes('|')) return locale(`STR_${game}`);
    // CLASSIC with OFC_PINEAPPLE joins two texts to "Classic Pineapple OFC".
    return `${locale(`STR_DETAILS_SHORT_FANTASY_${fantasy}`)} ${locale(`STR_${game}`)}`;
  }

  /**
   * The order of the cases matters: closing beats everything, then come Chinese games, the button
   * blind and games played with an ante only. Low and high stakes are what remains.
   */
  cellGameStakes(record?: TableCell): string {
    if (record?.type !== TableTypes.SINGLE_TABLE) return '';
    const { game, mode, stakesSortSource: low, stakesSortSource1: high } = record;
    const { expirationDate = 0, runtimeOffset = 0 } = record;
    if (expirationDate > 0) {
      // Moves a date that has already passed up to the current server time, so the remaining time
      // can't become negative.
      const end = Math.max(expirationDate, serverNow(runtimeOffset));
      return `${locale('STR_EXPIRE')} ${timeLeft(end, runtimeOffset)}`;
    }
    if (record.isChina) return largeMoney(record.pointScoreSortSource, { mode });
    const ante = (): string => largeMoney(record.ante ?? 0, { mode });
    if (record.attrs?.includes(ProtocolData.TABLE_ATTRS_BUTTON_BLIND)) {
      // Only one stake is shown here, the high one if it is set. A low stake of 200 without a high
      // one and an ante of 20 give "$200, Ante: $20".
      return `${largeMoney(high || low, { mode })}, ${locale('STR_ANTE')}: ${ante()}`;
    }
    if (beginsWith(game, TEEN_PATTI, ...ANTE_GAMES)) return ante();
    return stakes(low, high, stake => largeMoney(stake, { mode }));
  }

  cellTourneyBuyIn(record?: TournamentCell): string {
    if (!record) return '';
    // Compares the whole value, so "ticket" matches but "BALANCE|TICKET" doesn't: there the player
    // can still pay the buy-in.
    if (record.registrationTypes.toUpperCase() === TournamentRegistrationTypes.TICKET) {
      return locale('STR_TICKET');
    }
    const buyIn = record.buyInSort0Source;
    // The strict comparison keeps a missing buy-in from being announced as a freeroll.
    return buyIn === 0 ? locale('STR_FREEROLL') : largeMoney(buyIn, { mode: record.mode });
  }

  /**
   * The two special texts apply only while the pool is empty or missing. Any other pool, including
   * zero, is shown as money.
   */
  cellTourneyPrize(record?: TournamentCell): string {
    if (!record) return '';
    const pool = record.tourneyPrizePoolSort0;
    if (!pool && record.type === TableTypes.LIVE_TOURNAMENT) return '';
    if (!pool && record.timeLimited && record.satellites === 'notMain') return locale('STR_TICKET');
    return largeMoney(pool, { mode: record.mode });
  }

  cellTourneyPlayers(record?: TournamentCell, countColor?: unknown, textColor?: unknown): string {
    if (!record) return '';
    let text = String(record.playersSort0);
    // Only the count of a running tournament gets its own colour, and textColor wins over
    // countColor. With 12 of 20 players and only countColor "red", the 12 is red and "/20" stays
    // plain.
    if (record.running) text = coloured(text, textColor || countColor);
    if (record.playersMin) text += `/${record.playersMin}`;
    return coloured(text, textColor);
  }

  cellTourneyPlayer(player?: { readonly nickname?: string | null; readonly anonym?: string }): string {
    // An empty nickname falls through to the anonymous name just like null.
    return player?.nickname || player?.anonym || '';
  }

  cellTourneyLevelInfo(game?: string, row?: LevelRow): string {
    if (!game || !row || !Object.keys(row).length) return '';
    const notes: string[] = [];
    // Tests whether the field exists, not its value: a row with lateRegPeriodEnd set to false
    // still marks the end of the rebuys.
    if ('lateRegPeriodEnd' in row) notes.push(periodEnd(row));
    // An add-on break may also have the break flag, so it is checked first and only one note
    // appears.
    if (row.addonBreak) notes.push(locale('STR_TLOBBY_WND_DETAILS_ADDON_BREAK'));
    else if (row.break) notes.push(locale('STR_BREAK'));
    const text = notes.filter(Boolean).join('\n');
    // Rows with a note end here, so their stakes aren't shown even if they have some.
    if (text) return text;

    const chips = { mode: CurrencyModeTypes.CURRENCY_CHIPS };
    if (beginsWith(game, OFC_PINEAPPLE, JOKER_PINEAPPLE)) {
      return `${locale('STR_POINT_SCORE')}: ${money(row.pointScore, chips)}`;
    }
    if (beginsWith(game, TEEN_PATTI, ...ANTE_GAMES)) return money(row.ante, chips);
    // A missing high stake fails this comparison, which leaves out the slash. Stakes 50 and 100
    // with an ante of 10 give "50/100, Ante: 10".
    const high = row.highStake! > 0 ? `/${largeMoney(row.highStake, chips)}` : '';
    const ante = row.ante ? `, ${locale('STR_ANTE')}: ${largeMoney(row.ante, chips)}` : '';
    return largeMoney(row.lowStake, chips) + high + ante;
  }

  cellWindfallWin(winner?: WindfallWinner, prizeColor?: unknown): string {
    if (!winner) return '';
    const { jackpotPrize, multiplier, mode } = winner;
    const prize = coloured(money(winner.prizePool, { mode }), prizeColor);
    const buyIn = money(winner.buyIn, { mode });
    // The placeholders differ: the jackpot text takes prize and buy-in, the other one has the
    // multiplier between them.
    return jackpotPrize
      ? `${locale('STR_LEADERBOARDS_JACKPOT_COLON')} ${locale('STR_WINDFALL_JACKPOT_CELL', prize, buyIn)}`
      : `${locale('STR_LEADERBOARDS_PRIZE_COLON')} ${locale('STR_WINDFALL_CELL', prize, multiplier, buyIn)}`;
  }

  cellWindfallInfo(entry?: WindfallEntry, color?: unknown): string {
    if (!entry) return '';
    if (entry.status === TournamentStatus.REGISTERING) {
      const missing = entry.seats - entry.players;
      // The bare number selects the plural form, while the coloured one is inserted. With 3 seats
      // and 1 player the text is "Waiting for 2 players".
      return plural('STR_TOURNAMENT_STATUS_TOURNAMENT_START_SNG', missing, coloured(missing, color));
    }
    const [rank, remaining] = [entry.rank, entry.placeRemaining].map(value => coloured(value, color));
    return `${locale('STR_TOURNAMENT_STATUS_YOUR_RANK_TITLE')} ${locale('STR_TOURNAMENT_VAL_OF_VAL', rank, remaining)}`;
  }
}

/**
 * Without the end of late registration the row can only mean the end of the rebuys, whatever
 * rebuyPeriodEnd says. If both end together, one combined text is used.
 */
function periodEnd({ lateRegPeriodEnd, rebuyPeriodEnd }: LevelRow): string {
  if (!lateRegPeriodEnd) return locale('STR_REBUY_END_DESCRIPTION');
  return locale(rebuyPeriodEnd ? 'STR_LATE_REG_REBUY_END_DESCRIPTION' : 'STR_LATE_REG_END_DESCRIPTION');
}
