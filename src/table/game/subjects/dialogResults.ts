// Handlers for the results of a table's dialogs.
import { UrlNavigator } from '../../../core/addresses/UrlNavigator';
import { AppInfo } from '../../../core/environment/AppInfo';
import { SimpleCall } from '../../../core/events/SimpleCall';
import { QVLog } from '../../../core/log/QVLog';
import { AppSettings } from '../../../core/settings/AppSettings';
import { request } from '../../../net/connection/request';
import { PokerInteraction as Ui } from '../../../net/dialogs/PokerInteraction';
import { TargetBalanceType } from '../../../net/vocabulary/players/TargetBalanceType';
import { ExternalProtocol as Host } from '../../../net/vocabulary/protocol/ExternalProtocol';
import { SeatState } from '../../../net/vocabulary/tables/SeatState';
import { BroadcastAction } from '../../../net/vocabulary/views/BroadcastAction';
import { PokerAction } from '../../../net/vocabulary/views/PokerAction';
import { PokerActions as A } from '../../../net/vocabulary/views/PokerActions';
import { STAYS } from '../../../net/vocabulary/views/toastTimes';
import { NetworkServices } from '../../../services/NetworkServices';
import { refusalOf } from '../../../sessions/lobby/replies';
import { ActionsConstants as C } from '../../../sessions/table/state/ActionsConstants';
import { SeatConstants } from '../../contracts/SeatConstants';
import type { ActionRecord, DialogMap, TableCore } from '../TableCore';
import { switchChat } from './actions';
import { BONUS_LISTS, broadcastCall, showSettings } from './broadcasts';
import { handleCloseRequest, hardCloseTable, saveCloseTable } from './closing';
import { drawTourneyRegisterState } from './dependents';
import { parseError } from './errors';
import { hasTableGroups, putPlayerAtTablesGroup, takeSeatByRequest } from './joining';
import { fetchLimits, limitsIn, openLimitsDialog } from './limits';
import {
  closeDialog,
  isOpen,
  showConnectionGivenUp,
  showConnectionLost,
  showRebuyPause,
  toast,
  updateOpenDialog,
} from './messages';
import { setSitOut } from './preferences';
import { sharePicture } from './screen';
import { offerSitIn } from './sitIn';
import { closeDealMaking, refreshAddonBreak, showTimeLimitFinish } from './tournament';

type Handler = (game: TableCore, result: ActionRecord) => unknown;

/** Returns a handler that selects another one by the action of the result. */
const byAction =
  (handlers: Readonly<Record<string, Handler>>, otherwise?: Handler): Handler =>
  (game, result) =>
    (Object.hasOwn(handlers, result.action) ? handlers[result.action] : otherwise)?.(game, result);

const closes = (id: string) => (game: TableCore) => closeDialog(game, id);
const redirect: Handler = (_game, { url }) => UrlNavigator.open(url);
const refreshButtons: Handler = game => game.refreshWaitingListButtons();
const sendChat: Handler = (game, { message, takeBack }) => {
  if (!game.session.requests.actionSendChatMessage(message)) takeBack?.();
};
const refreshBalance =
  (type: TargetBalanceType, idField: string): Handler =>
  (game, result) =>
    game.session.balance.requestTargetBalance(type, result[idField], result.mode, true);

const cancelBuying = (id: string) => (game: TableCore) => {
  const { gameState, requests } = game.session;
  closeDialog(game, id);
  if (gameState?.waitingForRebuy) gameState.waitingForRebuy.declined = true;
  requests.actionCancelBuyChips();
};

const isSittingOut = (game: TableCore) => game.ownSeat?.state === SeatState.OUT;

function sitOutWithoutChips(game: TableCore): void {
  if (isSittingOut(game) && game.session.actionsStates.getGameSetting(C.GS_SIT_OUT) === 0)
    setSitOut(game, true);
}

// ---------------------------------------------------------------- chips

const buyChips = byAction({
  [Ui.ACTION_OK]: (game, result) => {
    const { value, groupId, entries = 1, buyChipsAtThisTable, password, preferredKey } = result;
    const { orders, requests, status } = game.session;
    closeDialog(game, Ui.DIALOG_BUY_CHIPS);
    if (groupId) void putPlayerAtTablesGroup(game, entries, value, groupId, !!buyChipsAtThisTable, password);
    else {
      orders.place('chips');
      requests.actionBuyChips(value, result.continueAction);
    }
    if (!status.firstBuyIn) game.needShowAnonymousMessage = true;
    if (result.savePreferredBuyIn && AppSettings.string(preferredKey) !== String(value)) {
      AppSettings.setRecord(preferredKey, String(value));
    }
  },
  [Ui.ACTION_CLOSE]: game => {
    const { buyIn } = game.session;
    // The player may keep the seat and sit out. Don't offer the chips again.
    if (buyIn) buyIn.time = 0;
    cancelBuying(Ui.DIALOG_BUY_CHIPS)(game);
    if (!game.session.details.isTournament && isSittingOut(game)) offerSitIn(game);
    sitOutWithoutChips(game);
    game.refreshWaitingListButtons();
  },
  [Ui.ACTION_TIME_OUT]: cancelBuying(Ui.DIALOG_BUY_CHIPS),
  [Ui.ACTION_OPEN_BUY_IN_PREFERENCES_DIALOG]: game => showSettings(game, 'tabBuyin'),
  [Ui.ACTION_REBUY]: game => game.session.requests.actionReBuy(),
  [A.DLG_REFRESH_BALANCE]: refreshBalance(TargetBalanceType.SINGLE_TABLE, 'tableId'),
  redirect,
});

/** For each action, the means of payment and the number of rebuys. */
const REBUYS: Readonly<Record<string, readonly [type: string, number: number]>> = {
  [Ui.ACTION_OK]: ['BALANCE', 1],
  [Ui.ACTION_REBUY]: ['BALANCE', 1],
  [Ui.ACTION_REBUY2X]: ['BALANCE', 2],
  [Ui.ACTION_REBUY_TM]: ['TOURNAMENT_MONEY', 1],
  [Ui.ACTION_REBUY2X_TM]: ['TOURNAMENT_MONEY', 2],
  [Ui.ACTION_REBUY_CP]: ['COMP_POINTS', 1],
  [Ui.ACTION_REBUY2X_CP]: ['COMP_POINTS', 2],
};

const answerRebuy = byAction(
  {
    [Ui.ACTION_TIME_OUT]: cancelBuying(Ui.DIALOG_REBUY),
    [Ui.ACTION_CLOSE]: game => {
      cancelBuying(Ui.DIALOG_REBUY)(game);
      sitOutWithoutChips(game);
      refreshAddonBreak(game);
    },
    [A.DLG_REFRESH_BALANCE]: refreshBalance(TargetBalanceType.TOURNAMENT, 'tournamentId'),
    redirect,
  },
  (game, { action, isAddon }) => {
    const { details, orders, requests, gameState } = game.session;
    closeDialog(game, Ui.DIALOG_REBUY);
    const [type, number] = REBUYS[action] ?? [];
    if (type && isAddon) orders.place('addon');
    else if (type) orders.place('rebuy', gameState?.waitingForRebuy?.startTime);
    if (type === 'BALANCE' && !details.tiStatus.rebuy?.types.length) requests.actionReBuy('', number);
    else if (type) requests.actionReBuy(type, number, number === 1 && isAddon);
    refreshAddonBreak(game);
  },
);

function rebuy(game: TableCore, result: ActionRecord): void {
  answerRebuy(game, result);
  if (!isOpen(game, Ui.DIALOG_REBUY) && result.seatCount > 1) showRebuyPause(game, result.stopTime);
}

const seatFor = ({ session: { status } }: TableCore, result: ActionRecord): number =>
  status.mySeat > -1 ? status.mySeat : result.seatIndex;

/** Sessions that are currently sending new limits. */
const settingLimits = new WeakSet<object>();

/** If there is no answer, the dialog stays open, so that the player can try again. */
async function setLimits(game: TableCore, result: ActionRecord): Promise<void> {
  const net = game.session;
  if (settingLimits.has(net)) return;
  settingLimits.add(net);
  const { lossPeriodMinutes, lossAmount, cooldownPeriodMinutes, limitRequest } = result;
  const seat = seatFor(game, result);
  try {
    net.details.limits = limitsIn(
      await net.requests.setLimits({ lossPeriodMinutes, lossAmount, cooldownPeriodMinutes }),
    );
  } catch (reason) {
    const error = refusalOf(reason);
    if (!error || !game.isShowing(net)) return;
    if (error.code !== '078') return parseError(game, error);
    const limits = await fetchLimits(game);
    return limits && openLimitsDialog(game, limits, limitRequest, seat);
  } finally {
    settingLimits.delete(net);
  }
  if (!game.isShowing(net)) return;
  closeDialog(game, Ui.DIALOG_LIMITS);
  takeSeatByRequest(game, limitRequest, seat, true);
}

const limits = byAction({
  [Ui.ACTION_OK]: setLimits,
  [Ui.ACTION_START_SESSION]: (game, result) => {
    closeDialog(game, Ui.DIALOG_LIMITS);
    if (result.isBuyChipsLimits) game.session.requests.actionReBuy();
    else takeSeatByRequest(game, result.limitRequest, seatFor(game, result), true);
  },
  [Ui.ACTION_CLOSE]: refreshButtons,
});

// ---------------------------------------------------------------- tournaments

function answerDeal({ session: net }: TableCore, { voteMode, submitInfo }: ActionRecord): void {
  net.orders.place('deal', net.getDealInfo()?.startTime);
  if (voteMode) net.requests.actionAcceptDeal();
  else net.requests.actionRecountDeal(submitInfo);
}

function cancelDeal({ session: net }: TableCore): void {
  net.orders.end('deal');
  net.actionsStates.setGameSetting(C.GS_DEAL_MAKING, 0);
  net.requests.actionMakeDealStatus(false);
}

function leaveDeal(game: TableCore): void {
  if (game.session.status.mySeat < 0) {
    closeDealMaking(game);
    const text = '{locale|STR_DEALMAKING_OBSERVER_CAPTION}\n{locale|STR_DEALMAKING_OBSERVER_CLICK}';
    toast(game, 'info', text, STAYS, Ui.MESSAGE_DEAL_MAKING, A.DM_MESSAGE_CLICK);
  } else if (AppInfo.mobile) cancelDeal(game);
  else confirm(game, Ui.QUESTION_CANCEL_DEAL, '{locale|STR_DEALMAKING_CANCEL_QUESTION}');
}

const dealMaking = byAction({
  [A.CHAT]: sendChat,
  [A.DM_SELECT_DEAL]: (game, { recountInfo }) => game.session.requests.actionRecountDeal(recountInfo),
  [A.DM_ACCEPT_DEAL]: answerDeal,
  [A.DM_REJECT_DEAL]: leaveDeal,
  [Ui.ACTION_CLOSE]: leaveDeal,
  [A.OPEN_CHAT]: switchChat,
});

const rematch = byAction({
  [A.CHAT]: sendChat,
  [Ui.ACTION_TIME_OUT]: (game, { closeByTimeout }) => {
    if (!closeByTimeout) return;
    closeDialog(game, Ui.DIALOG_REMATCH);
    showTimeLimitFinish(game);
  },
  [Ui.ACTION_CLOSE]: (game, { answered }) => {
    closeDialog(game, Ui.DIALOG_REMATCH);
    if (!answered && !game.session.status.rematchAccepted) {
      game.session.requests.actionRejectRematch();
      toast(game, 'info', '{locale|STR_DLG_REMATCH_CANCELED}');
    }
    showTimeLimitFinish(game);
  },
  [A.REJECT_REMATCH]: game => game.session.requests.actionRejectRematch(),
  [A.ACCEPT_REMATCH]: (game, { regType }) => {
    // Do this now. The new table may open while the server's answers still wait in the queue.
    const { gameState, orders, requests } = game.session;
    NetworkServices.networks.followTable(game.session);
    orders.place('rematch', gameState?.rematch?.startTime);
    requests.actionAcceptRematch(regType);
  },
  [A.DLG_REFRESH_BALANCE]: refreshBalance(TargetBalanceType.TOURNAMENT, 'id'),
});

// Call the host last, because it may destroy the table during the call.
const tournamentResult = byAction(
  {
    [Ui.ACTION_REENTER]: game => {
      const { tournamentId, uiReferrer, details } = game.session;
      const lobby = { tournamentId, regTypeForOpen: details.lastRegType || 'BALANCE', uiReferrer };
      closeDialog(game, Ui.DIALOG_TOURNAMENT_RESULT);
      game.external?.makeCall(Host.OPEN_TOURNAMENT_LOBBY, lobby);
      game.external?.makeCall(Host.SET_FOCUS_TO_WINDOW, lobby);
      hardCloseTable(game);
    },
    [A.FIND_TOURNAMENT_FOR_REMATCH]: (game, result) => {
      showTimeLimitFinish(game);
      closeDialog(game, Ui.DIALOG_TOURNAMENT_RESULT);
      if (AppInfo.mobile) game.callEvent(SimpleCall.ACTION, result);
      else if (result.sameWindfall) {
        game.windfallAutoRegister = true;
        game.session.requests.getWindfallPlayerInfo(game.session.windfallId);
      } else {
        broadcastCall(game, BroadcastAction.REMATCH, result.tournamentSettingsId);
        game.external?.makeCall(Host.OPEN_LOBBY);
      }
    },
    [Ui.ACTION_SHARE]: async (game, { screenshotRectangle, screenshotName }) => {
      if (await sharePicture(game, screenshotRectangle, screenshotName)) {
        updateOpenDialog(game, Ui.DIALOG_TOURNAMENT_RESULT, { toUpdate: true });
      }
    },
  },
  closes(Ui.DIALOG_TOURNAMENT_RESULT),
);

const register: Handler = (game, { tournamentId, regType, tournamentType, password, entries }) => {
  const { details, windfallId, orders, requests } = game.session;
  const id = details.isWindfall ? windfallId : tournamentId;
  orders.place('registration');
  requests.registerTournamentPlayer(id, regType, tournamentType, password, entries);
  closeDialog(game, Ui.DIALOG_REGISTRATION);
};

// ---------------------------------------------------------------- questions

function confirm(game: TableCore, question: string, text: string, ...about: string[]): void {
  game.interaction.showDialog(Ui.question([question, ...about].join('|'), text), question);
}

export function answerQuestion(game: TableCore, { action, question = '', variation }: ActionRecord): void {
  QVLog.info(`Message call « ${action} » , « ${question} »`, game);
  const [id, uuid = ''] = String(question).split('|');
  closeDialog(game, Ui.DIALOG_MESSAGE, variation);
  if (action !== Ui.ACTION_OK) {
    if (id !== Ui.QUESTION_CONNECTION) return;
    // If the player stays, they still need the button to reconnect.
    if (game.session.interrupted) showConnectionGivenUp(game);
    handleCloseRequest(game);
  } else if (id === Ui.QUESTION_CONNECTION) {
    showConnectionLost(game);
    game.session.restoreConnection();
  } else if (id === Ui.QUESTION_CANCEL_DEAL) cancelDeal(game);
  else if (id === Ui.QUESTION_LEAVE_WAITING_LIST)
    game.parseAction(PokerAction.AB_LEAVE_GROUP_WAITING_LIST, true);
  else if (id === Ui.QUESTION_DELETE_NOTE) {
    game.session.requests.actionEditNote(uuid);
    closeDialog(game, Ui.DIALOG_PLAYER_NOTE);
  }
}

const HANDLERS: Readonly<Record<string, Handler>> = {
  [Ui.DIALOG_BUY_CHIPS]: buyChips,
  [Ui.DIALOG_REBUY]: rebuy,
  [Ui.DIALOG_LIMITS]: limits,
  [Ui.DIALOG_DEAL_MAKING]: dealMaking,
  [Ui.DIALOG_REMATCH]: rematch,
  [Ui.DIALOG_TOURNAMENT_RESULT]: tournamentResult,
  [Ui.DIALOG_WAITING_LIST]: closes(Ui.DIALOG_WAITING_LIST),
  [Ui.DIALOG_RAKE_STRUCTURE]: closes(Ui.DIALOG_RAKE_STRUCTURE),
  [Ui.DIALOG_LEVEL_PROGRESS]: byAction({ redirect }),
  [Ui.DIALOG_CONNECTION]: game => {
    const { connected, closed } = game.session;
    // The player has left the last table, and there is no lobby to return to.
    if (closed) game.callEvent(SimpleCall.ACTION, { action: A.NETWORK_LOGOUT });
    else if (connected) closeDialog(game, Ui.DIALOG_CONNECTION);
    else handleCloseRequest(game);
  },
  [Ui.DIALOG_COMMAND]: byAction({ [Ui.ACTION_SEND]: (game, { text }) => game.session.send(text) }),
  [Ui.DIALOG_REGISTRATION]: byAction({
    [A.TLOBBY_REGISTER]: register,
    [Ui.ACTION_OK]: register,
    [Ui.ACTION_CLOSE]: drawTourneyRegisterState,
    [A.DLG_REFRESH_BALANCE]: refreshBalance(TargetBalanceType.TOURNAMENT, 'tournamentId'),
    redirect,
  }),
  [Ui.DIALOG_PASSWORD]: byAction({
    [Ui.ACTION_OK]: ({ session: net }, { password = '' }) => {
      net.setPassword(password);
      net.joinTable();
    },
    [Ui.ACTION_CLOSE]: game => {
      game.refreshWaitingListButtons();
      hardCloseTable(game);
    },
  }),
  [Ui.DIALOG_SETTINGS]: byAction({
    [Ui.ACTION_OK]: (game, { changedOptions = {} }) => {
      closeDialog(game, Ui.DIALOG_SETTINGS);
      for (const [name, value] of Object.entries<string>(changedOptions)) AppSettings.setRecord(name, value);
      AppSettings.save();
    },
  }),
  [Ui.DIALOG_CAPTCHA]: byAction({
    [A.CAPTCHA_ANSWER]: (game, { answer }) => game.session.requests.actionAnswerCaptcha(answer),
    [A.CAPTCHA_REFRESH]: game => game.session.requests.actionRefreshCaptcha(),
    [Ui.ACTION_TIME_OUT]: closes(Ui.DIALOG_CAPTCHA),
  }),
  [Ui.DIALOG_LEAVE_TABLE]: byAction({
    [Ui.ACTION_OK]: (game, { leaveWaitingList }) => {
      const leave = hasTableGroups()
        ? PokerAction.AB_LEAVE_GROUP_WAITING_LIST
        : PokerAction.AB_LEAVE_WAITING_LIST;
      if (leaveWaitingList) game.parseAction(leave, true);
      // Without a connection, the table may stay visible.
      closeDialog(game, Ui.DIALOG_LEAVE_TABLE);
      saveCloseTable(game);
    },
  }),
  [Ui.DIALOG_JOIN_GROUP_WAITING_LIST]: byAction({
    [A.LOBBY_JOIN_GROUP_WAITING_LIST]: (game, { numbers, groupId, password }) => {
      game.session.requests.joinTablesGroupWaitingList(numbers, groupId, game.session.uiReferrer, password);
      closeDialog(game, Ui.DIALOG_JOIN_GROUP_WAITING_LIST);
      game.refreshWaitingListButtons();
    },
    [Ui.ACTION_CLOSE]: refreshButtons,
  }),
  [Ui.DIALOG_BONUSES]: byAction({
    [Ui.ACTION_CLOSE]: game => BONUS_LISTS.forEach(path => game.stopDataWatcher(path)),
    [A.START_RANDOM_BONUS]: (game, { bonusId: id }) =>
      game.session.send(request('GetWaitingRandomBonusOptions', { id })),
    [A.RBA_CHOOSE]: (game, { bonusId: id, selected }) =>
      game.session.send(request('UnsealWaitingRandomBonus', { id, selected })),
    [A.BA_MARK_AS_SEEN]: (game, { bonusId: id }) =>
      game.session.send(request('MarkPromoUsageAsSeen', { id })),
  }),
  [Ui.DIALOG_MANAGE_TABLE]: (game, { action, value }) => {
    closeDialog(game, Ui.DIALOG_MANAGE_TABLE);
    if (action === Ui.ACTION_OK) game.session.requests.actionExtendTableDuration(value);
    else if (action === Ui.ACTION_DELETE) game.session.requests.actionCloseTable();
  },
  [Ui.DIALOG_PLAYER_NOTE]: byAction(
    {
      [Ui.ACTION_DELETE]: (game, { uuid, nickname }) =>
        confirm(
          game,
          Ui.QUESTION_DELETE_NOTE,
          `{locale|STR_PLAYER_NOTES_MESSAGE_BOX_TEXT|${nickname}}`,
          uuid,
        ),
      [Ui.ACTION_OK]: (game, { uuid, icon, note }) => {
        closeDialog(game, Ui.DIALOG_PLAYER_NOTE);
        game.session.requests.actionEditNote(uuid, icon, note);
      },
    },
    closes(Ui.DIALOG_PLAYER_NOTE),
  ),
  [Ui.DIALOG_BUDDIES_INVITE]: byAction({
    [Ui.ACTION_INVITE_BUDDIES]: (game, { buddiesToInvite = [], text }) => {
      const { requests, tableId } = game.session;
      for (const { uuid } of buddiesToInvite) requests.actionInviteBuddy(uuid, tableId.split('@')[0], text);
      closeDialog(game, Ui.DIALOG_BUDDIES_INVITE);
    },
    [SeatConstants.ACTION_ADD_BUDDIES]: (game, { buddyToAddRemove: buddy }) =>
      buddy && game.session.requests.actionAddBuddy(buddy.uuid),
    [SeatConstants.ACTION_REMOVE_BUDDIES]: (game, { buddyToAddRemove: buddy }) =>
      buddy && game.session.requests.actionRemoveBuddy(buddy.uuid),
  }),
};

export const dialogResults = (game: TableCore): DialogMap =>
  Object.fromEntries(Object.entries(HANDLERS).map(([id, handler]) => [id, result => handler(game, result)]));
