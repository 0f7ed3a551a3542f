/*
 * Builds the texts that describe cash tables, from the full description of a table down to its
 * stakes, hand number, result and session time. The game type steers much of the work: open-face
 * games show a point value, games with an ante or boot leave out the blinds, and the others show
 * low and high stakes. Wording comes from locale, while amounts go through money so that they
 * follow the currency mode of the record. Table details and lobby rows name their fields
 * differently, and stakesOf brings them into one shape before tableStakesValue reads them. Missing
 * input generally gives an empty text instead of an error.
 */
import { AppInfo } from '../core/environment/AppInfo';
import { FormatIds } from '../net/vocabulary/keys/FormatIds';
import { factsOf, GameTypes } from '../net/vocabulary/tables/GameTypes';
import { PokerActions } from '../net/vocabulary/views/PokerActions';
import { CoreFormatIds } from '../format/CoreFormatIds';
import { CurrencyModeTypes } from '../format/money/CurrencyModeTypes';
import { FormatService } from '../format/FormatService';
import { toNumber, toText } from '../format/templateValue';
import { TimeMeasures } from '../format/time/TimeMeasures';
import { FormatModifierTableInfo } from './FormatModifierTableInfo';
import { TextModule } from './TextModule';
import { bombPot, type BombPotSettings, type Cash, type Clock } from './texts';
import { isOpenFace, locale, money, stakes, styled } from './texts';

/** Details of a table. Only contains the fields for these texts. */
export interface TableDetails extends Cash {
  readonly isTournament?: boolean;
  readonly tournamentName?: string;
  readonly tableName?: string;
  readonly gameType?: string;
  readonly limitMode?: string;
  readonly stacksLow?: number;
  readonly stacksHigh?: number;
  readonly pointScore?: number;
  readonly ante?: number;
  readonly cap?: number;
  readonly blindsCount?: number;
  readonly maxChaal?: number;
  readonly maxPot?: number;
  readonly bombPot?: boolean;
  readonly bombPotSettings?: BombPotSettings;
  readonly burnCards?: boolean;
  readonly burnCardsRound?: string;
}

/** Cash table in the lobby lists. Only contains the fields for these texts. */
export interface LobbyTable extends Cash {
  readonly gameType?: string;
  /**
   * The presence of this key, even with an undefined value, is how stakesOf tells a lobby row from
   * table details.
   */
  readonly stakesSortSource?: number;
  readonly stakesSortSource1?: number;
  readonly pointScoreSortSource?: number;
  readonly capSortSource?: number;
  /**
   * Text here, but a number in TableDetails, so it must be converted before it is tested or
   * formatted.
   */
  readonly ante?: string;
}

const { TURKISH, TEEN_PATTI } = GameTypes;

/** Texts of tables. */
export class FormatModuleTable extends TextModule {
  static readonly HOUR = TimeMeasures.HOUR;

  readonly ids = [
    FormatIds.TABLE_INFO,
    FormatIds.TABLE_MODE,
    FormatIds.TABLE_STAKES_LABEL,
    FormatIds.TABLE_STAKES_VALUE,
    FormatIds.TABLE_HAND,
    FormatIds.TABLE_BOOST_HELP,
    FormatIds.TABLE_STATE_STACKS,
    FormatIds.TABLE_GAME_BUTTON,
    FormatIds.TABLE_SESSION_TIME,
  ];

  /**
   * The order of the parts is fixed: game and stakes, Teen Patti limits, bomb pot, ante, cap, burn
   * card. Tournaments return early with just their name and bomb pot, so a cap of 5 on a
   * tournament is not shown.
   */
  tableInfo(details?: TableDetails, ...modifiers: unknown[]): string {
    if (!details) return '';
    const narrow = modifiers.includes(FormatModifierTableInfo.NARROW);
    const wideGap = narrow ? '\n' : '  ';
    const bombPots = details.bombPot ? this.formatBombPot(details, wideGap) : '';
    if (details.isTournament) return details.tournamentName ? details.tournamentName + bombPots : '';
    if (!details.tableName) return '';
    const { gameType, ante, cap } = details;
    // Open-face tables are introduced by their own name. Other games show the game and stakes, yet
    // they still need a table name to get past the check above.
    let text = isOpenFace(gameType)
      ? `${details.tableName}\n${locale('STR_DETAILS_POINT_SCORE')}: ${money(details.pointScore, details)}`
      : gameAndStakes(details);
    if (gameType === TEEN_PATTI) text += teenPattiLimits(details, modifiers);
    text += bombPots;
    // A bomb pot takes the place of the ante, and Teen Patti has its own line of limits instead.
    if (ante && gameType !== TEEN_PATTI && !details.bombPot) {
      const label = locale(gameType === TURKISH ? 'STR_BOOT_AMOUNT' : 'STR_ANTE');
      text += `${wideGap}${label}: ${money(ante, details)}`;
    }
    // Negative caps such as -1 count as no cap.
    if (cap && cap > 0) text += `${wideGap}${locale('STR_CAP')}: ${money(cap, details)}`;
    if (details.burnCards) {
      // The wide layout uses one space here, not the two of wideGap.
      text += `${narrow ? '\n' : ' '}${locale('STR_BURN_CARD_ON')} ${locale(`STR_BURN_ON_${details.burnCardsRound}`)}`;
    }
    return text;
  }

  /**
   * Settings must be present whenever the bombPot flag is set, because they are passed on
   * unchecked.
   */
  formatBombPot({ bombPotSettings }: TableDetails, gap = '  '): string {
    return `${gap}${bombPot('STR_TABLE_INFO_BOMB_POT', bombPotSettings!)}`;
  }

  tableMode(mode?: unknown): string {
    if (!mode) return '';
    if (mode === CurrencyModeTypes.PLAYMONEY) return locale('STR_PLAYMONEY');
    return FormatService.format(CoreFormatIds.MODE, mode);
  }

  tableStakesLabel(game?: string): string {
    if (isOpenFace(game)) return locale('STR_DETAILS_POINT_SCORE');
    return locale(game === TURKISH || game === TEEN_PATTI ? 'STR_BOOT_AMOUNT' : 'STR_TABLEINFO_TXT_STAKES');
  }

  /**
   * A cap is added even after an empty text, so a Turkish table with no ante and a cap of 9 gives
   * ", Cap 9 €".
   */
  tableStakesValue(record?: TableDetails | LobbyTable): string {
    if (!record) return '';
    const { low, high, pointScore, cap, ante } = stakesOf(record);
    let text: string;
    // In these games the ante or boot is the stake itself, so it is formatted as money and the
    // blinds are ignored.
    if (record.gameType === TEEN_PATTI || factsOf(record.gameType).ante)
      text = ante ? money(ante, record) : '';
    else {
      text = isOpenFace(record.gameType)
        ? money(pointScore, record)
        : stakes(low, high, stake => money(stake, record));
      // The ante is inserted as a plain number, so 0.5 reads "Ante: 0.5" while a cap of 40 reads
      // "Cap $40".
      if (ante) text += `, ${locale('STR_ANTE')}: ${ante}`;
    }
    return cap && cap > 0 ? `${text}, ${locale('STR_CAP')} ${money(cap, record)}` : text;
  }

  tableHand(hand?: unknown, ...prefix: unknown[]): string {
    // Hand numbers start above zero, so -1 or 0 gives no text and no prefix either.
    return toNumber(hand) > 0 ? prefix.join() + toText(hand) : '';
  }

  tableBoostHelp(): string {
    if (AppInfo.mobile) return 'STR_BOOST_INFO_FOLD';
    return locale(AppInfo.os('mac') ? 'STR_BOOST_TO_FOLD_INFO_MAC' : 'STR_BOOST_TO_FOLD_INFO');
  }

  /** Returns the amount that a player has won or lost. */
  tableStateStacks(amount?: unknown, mode = '', pocket = '', formatName = ''): string {
    const value = toNumber(amount);
    // The sign is removed before formatting so that the minus lands in front of the currency: -150
    // becomes "-$150". Zero gets neither a sign nor a style.
    const text = money(Math.abs(value), { mode, pocket });
    if (value < 0) return styled(`-${text}`, `${formatName}.minus`);
    return value > 0 ? styled(text, `${formatName}.plus`) : text;
  }

  tableGameButton(action?: unknown, states?: { readonly selectedCards?: readonly unknown[] }): string {
    if (action !== PokerActions.AB_CHANGE_CARDS) return '';
    const count = states?.selectedCards?.length;
    // No selected cards and no state at all both mean that the player keeps the hand.
    if (!count) return locale('STR_CTRL_GAMECONTROL_STAND_PAT');
    return `${locale('STR_CTRL_GAMECONTROL_DISCARD')} [${count}]`;
  }

  tableSessionTime(clock?: Clock, sessionStart?: unknown): string {
    const start = toNumber(sessionStart);
    if (!clock || !start) return '';
    // The absolute value keeps the time positive if the clock reads earlier than the session
    // start. Exactly one hour still uses the short pattern and reads 60:00.
    const time = Math.abs(clock.getTime() - start);
    return FormatService.format(
      CoreFormatIds.TIME,
      time > FormatModuleTable.HOUR ? 'H:mm:ss' : 'mm:ss',
      time,
    );
  }
}

function gameAndStakes(details: TableDetails): string {
  const { gameType, stacksLow, stacksHigh } = details;
  const game = locale(`STR_${gameType}_${details.limitMode}_SHORT`);
  // The trailing space stays in the final text: a wide Turkish table gets this space plus the two
  // of the gap before "Boot".
  if (factsOf(gameType).ante) return `${game} `;
  return `${game} ${stakes(stacksLow, stacksHigh, stake => money(stake, details))}`;
}

function teenPattiLimits(details: TableDetails, modifiers: readonly unknown[]): string {
  const { blindsCount, maxChaal, maxPot } = details;
  // The limits are shown together or not at all. A missing limit becomes NaN, which also fails the
  // comparison.
  if (![blindsCount, maxChaal, maxPot].every(limit => Number(limit) > 0)) return '';
  const limit = (key: string, value: unknown): string =>
    `${locale('STR_TABLE_INFO_TEEN_PATTI_MAX')} ${locale(key).toLowerCase()}: ${value}`;
  // The comma and space come before the optional line break, so the portrait text has a space at
  // the end of its first line.
  return [
    `\n${limit('STR_BLIND_ROUNDS', blindsCount)}, `,
    `${limit('STR_CTRL_GAMECONTROL_CHAAL', money(maxChaal, details))}, `,
    modifiers.includes(FormatModifierTableInfo.PORTRAIT) ? '\n' : '',
    limit('STR_TABLE_POT_LABEL', money(maxPot, details)),
  ].join('');
}

function stakesOf(record: TableDetails | LobbyTable) {
  // Both shapes leave here with the same names, and the text ante of a lobby row becomes a number.
  // An empty ante therefore counts as none.
  if ('stakesSortSource' in record) {
    return {
      low: record.stakesSortSource,
      high: record.stakesSortSource1,
      pointScore: record.pointScoreSortSource,
      cap: record.capSortSource,
      ante: toNumber(record.ante ?? 0),
    };
  }
  const { stacksLow, stacksHigh, pointScore, cap, ante } = record as TableDetails;
  return { low: stacksLow, high: stacksHigh, pointScore, cap, ante };
}
