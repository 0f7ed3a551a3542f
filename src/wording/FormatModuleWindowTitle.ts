/*
 * Builds the titles of lobby, tournament and table windows from plain detail objects. The
 * inherited `format` picks the method by id, and the methods ask `FormatService` for localized
 * words and amounts, so texts and formatters must be registered before a title is requested. Table
 * titles go through one of two helpers, for tournaments or cash games, which share the game name,
 * and the hand number is added at the end. Nothing is kept between calls.
 */
import { AppInfo } from '../core/environment/AppInfo';
import type { BuyIn } from '../net/parsers/records/NetworkDataParser.registration';
import { FormatIds } from '../net/vocabulary/keys/FormatIds';
import { FormatModifierWindowTitle as Modifier } from '../net/vocabulary/keys/FormatModifierWindowTitle';
import { factsOf, GameTypes } from '../net/vocabulary/tables/GameTypes';
import { TournamentStatus } from '../net/vocabulary/tournaments/TournamentStatus';
import { FormatService } from '../format/FormatService';
import type { TableDetails } from './FormatModuleTable';
import type { Break, Level } from './FormatModuleTourney';
import { TextModule } from './TextModule';
import { bombPot, type Cash, isOpenFace, locale, money, stakes } from './texts';
import { FormatModifierBuyIn, FormatModifierTourney } from './tourneyModifiers';

export interface Balance {
  readonly total: number;
  readonly inPlay: number;
  readonly available: number;
  readonly wallet: string;
}

/** Details of a table for its window title. */
export interface TitleDetails extends TableDetails {
  readonly tableNumber?: number | string;
  readonly tournamentBuyIn?: number;
  /**
   * Read only for open-face games, where it completes a text key: CLASSIC looks up
   * STR_DETAILS_FANTASY_CLASSIC.
   */
  readonly fantasy?: string;
  readonly tiBreak?: Break;
  readonly tiStatus?: { readonly current?: string };
  readonly tiCurrentLevel?: Level | null;
}

const { TEEN_PATTI } = GameTypes;
const { RUNNING, LATE_REG, CANCELLING, CANCELED } = TournamentStatus;

/** Titles of lobby, tournament and table windows. */
export class FormatModuleWindowTitle extends TextModule {
  /**
   * The inherited `format` returns an empty string for an id outside this list and otherwise calls
   * the method named exactly like the id. A new title therefore needs both an entry here and a
   * matching method.
   */
  readonly ids = [FormatIds.WINDOW_TITLE_LOBBY, FormatIds.WINDOW_TITLE_TLOBBY, FormatIds.WINDOW_TITLE_TABLE];

  windowTitleLobby(
    player?: { readonly exists?: boolean; readonly nick?: string },
    balance?: Balance,
    ...modifiers: unknown[]
  ): string {
    const parts = [`${AppInfo.appName} ${locale('STR_WINDOW_TITLE_PROJECT')}`];
    if (!player?.exists) return parts[0]!;
    parts.push(`${locale('STR_WINDOW_TITLE_NICKNAME')} ${player.nick}`);
    // The in-play part at the end of the title sits inside this branch, so hiding the balance
    // drops it as well, even with the in-game modifier.
    if (balance && !modifiers.includes(Modifier.BALANCE_IS_HIDDEN)) {
      const amount = (value: number): string => money(value, { mode: balance.wallet });
      const inPlay = amount(balance.inPlay);
      let text = `${locale('STR_WINDOW_TITLE_BALANCE')} ${amount(balance.total)}`;
      if (modifiers.includes(Modifier.ADDITIONAL_BALANCE)) {
        text += ` (${locale('STR_IN_PLAY_COLON_LOWERCASE')} ${inPlay}`;
        text += `  ${locale('STR_AVAILABLE_COLON_LOWERCASE')} ${amount(balance.available)})`;
      }
      parts.push(text);
      if (modifiers.includes(Modifier.IN_GAME)) parts.push(`${locale('STR_CASHIER_TXT_IN_GAME')} ${inPlay}`);
    }
    return parts.join(' | ');
  }

  windowTitleTournament(
    details?: { readonly exists?: boolean; readonly name?: string; readonly gameType?: string },
    buyIn?: BuyIn,
    cash?: Cash,
  ): string {
    if (!details?.exists || !buyIn?.exists || !cash) return '';
    const price = FormatService.format(FormatIds.TOURNEY_BUY_IN, buyIn, cash, FormatModifierBuyIn.SHORT);
    return `${details.name}  - ${price} ${locale(`STR_${details.gameType}`)}`;
  }

  windowTitleTable(
    details?: TitleDetails,
    status?: { readonly closed?: boolean; readonly currentHand?: number },
  ): string {
    if (!details || !status) return '';
    if (status.closed) return locale('STR_TABLE_INFO_TABLE_IS_CLOSED');
    // A missing hand number compares as false, just like 0, so both are shown as "-".
    const hand = `${locale('STR_WINDOW_TITLE_HAND')}: ${status.currentHand! > 0 ? status.currentHand : '-'}`;
    return `${details.isTournament ? tournamentTitle(details) : cashTitle(details)} - ${hand}`;
  }
}

/**
 * Open-face games have a short name of their own and ignore the limit. Other games put the short
 * limit name first, as in "NL Texas Hold'em".
 */
function gameName({ gameType, limitMode }: TitleDetails): string {
  if (isOpenFace(gameType)) return locale(`STR_${gameType}_SHORT`);
  return `${locale(`STR_${limitMode}_SHORT`)} ${locale(`STR_${gameType}`)}`;
}

function tournamentTitle(details: TitleDetails): string {
  const { mode, tournamentBuyIn } = details;
  let buyIn = '';
  // Only an exact 0 counts as a freeroll. Without a mode there is no currency to write, so the
  // buy-in stays empty.
  if (mode) buyIn = tournamentBuyIn === 0 ? locale('STR_FREEROLL') : money(tournamentBuyIn, { mode });
  const title = `${details.tableNumber} ${details.tournamentName} - ${buyIn} ${gameName(details)}`;
  const state = stateOf(details);
  return state === undefined ? title : `${title} - ${state}`;
}

/**
 * The order of the checks decides what is shown: an active break wins over the status, and a
 * running or late-registration tournament shows its level, such as "50/100 ante 10". Other
 * statuses show their own text. Undefined means that the title gets no state part at all.
 */
function stateOf({ tiBreak, tiStatus, tiCurrentLevel, gameType }: TitleDetails): string | undefined {
  if (tiBreak?.active) return locale('STR_BREAK');
  const status = tiStatus?.current;
  if (status === RUNNING || status === LATE_REG) {
    if (!tiCurrentLevel) return undefined;
    const modifier = FormatModifierTourney.ANTE_LABEL;
    return FormatService.format(FormatIds.TOURNEY_STAKES_VALUE, tiCurrentLevel, gameType, modifier);
  }
  if (!status) return undefined;
  // Both cancel statuses share one text. Any other status that gets here needs a text under STR_
  // plus its value.
  return locale(status === CANCELLING || status === CANCELED ? 'STR_CANCELED' : `STR_${status}`);
}

/**
 * Collects the stakes, bomb pot, ante and cap in this order, joins them with commas and puts the
 * game after them. Stakes 1 and 2 with ante 1 and cap 9 give "$1/$2, Ante $1, Cap $9 NL Texas
 * Hold'em".
 */
function cashTitle(details: TitleDetails): string {
  const { gameType, ante, cap, bombPotSettings } = details;
  const amount = (value: unknown): string => money(value, { mode: details.mode });
  const capText = `${locale('STR_CAP')} ${amount(cap)}`;
  const parts: string[] = [];
  let game = gameName(details);
  // Open-face games show a point value in place of stakes, and Teen Patti only the high stake.
  // Games marked with `ante` in their facts add nothing here, so Seka with an ante of 5 begins
  // with "Ante $5".
  if (isOpenFace(gameType)) {
    parts.push(`${locale('STR_DETAILS_POINT_SCORE')} ${amount(details.pointScore)} ${capText}`);
    game += ` (${locale(`STR_DETAILS_FANTASY_${details.fantasy}`)})`;
  } else if (gameType === TEEN_PATTI) parts.push(amount(details.stacksHigh));
  else if (!factsOf(gameType).ante) {
    parts.push(stakes(details.stacksLow, details.stacksHigh, amount));
  }
  // `bombPotSettings` must be present whenever `bombPot` is set, because the called function
  // destructures it.
  if (details.bombPot && !isOpenFace(gameType))
    parts.push(bombPot('STR_TABLE_INFO_BOMB_POT', bombPotSettings!));
  // The bomb pot text takes the place of the ante: a bomb pot table with an ante of 1 does not
  // mention the ante.
  if (!details.bombPot && ante! > 0) parts.push(`${locale('STR_ANTE')} ${amount(ante)}`);
  // For open-face games, the title already contains the cap.
  if (cap! > 0 && !isOpenFace(gameType)) parts.push(capText);
  return `${details.tableName} - ${parts.join(', ')} ${game}`;
}
