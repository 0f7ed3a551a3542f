/*
 * Supplies the ids of a poker table's controls and builds their starting values and labels.
 * ActionsStates.initialize calls the three default builders and keeps the maps they return; each
 * call makes new maps, so tables can change theirs without affecting one another. Settings with
 * several options are stored as a position in a list of choices, so the lists, the stored numbers
 * and the lookup of the player's preset answer must all agree on the order. The builders of
 * settings and buttons reject a game that GameTypes doesn't contain.
 */
import { AppSettings } from '../../../core/settings/AppSettings';
import { OnServerSettings } from '../../../core/settings/OnServerSettings';
import { PokerSettings } from '../../../core/settings/PokerSettings';
import { ClientPermissions } from '../../../data/ClientPermissions';
import { Permissions } from '../../../data/Permissions';
import { GameTypes } from '../../../net/vocabulary/tables/GameTypes';

const ids = {
  // Game settings: -1 not offered, 0 off, 1 on, 2 on and highlighted; or the index of a choice
  GS_SIT_OUT: 'gameSettingSitOut',
  GS_SIT_OUT_NEXT_BLIND: 'gameSettingSitOutNextBlind',
  GS_WAIT_BB: 'gameSettingWaitBB',
  GS_DISPLAY_BB: 'gameSettingDisplayBB',
  GS_AUTO_MUCK: 'gameSettingAutoMuck',
  GS_FOLD_NEXT_ROUND: 'gameSettingFoldNextRound',
  GS_DEAL_MAKING: 'gameSettingMakeDeal',
  GS_AUTO_ADDON: 'gameSettingAutoAddon',
  GS_AUTO_REBUY: 'gameSettingAutoRebuy',
  GS_ASK_STRADDLE: 'gameSettingAskStraddle',
  GS_ASK_MULTI_BOARD: 'gameSettingAskMultiBoard',
  GS_ASK_ALL_IN_CASHOUT: 'gameSettingAskAllInCashout',
  GS_DONT_SHOW_DIALOG_NEW_ROUND: 'gameSettingDontShowDialogNewRound',
  /** The last value of `GS_WAIT_BB` when it was offered. Never shown. */
  WAIT_BB_STATE: 'gameSettingWaitBBState',
  /** Set if the player couldn't pay for an automatic add-on. Never shown. */
  WAIT_AUTO_ADDON: 'gameSettingWaitAddonState',

  // Menu buttons: -1 hidden, 0 disabled, 1 enabled. With "element#action", several actions share one element.
  MB_LOBBY: 'lobby',
  MB_HISTORY: 'history',
  MB_LAST_HAND: 'lastHand',
  MB_BACK_TO_GAME: 'backToGame',
  MB_SETTINGS: 'settings',
  MB_LEAVE_TABLE: 'leaveTable',
  MB_ADDTABLE: 'addTable',
  MB_ADDENTRY: 'addEntry',
  MB_MANAGE_TABLE: 'manageTable',
  MB_BUY_CHIPS: 'buyChips#buyChips',
  MB_REBUY: 'buyChips#rebuy',
  MB_ADDON: 'buyChips#addon',
  MB_INVITE: 'buddiesInvite',
  MB_TO_TLOBBY: 'toTLobby',
  MB_RAKE: 'rake',

  // Elements of the table
  GAME_BUTTON: 'buttonGame',
  FULL_SCREEN_WINDOW: 'fullScreenWindow',
  NOTE: 'buttonNote',
  HB_HANDS_FIRS: 'buttonHistoryHandsFirst',
  HB_HANDS_BACKWARD: 'buttonHistoryHandsBackward',
  HB_HANDS_FORWARD: 'buttonHistoryHandsForward',
  HB_HANDS_LAST: 'buttonHistoryHandsLast',
  HB_HAND_FIRST: 'buttonHistoryHandFirst',
  HB_HAND_BACKWARD: 'buttonHistoryHandBackward',
  HB_HAND_FORWARD: 'buttonHistoryHandForward',
  HB_HAND_LAST: 'buttonHistoryHandLast',
  HB_HAND_MAIN: 'buttonHistoryHandMain',
  HB_HAND_MAIN_ICON: 'iconHistoryMain',
  HL_HISTORY_HAND: 'labelHistoryHand',
  HL_HISTORY_HANDS: 'labelHistoryHands',
  HISTORY_STATES_BAR: 'buttonsHistoryStates',
  HISTORY_HAND_NAVIGATOR: 'handNavigator',
  HISTORY_HANDS_NAVIGATOR: 'handsNavigator',

  // Streets
  PRE_FLOP: 'preFlop',
  FLOP: 'flop',
  TURN: 'turn',
  RIVER: 'river',
} as const;

/** One option of a setting that has several. */
export interface SettingChoice {
  readonly key: string;
  readonly labelFormat: string;
  readonly icon?: string;
}

const { TABLE_ASK_NEVER, TABLE_ASK_ME, TABLE_ALWAYS_ACCEPT, TABLE_AUTO, TABLE_DOUBLE } = PokerSettings;

/**
 * The order of the entries fixes the stored numbers: 0 is never, 1 is ask, 2 is always accept.
 * Reordering them would change the meaning of every index already held.
 */
const answers = (question: string): SettingChoice[] =>
  Object.entries({
    NEVER_ASK: TABLE_ASK_NEVER,
    ASK_ME: TABLE_ASK_ME,
    ALWAYS_ACCEPT: TABLE_ALWAYS_ACCEPT,
  }).map(([answer, key]) => ({
    key,
    labelFormat: `{locale|STR_DLG_OPTIONS_${question}_${answer}}`,
    icon: '',
  }));

/**
 * Never must stay first, because 0 is also the fallback of defaultSettingValue, and double must
 * stay last, because the add-on list is cut from the front of this one.
 */
const purchases: SettingChoice[] = Object.entries({
  NEVER: TABLE_ASK_NEVER,
  AUTO: TABLE_AUTO,
  DOUBLE: TABLE_DOUBLE,
}).map(([name, key]) => ({ key, labelFormat: `{locale|STR_CTRL_GAMESETTINGS_AUTO_REBUY_${name}}` }));

/**
 * Cutting at the end keeps the remaining indexes equal to those of the full list. The cashout
 * question thus loses always accept (index 2), and the automatic add-on loses double.
 */
const providers = {
  GS_STRADDLE_PROVIDER: answers('STRADDLE_RESTRADDLE'),
  GS_MULTI_BOARD_PROVIDER: answers('RITT'),
  GS_ALL_IN_CASHOUT_PROVIDER: answers('ALLIN_INSURANCE').slice(0, 2),
  GS_AUTO_ADDON_PROVIDER: purchases.slice(0, 2),
  GS_AUTO_REBUY_PROVIDER: purchases,
};

/**
 * ActionsStates.getGameSettingValue uses the stored number as an index into these lists, so a
 * setting with an entry here must hold a position or -1. Ids without an entry are plain switches.
 */
const GS_PROVIDER_MAP: Readonly<Record<string, readonly SettingChoice[]>> = {
  [ids.GS_ASK_STRADDLE]: providers.GS_STRADDLE_PROVIDER,
  [ids.GS_ASK_MULTI_BOARD]: providers.GS_MULTI_BOARD_PROVIDER,
  [ids.GS_ASK_ALL_IN_CASHOUT]: providers.GS_ALL_IN_CASHOUT_PROVIDER,
  [ids.GS_AUTO_ADDON]: providers.GS_AUTO_ADDON_PROVIDER,
  [ids.GS_AUTO_REBUY]: providers.GS_AUTO_REBUY_PROVIDER,
};

/** The player's settings that preset the questions of a table. */
const GS_GLOBAL_SETTINGS_MAP: Readonly<Record<string, string>> = {
  [ids.GS_ASK_STRADDLE]: OnServerSettings.TABLE_STRADDLE_RESTRADDLE_ASK,
  [ids.GS_ASK_MULTI_BOARD]: OnServerSettings.TABLE_MULTI_TIME_ASK,
  [ids.GS_ASK_ALL_IN_CASHOUT]: PokerSettings.TABLE_INSURANCE_ASK,
};

/**
 * GameTypes also holds groups such as CHINESE_GAMES, hence the type unknown. The search compares
 * whole values, so the id of a game matches only an equal string.
 */
const KNOWN_GAMES: readonly unknown[] = Object.values(GameTypes);
const isOpenFace = (gameType: string) => GameTypes.CHINESE_GAMES.includes(gameType);

function checkGame(gameType: string): void {
  if (!KNOWN_GAMES.includes(gameType)) throw new Error(`Game '${gameType}' is not supported`);
}

/**
 * Translates the player's saved answer into its position in the list of the setting. An answer
 * that the list lacks gives -1 from findIndex, which is raised to 0, the first option. For
 * example, a saved ask-me answer gives 1, while always accept gives 2 for the straddle but 0 for
 * the cashout, whose list has two entries.
 */
function defaultSettingValue(id: string): number {
  const answer = AppSettings.string(GS_GLOBAL_SETTINGS_MAP[id] ?? '');
  return Math.max(0, GS_PROVIDER_MAP[id]?.findIndex(({ key }) => key === answer) ?? 0);
}

/**
 * Settings left out of the map read as -1 through ActionsStates.getGameSetting, just like those
 * stored as -1. The difference is that getGameSettings lists only the stored ones, in the order in
 * which they are added here.
 */
function getDefaultGameSettings(
  gameType: string,
  _history: boolean,
  tournament: boolean,
  straddle: boolean,
  multiBoard: boolean,
  allInCashout: boolean,
): Map<string, number> {
  checkGame(gameType);
  const { TABLE_STACKS_AS_BB, TABLE_STACKS_AS_BB_TOURNAMENT, TABLE_STACKS_AS_BB_CASH } = PokerSettings;
  // The general setting is enough by itself; otherwise the one for this kind of table, tournament
  // or cash, decides.
  const inBigBlinds =
    AppSettings.boolean(TABLE_STACKS_AS_BB) ||
    AppSettings.boolean(tournament ? TABLE_STACKS_AS_BB_TOURNAMENT : TABLE_STACKS_AS_BB_CASH);
  // Outside the Hold'em games the display in big blinds is not offered, whatever the player has
  // chosen.
  const settings = new Map<string, number>([
    [ids.GS_SIT_OUT, 0],
    [ids.GS_DISPLAY_BB, GameTypes.HOLDEM_GAMES.includes(gameType) ? Number(inBigBlinds) : -1],
  ]);
  const ask = (id: string) => settings.set(id, defaultSettingValue(id));
  const byChoice = Permissions.ORVANE_FEATURES_RUN_IT_MULTI_TIMES_BY_PLAYER_CHOICE;
  if (straddle) ask(ids.GS_ASK_STRADDLE);
  // The table's own flag isn't enough here: the client also needs the permission for the player's
  // choice, or the question stays out of the map.
  if (multiBoard && ClientPermissions.checkPermission(byChoice)) ask(ids.GS_ASK_MULTI_BOARD);
  if (allInCashout) ask(ids.GS_ASK_ALL_IN_CASHOUT);
  if (tournament) settings.set(ids.GS_AUTO_ADDON, -1).set(ids.GS_AUTO_REBUY, -1).set(ids.GS_DEAL_MAKING, -1);
  // Open-face games end here, so they get no entries for mucking, waiting for the blind or leaving
  // at the next blind.
  if (isOpenFace(gameType)) return settings;
  // The Turkish game offers folding the next round in place of sitting out at the next blind, so
  // only one of the two ids gets into the map.
  const leaving = gameType === GameTypes.TURKISH ? ids.GS_FOLD_NEXT_ROUND : ids.GS_SIT_OUT_NEXT_BLIND;
  return settings.set(ids.GS_AUTO_MUCK, 1).set(ids.GS_WAIT_BB, -1).set(leaving, -1);
}

/**
 * The history flag comes before the tournament flag, in the reverse order of
 * ActionsStates.initialize. Both are booleans, so the type check doesn't notice a swap.
 */
function getDefaultMenuButtons(
  gameType: string,
  history: boolean,
  tournament: boolean,
  boost: boolean,
  isPrivate: boolean,
): Map<string, number> {
  checkGame(gameType);
  // Where several flags apply, the one tested first wins. A replayed tournament has a disabled
  // invite button (0), because history is tested before tournament, while a live tournament hides
  // it (-1). A live cash table that is neither boost nor private starts with adding tables at 1,
  // buying chips at 0 and rebuy at -1.
  return new Map<string, number>([
    [ids.MB_LOBBY, 1],
    [ids.MB_HISTORY, history ? Number(!ClientPermissions.checkPermission(Permissions.PLAY_MONEY_ONLY)) : -1],
    [ids.MB_LAST_HAND, history ? -1 : 0],
    [ids.MB_BACK_TO_GAME, history ? 1 : -1],
    [ids.MB_SETTINGS, 1],
    [ids.MB_LEAVE_TABLE, 1],
    [ids.MB_ADDTABLE, tournament || boost || isPrivate ? -1 : 1],
    [ids.MB_ADDENTRY, boost && !tournament ? 1 : -1],
    [ids.MB_MANAGE_TABLE, -1],
    [ids.MB_BUY_CHIPS, history || tournament || isOpenFace(gameType) ? -1 : 0],
    [ids.MB_REBUY, tournament && !history ? 0 : -1],
    [ids.MB_INVITE, history ? 0 : tournament ? -1 : 1],
    [ids.MB_TO_TLOBBY, tournament ? 1 : -1],
    [ids.MB_ADDON, -1],
  ]);
}

function getDefaultLocales(gameType: string, tournament: boolean): Map<string, string> {
  const blind = gameType === GameTypes.POKER32CARD ? 'OB' : 'BB';
  // Tournament is tested first, so an open-face tournament uses the tournament text and not the
  // one about the next round.
  const sitOut = tournament ? 'TOURN' : isOpenFace(gameType) ? 'NEXT_ROUND' : 'NEXT_HAND';
  return new Map<string, string>([
    [ids.GS_SIT_OUT, `STR_CTRL_GAMESETTINGS_SITOUT_${sitOut}`],
    [ids.GS_SIT_OUT_NEXT_BLIND, `STR_CTRL_GAMESETTINGS_SITOUT_NEXT_${blind}`],
    [ids.GS_WAIT_BB, `STR_CTRL_GAMESETTINGS_WAIT_FOR_${blind}`],
    [ids.GS_DISPLAY_BB, 'STR_OPTIONS_STACKS_AS_BB_SHORT'],
    [ids.GS_AUTO_MUCK, 'STR_CTRL_GAMESETTINGS_AUTOMUCK'],
    [ids.GS_FOLD_NEXT_ROUND, 'STR_CTRL_GAMESETTINGS_FOLD_NEXT_ROUND'],
    [ids.GS_AUTO_ADDON, 'STR_CTRL_GAMESETTINGS_AUTO_ADDON'],
    [ids.GS_AUTO_REBUY, 'STR_CTRL_GAMESETTINGS_AUTO_REBUY'],
    [ids.GS_ASK_STRADDLE, 'STR_CTRL_GAMESETTINGS_ASK_STRADDLE'],
    [ids.GS_ASK_MULTI_BOARD, 'STR_CTRL_GAMESETTINGS_ASK_MULTI_BOARD'],
    [ids.GS_ASK_ALL_IN_CASHOUT, 'STR_CTRL_GAMESETTINGS_ASK_ALL_IN_CASHOUT'],
    [ids.MB_HISTORY, 'STR_CTRL_TABLECONTROL_BTN_GAMEHISTORY'],
    [ids.MB_BUY_CHIPS, 'STR_CTRL_TABLECONTROL_BTN_BUYCHIPS'],
    [ids.MB_REBUY, 'STR_CTRL_TABLECONTROL_BTN_REBUY'],
    [ids.MB_ADDON, 'STR_CTRL_TABLECONTROL_BTN_ADDON'],
  ]);
}

/**
 * Splits at single spaces, so a name can't contain one, and a single word gives a list of one.
 */
const list = (names: string): readonly string[] => names.split(' ');

/** The names of a table's settings, menu buttons and elements, and the defaults for each kind of table. */
export const ActionsConstants = {
  ...ids,
  ...providers,
  GS_PROVIDER_MAP,
  GS_GLOBAL_SETTINGS_MAP,
  /** The endings of the action buttons' names, by position. */
  GB_MAP: list('Left Mid Right Right4 Left4 Sit Group SkipStraddle Straddle Discard'),
  CB_MAP_MOBILE: list('Ready Sit Sit Group SortRankSuit'),
  /** Actions whose amount comes from the slider. */
  BET_ACTIONS: list('Raise Bet BringIn Open Blind Chaal'),
  SWAP_TO_HISTORY: [ids.HISTORY_HAND_NAVIGATOR, ids.HISTORY_HANDS_NAVIGATOR] as readonly string[],
  SWAP_TO_GAME_MOBILE: list('chat'),
  getDefaultGameSettings,
  getDefaultMenuButtons,
  getDefaultLocales,
  defaultSettingValue,
} as const;
