// Commands of the player at a table, except for game actions and results of dialogs.
import { PokerSounds } from '../../../assets/sound/PokerSounds';
import { UrlNavigator } from '../../../core/addresses/UrlNavigator';
import { AppInfo } from '../../../core/environment/AppInfo';
import { SimpleCall } from '../../../core/events/SimpleCall';
import { QVLog } from '../../../core/log/QVLog';
import { AppSettings } from '../../../core/settings/AppSettings';
import { InGameSettings } from '../../../core/settings/InGameSettings';
import { PokerSettings } from '../../../core/settings/PokerSettings';
import { DataService } from '../../../data/DataService';
import { Resolution } from '../../../display/stage/Resolution';
import { request } from '../../../net/connection/request';
import { PokerInteraction as Ui } from '../../../net/dialogs/PokerInteraction';
import { DataKeyGlobal } from '../../../net/vocabulary/keys/DataKeyGlobal';
import { ExternalProtocol as Host } from '../../../net/vocabulary/protocol/ExternalProtocol';
import { PokerProtocol } from '../../../net/vocabulary/protocol/PokerProtocol';
import { TableTypes } from '../../../net/vocabulary/tables/TableTypes';
import { BroadcastAction } from '../../../net/vocabulary/views/BroadcastAction';
import { DialogState } from '../../../net/vocabulary/views/DialogState';
import { PokerAction as Join } from '../../../net/vocabulary/views/PokerAction';
import { PokerActions as A } from '../../../net/vocabulary/views/PokerActions';
import { TIME_LONG } from '../../../net/vocabulary/views/toastTimes';
import { HISTORY_REDIRECT_MAP } from '../../../net/vocabulary/web/PokerWebLinks';
import { NetworkServices } from '../../../services/NetworkServices';
import { HistoryNetwork } from '../../../sessions/table/history/HistoryNetwork';
import { ActionsConstants as C } from '../../../sessions/table/state/ActionsConstants';
import { SeatConstants } from '../../contracts/SeatConstants';
import type { TableCore } from '../TableCore';
import {
  applySessionOption,
  broadcastCall,
  SESSION_OPTIONS,
  showDialogBonuses,
  showSettings,
} from './broadcasts';
import { handleCloseRequest, showShutdown, waitingListOf } from './closing';
import { hasTableGroups, joinGame, openGroupBuyChips } from './joining';
import { fetchLimits, hasSessionLimits, openLimitsDialog } from './limits';
import { closeDialog, isOpen, toast, toggleDialog, updateOpenDialog } from './messages';
import { changeWaitingForRebuy, isRebuyRestricted, showRestriction } from './players';
import { funcRemoveSitOut, setSitOut, sitIn } from './preferences';
import { controlReplay } from './replay';
import { shareTable } from './screen';
import { isAskedToRebuy, showRebuyDialog, stateDeal } from './tournament';

/**
 * Runs the commands a player gives at a table, each written as an id with optional values, such as
 * "redirect|address". parseAction splits the text, passes some ids on as an event or to the
 * replay, and looks up the others in COMMANDS, which merges the tables of this module. The
 * handlers keep no state here: they read the session and its details, then send a request, change
 * a setting or open a dialog. Some issue further commands through game.parseAction. Several dialog
 * commands work as toggles, so pressing again closes the dialog.
 */
interface Call {
  readonly id: string;
  /** The parts after the id, separated by "|". */
  readonly values: readonly string[];
  /**
   * The state wanted by commands that switch something on or off, such as C.GS_SIT_OUT. Many
   * handlers ignore it.
   */
  readonly selected: boolean;
}

/**
 * parseAction drops the result, so short handlers may return whatever their expression gives.
 */
type Commands = Readonly<Record<string, (game: TableCore, call: Call) => unknown>>;

const LEAVE_ALL_WAITING_LISTS = 'LAWL';

export function parseAction(game: TableCore, action: string, selected: boolean): void {
  QVLog.info(`[action][table] Table action call « ${action}, ${selected} »`, game);
  const { net } = game;
  // Once the table is being left, or before it has a session, commands are dropped with no trace
  // but the log entry above.
  if (!net || net.leaving) return;
  const [id = '', ...values] = action.split('|');

  // This check comes before COMMANDS, so an id listed here never reaches a handler below. History
  // actions count only while the table shows a history.
  if (A.EXTERNAL_ACTIONS.includes(id) || (net.details.isHistory && A.HISTORY_ACTIONS.includes(id))) {
    if (id === A.HA_SHOW_LAST_HAND || id === A.HA_BACK_TO_GAME) {
      if (AppInfo.mobile) game.interaction.hideDialogs();
      else if (game.buttonBonuses) game.buttonBonuses.enabled = !game.buttonBonuses.enabled;
    }
    // Passes on the whole text, values included, and not just the id.
    game.callEvent(SimpleCall.ACTION, { action });
  } else if (net instanceof HistoryNetwork && id.startsWith(A.HAA_PREFIX))
    controlReplay(game, net, id, values[0]);
  else {
    // Such an action also goes through funcRemoveSitOut. Sitting in and sitting out are left out
    // because they decide that state themselves.
    if (A.SP_ACTIONS.includes(id) && id !== A.AB_SIT_IN && id !== A.AB_SIT_OUT) {
      game.audioPlayer.play(PokerSounds.SOUND_BUTTON);
      funcRemoveSitOut(game);
    }
    // Only own keys count, so an id like "toString" can't reach an inherited function. Unknown ids
    // do nothing.
    if (Object.hasOwn(COMMANDS, id)) COMMANDS[id]?.(game, { id, values, selected });
  }
}

// ---------------------------------------------------------------- seats and waiting lists

function join(game: TableCore, { id }: Call): void {
  // The error is only logged, and the command still goes on to joinGame.
  if (game.session.status.mySeat > -1)
    QVLog.error(`The player is at the table, but was able to press ${id}`, game);
  joinGame(game, id);
}

function leaveWaitingList(game: TableCore): void {
  game.session.requests.actionLeaveWaitingList();
  game.refreshWaitingListButtons(false);
}

function leaveGroupWaitingList(game: TableCore): void {
  const { details, requests } = game.session;
  // On mobile the host gets the call to leave the group's list, elsewhere the session sends the
  // request, and only if there is a group id. The buttons are refreshed either way.
  if (AppInfo.mobile) game.external?.makeCall(Host.LEAVE_TABLE_GROUP_WAITING_LIST, details.groupId);
  else if (details.groupId) requests.leaveTableGroupWaitingList(details.groupId);
  game.refreshWaitingListButtons(false);
}

function addTable(game: TableCore): void {
  const { details, status } = game.session;
  const entries = details.groupMyWaitingListEntries;
  // With no entries in the group's waiting lists there is nothing to ask: a seated player goes on
  // to buy chips in the group, anyone else joins.
  if (entries <= 0) {
    if (status.mySeat > -1) void openGroupBuyChips(game);
    else joinGame(game, Join.AB_JOIN_GAME);
    return;
  }
  // The count goes in twice, once for numString and once as a value of the text. With 2 entries it
  // reads {locale|{numString|STR_QST_LEAVE_WAITING_LIST|2}|2}.
  const text = `{locale|{numString|STR_QST_LEAVE_WAITING_LIST|${entries}}|${entries}}`;
  // Labels and actions cross here: the button labelled STR_OK only closes the question, while the
  // one for leaving the list answers with ACTION_OK.
  const buttons = [
    { labelFormat: '{locale|STR_OK}', action: Ui.ACTION_CLOSE },
    { labelFormat: '{locale|STR_UNJOIN_WAITING_LIST}', action: Ui.ACTION_OK },
  ];
  const question = Ui.QUESTION_LEAVE_WAITING_LIST;
  game.interaction.showDialog(
    Ui.message(question, text, '{locale|STR_MESSAGE}', DialogState.QUESTION, buttons),
    question,
  );
}

const SEATING: Commands = {
  [Join.AB_JOIN_GAME]: join,
  [Join.AB_JOIN_WAITING_LIST]: join,
  [Join.AB_REGISTER]: ({ session: net }) => net.requests.getWindfallPlayerInfo(net.windfallId),
  [Join.AB_UNREGISTER]: ({ session: net }) =>
    net.requests.unRegisterTournamentPlayer(net.windfallId, TableTypes.WINDFALL_TOURNAMENT),
  [Join.AB_SHOW_WAITING_LIST]: game =>
    toggleDialog(game, Ui.DIALOG_WAITING_LIST, () => Ui.waitingList(waitingListOf(game))),
  [Join.AB_LEAVE_WAITING_LIST]: leaveWaitingList,
  [Join.AB_LEAVE_GROUP_WAITING_LIST]: leaveGroupWaitingList,
  // Runs both commands through parseAction, so each list is left just as if its own button had
  // been pressed.
  [LEAVE_ALL_WAITING_LISTS]: game => {
    game.parseAction(Join.AB_LEAVE_WAITING_LIST);
    game.parseAction(Join.AB_LEAVE_GROUP_WAITING_LIST);
  },
  [A.MB_ADD_TABLE]: addTable,
  [A.MB_ADD_ENTRY]: game => game.external?.makeCall(Host.BOOST_BUYCHIPS),
  // A replay doesn't know the player's current seat. So the page sets `selected` to true if there is one.
  [A.MB_LEAVE_TABLE]: (game, { selected }) => handleCloseRequest(game, selected),
  [A.AUTOJOIN_DROP_CHOICE]: game => {
    game.interaction.hideMessage(Ui.MESSAGE_ANY);
    // Read before the record is removed in the next step, because the text of the toast depends on
    // it.
    const joined = AppSettings.boolean(InGameSettings.AUTO_JOIN_GROUP_WAITING_LIST_TEMPORARY);
    AppSettings.removeRecord(InGameSettings.AUTO_JOIN_GROUP_WAITING_LIST_TEMPORARY);
    toast(
      game,
      'info',
      joined ? '{locale|STR_AUTOJOIN_DISABLED}' : '{locale|STR_AUTOSKIP_DISABLED}',
      TIME_LONG,
    );
    game.refreshWaitingListButtons();
  },
};

// ---------------------------------------------------------------- chips

function buyChips(game: TableCore): void {
  // The seat is checked first, so a player without one doesn't even close the dialog. If the
  // dialog was open, this press only closes it.
  if (game.session.status.mySeat < 0 || closeDialog(game, Ui.DIALOG_BUY_CHIPS)) return;
  // Without session limits the server is asked directly. With them the limits are fetched first,
  // and an empty result opens nothing.
  if (!hasSessionLimits()) game.session.requests.actionReBuy();
  else void fetchLimits(game).then(limits => limits && openLimitsDialog(game, limits, '', -1, true));
}

const RESTRICTED: Readonly<Record<string, Readonly<Record<string, string>>>> = {
  [A.MB_REBUY]: {
    [TableTypes.SNG_TABLE]: 'STR_DLG_MESSAGEBOX_ERROR_REBUY_TYPES_SNG',
    [TableTypes.TOURNAMENT_TABLE]: 'STR_DLG_MESSAGEBOX_ERROR_REBUY_TYPES_TOURNAMENT',
  },
  [A.MB_ADDON]: {
    [TableTypes.SNG_TABLE]: 'STR_DLG_MESSAGEBOX_ERROR_ADDON_TYPES_SNG',
    [TableTypes.TOURNAMENT_TABLE]: 'STR_DLG_MESSAGEBOX_ERROR_ADDON_TYPES_TOURNAMENT',
  },
};

/**
 * Serves both the rebuy and the add-on button. The id chooses the restriction text and the branch
 * below.
 */
function rebuy(game: TableCore, { id }: Call): void {
  const { details, status, serverTime, gameState, orders } = game.session;
  if (status.mySeat < 0 || closeDialog(game, Ui.DIALOG_REBUY)) return;
  // The text is looked up by button and then by table type. A type missing from RESTRICTED gives
  // undefined, and the command still ends here.
  if (isRebuyRestricted(details)) return showRestriction(game, RESTRICTED[id]?.[details.type ?? '']);
  if (id === A.MB_REBUY) {
    // A busted player gets other terms than a player who only wants more chips.
    const wait = gameState?.waitingForRebuy;
    // The start time ties the order to this particular wait. While that purchase has no answer
    // yet, another press must not offer it again.
    if (orders.isOpen('rebuy', wait?.startTime)) return;
    if (!wait || !isAskedToRebuy(game)) return showRebuyDialog(game);
    // Has to be cleared before the call below, since pressing the button takes back an earlier
    // refusal of the offer.
    wait.declined = false;
    return changeWaitingForRebuy(game, wait);
  }
  // An add-on already ordered is still awaiting its answer, so no second dialog opens.
  if (orders.isOpen('addon')) return;
  const { tiBreak, tournamentInfo } = details;
  const clock = { time: tiBreak?.duration, startTime: tiBreak?.periodFrom, currentTime: serverTime.time };
  // While the break is launching, the left operand is false, and spreading false adds no fields,
  // so the dialog gets no clock. In other cases it gets the period of the break together with the
  // server's time.
  showRebuyDialog(game, { isAddon: true, ...(!tournamentInfo?.break.launching && clock) });
}

// ---------------------------------------------------------------- options of the player

/** Stores the option and returns its name in the protocol. */
function choose({ session: { actionsStates } }: TableCore, { id, values }: Call): string | undefined {
  // A missing value counts as 0. The setting is stored first, because the name read next is that
  // of the new value.
  actionsStates.setGameSetting(id, Number(values[0] ?? 0));
  return actionsStates.getGameSettingValue(id);
}

function switchStacksDisplay(game: TableCore): void {
  const { actionsStates } = game.session;
  const inBlinds = actionsStates.getGameSetting(C.GS_DISPLAY_BB);
  // -1 is left as it is and never switched. Otherwise 1 becomes 0 and 0 becomes 1. The wallet is
  // updated in each case.
  if (inBlinds !== -1) actionsStates.setGameSetting(C.GS_DISPLAY_BB, inBlinds > 0 ? 0 : 1);
  game.updateWalletMode();
}

function sessionOption(game: TableCore, { id, selected }: Call): void {
  // Stopping cash games also gives up the group's waiting list, and this happens before the option
  // is applied and broadcast. Without entries or table groups that step is skipped.
  const waits = game.session.details.groupMyWaitingListEntries > 0 && hasTableGroups();
  if (id === A.AB_SESSION_OPTIONS_STOP_CASH && waits)
    game.parseAction(Join.AB_LEAVE_GROUP_WAITING_LIST, selected);
  applySessionOption(game, id);
  broadcastCall(game, id);
}

function switchSettings(game: TableCore, value: boolean, ...keys: string[]): void {
  for (const key of keys) AppSettings.setRecord(key, String(value));
  // Lets an open settings dialog follow a change that was made outside it.
  updateOpenDialog(game, Ui.DIALOG_SETTINGS, { toUpdate: true, avatarTabEnabled: false });
}

const CHOICES: Commands = {
  [A.AS_SWITCH_STACKS_DISPLAY]: switchStacksDisplay,
  [C.GS_DISPLAY_BB]: switchStacksDisplay,
  [C.GS_AUTO_ADDON]: choose,
  [C.GS_AUTO_REBUY]: choose,
  [C.GS_ASK_ALL_IN_CASHOUT]: choose,
  // The choice is stored even if it has no name in the protocol, but then nothing is sent. The
  // multi-board option below works the same way.
  [C.GS_ASK_STRADDLE]: (game, call) => {
    const value = choose(game, call);
    if (value) game.session.requests.setPlayerStraddleRestraddleSetting(value);
  },
  [C.GS_ASK_MULTI_BOARD]: (game, call) => {
    const value = choose(game, call);
    if (value) game.session.requests.setPlayerMultiTimeSetting(value);
  },
  // Stores the choice, tells the server, and only then refreshes the options here and through a
  // broadcast, so that they are drawn from the new state.
  [C.GS_SIT_OUT]: (game, { selected }) => {
    setSitOut(game, selected);
    if (selected) game.session.requests.actionSitOut();
    else sitIn(game);
    game.sessionOptions?.refreshSessionOptions();
    broadcastCall(game, A.AB_SESSION_OPTIONS_REFRESH);
  },
  // Takes the new state from selected and not from the values, which is why it doesn't use choose.
  [C.GS_DEAL_MAKING]: ({ session: net }, { id, selected }) => {
    net.requests.actionMakeDealStatus(selected);
    net.actionsStates.setGameSetting(id, selected ? 1 : 0);
  },
  [A.AB_SIT_OUT]: game => game.session.requests.actionSitOut(),
  [A.AB_SIT_IN]: sitIn,
  [A.AB_TIME_BANK]: game => game.session.requests.actionUseTimeBank(),
  ...Object.fromEntries(SESSION_OPTIONS.map(id => [id, sessionOption])),
  [A.MB_MUTE_SOUND]: game =>
    switchSettings(game, !AppSettings.boolean(PokerSettings.VOLUME_MUTE), PokerSettings.VOLUME_MUTE),
  [A.MB_MUTE_CHAT]: game => {
    const keys = [PokerSettings.CHAT_SHOW_PLAYER_MESSAGES, PokerSettings.CHAT_DRAW_CHAT_BALLOONS];
    // If either of the two is on, both go off, and only when both are off do they go on. Messages
    // on with balloons off therefore ends with both off, so the pair can't stay split.
    switchSettings(game, !keys.some(key => AppSettings.boolean(key)), ...keys);
  },
};

// ---------------------------------------------------------------- dialogs and panels

export function switchChat({ chat }: TableCore): void {
  // Without a chat the test gives undefined and the other branch does nothing either.
  if (chat?.opened) chat.hide();
  else chat?.show();
}

function rakeStructure(game: TableCore): void {
  const net = game.session;
  if (net.details.isTournament || net.details.isHistory) return;
  const structure = net.getRakeStructure();
  // A structure already received is shown at once, or closed if it is open. Otherwise this press
  // only sends the request.
  if (structure) toggleDialog(game, Ui.DIALOG_RAKE_STRUCTURE, () => Ui.rakeStructure(net.details, structure));
  else net.requests.actionGetRakeStructure();
}

function openBonuses(game: TableCore): void {
  if (closeDialog(game, Ui.DIALOG_BONUSES)) return;
  const hub = NetworkServices.networks;
  // An unseen bonus is asked for first, through the lobby on mobile and through the table's
  // session elsewhere, and the button is disabled. Without one the dialog opens, but not on
  // mobile.
  if (hub?.hasUnseenBonus) {
    (AppInfo.mobile ? hub.lobby : game.session)?.send(request(PokerProtocol.REQ_GET_UNSEEN_PROMO_USAGES));
    if (game.buttonBonuses) game.buttonBonuses.enabled = false;
  } else if (!AppInfo.mobile) showDialogBonuses(game);
}

function openHistory({ session: { details } }: TableCore): void {
  const page = HISTORY_REDIRECT_MAP[details.tableType ?? ''];
  // Table types without an entry in the map have no page to open, and mobile never opens one.
  if (page && !AppInfo.mobile) void UrlNavigator.open(page, { params: { game: details.gameType } });
}

const PANELS: Commands = {
  [A.AB_SESSION_STATISTIC]: game => game.interaction.showDialog(Ui.sessionStatistic(game.session.details)),
  [A.AB_TOURNAMENT_INFO]: game => game.interaction.showDialog(Ui.tournamentDetails()),
  [A.AB_RAKE_STRUCTURE]: rakeStructure,
  [A.DLG_OPEN_BUDDIES_INVITE]: game => {
    const { details, serverTime } = game.session;
    toggleDialog(game, Ui.DIALOG_BUDDIES_INVITE, () =>
      Ui.buddiesInvite(details.tableDetails, null, null, null, 'single', serverTime.runtimeOffset),
    );
  },
  [A.OPEN_LEVEL_PROGRESS]: game => {
    // Ends here if the dialog isn't available or is already open, so unlike a toggle a second
    // press doesn't close it.
    if (!game.interaction.isDialogExist(Ui.DIALOG_LEVEL_PROGRESS) || isOpen(game, Ui.DIALOG_LEVEL_PROGRESS))
      return;
    game.interaction.showDialog(Ui.levelProgress(DataService.getData(DataKeyGlobal.LEVEL_PROGRESS)));
  },
  // closeDialog reports whether it closed something, and only if not are the settings shown. The
  // three commands for single tabs skip this and always show theirs.
  [A.MB_SETTINGS]: game => closeDialog(game, Ui.DIALOG_SETTINGS) || showSettings(game),
  [A.MB_TABLE_OPTIONS]: game => showSettings(game, 'tabTable'),
  [A.MB_SOUND_OPTIONS]: game => showSettings(game, 'tabSound'),
  [A.MB_THEME_OPTIONS]: game => showSettings(game, 'tabThemeTable'),
  [A.MB_MANAGE_TABLE]: game =>
    toggleDialog(game, Ui.DIALOG_MANAGE_TABLE, () => Ui.manageTable(game.session.details.tableConfig)),
  [SeatConstants.ACTION_PLAYER_NOTE]: game => {
    // The note holds only the player's id, so the seat is searched again at this moment. A player
    // who is no longer found gets no dialog, and neither does a history.
    const seat = game.getSeatByUUID(game.note?.uuid);
    if (!seat?.uuid || game.session.details.isHistory) return;
    game.interaction.showDialog(Ui.playerNote(seat.nick, seat.uuid, seat.noteInfo, seat.noteIcon));
  },
  // A note with a missing or zero count sends nothing.
  [A.AB_SET_NOTE]: ({ note, session }) =>
    note?.count && session.requests.actionEditNote(note.uuid, note.icon, note.note),
  [A.AB_OPEN_BONUSES]: openBonuses,
  // Shows the deal again from the data the session holds now, not from what the clicked message
  // said.
  [A.DM_MESSAGE_CLICK]: game => stateDeal(game, game.session.getDealInfo()),
  [A.DLG_OPEN_REPORT]: game => game.interaction.showDialog(Ui.report()),
  [A.MB_HISTORY]: openHistory,
  [A.HAND_HISTORY]: openHistory,
  [A.MB_SWITCH_CHAT]: switchChat,
  [A.CLOSE_CHAT]: game => game.chat?.hide(),
  [A.LOBBY_SHOW_SHUTDOWN_LABEL]: game => showShutdown(game, Ui.MESSAGE_SOFT_SHUTDOWN),
};

const WINDOWS: Commands = {
  [A.MB_FULLSCREEN_WINDOW]: () => Resolution.switchFullScreen(!Resolution.isFullScreen),
  [A.MB_CASCADE_WINDOWS]: game => game.external?.makeCall(Host.CASCADE_POKER_TABLES),
  [A.MB_TILE_WINDOWS]: game => game.external?.makeCall(Host.TILE_POKER_TABLES),
  [A.MB_RESTORE_WINDOW]: game => game.external?.makeCall(Host.RESTORE_DEFAULT_SIZE),
  [A.MB_CASINO]: game => {
    game.external?.makeCall(Host.OPEN_LOBBY);
    broadcastCall(game, BroadcastAction.SHOW_CASINO_TAB);
  },
  // Only the first value is used, so a link containing "|" is cut off there. An empty link opens
  // nothing.
  redirect: (_game, { values: [link] }) => link && UrlNavigator.open(link),
  [Ui.ACTION_SHARE]: shareTable,
};

/**
 * On equal keys the later entry wins, so the order of the spreads matters. parseAction stands
 * above this constant but reads it only when called, after the module has loaded.
 */
const COMMANDS: Commands = {
  ...SEATING,
  ...CHOICES,
  ...PANELS,
  ...WINDOWS,
  [A.MB_BUY_CHIPS]: buyChips,
  [A.MB_REBUY]: rebuy,
  [A.MB_ADDON]: rebuy,
  [A.ITEM_THROW]: (game, { values: [item = '', seat] }) =>
    game.session.requests.throwItem(item, Number(seat)),
  // Joins the values again, because parseAction has split the text at every "|". The values a and
  // b become "a|b", as they were sent.
  [A.SEND_EMOJI]: (game, { values }) => game.session.requests.sendEmoji(values.join('|')),
};
