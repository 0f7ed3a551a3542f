// Listeners for the table's session and for calls of the host.
import { AppInfo } from '../../../core/environment/AppInfo';
import { EventCallPriority } from '../../../core/events/EventCallPriority';
import type { Subscriptions } from '../../../core/events/Subscriptions';
import { QVLog } from '../../../core/log/QVLog';
import { StringUtils } from '../../../core/utils/StringUtils';
import type { ToastRequest } from '../../../dialogs/window/IDialog';
import { Lang } from '../../../format/locale/Lang';
import { NetworkCall, TableNetworkCall } from '../../../net/connection/NetworkCall';
import { PokerInteraction as Ui } from '../../../net/dialogs/PokerInteraction';
import { ExternalProtocol as Host } from '../../../net/vocabulary/protocol/ExternalProtocol';
import { TIME_LONG } from '../../../net/vocabulary/views/toastTimes';
import { LobbyNetworkCall } from '../../../sessions/lobby/LobbyNetworkCall';
import type { TableCore } from '../TableCore';
import { broadcastFlashEvent } from './broadcasts';
import {
  forgetShutdown,
  handleCloseRequest,
  hardCloseTable,
  saveCloseTable,
  softCloseTable,
} from './closing';
import {
  closeDialog,
  showConnectionGivenUp,
  showConnectionLost,
  showReseatingMessage,
  toast,
} from './messages';
import { hideNotification, showNotification } from './routing';

/**
 * Connects a table to three sources of events: its network session, the host program around it,
 * and its chat and settings panels. Most handlers only choose which closing or message function
 * answers an event. Each registration goes into a collection of subscriptions, and those made by
 * hand add their own removal, so that clearing the collection detaches them together. The host's
 * close requests have a collection of their own, because they can end earlier than the rest.
 */
export function listenToSession(game: TableCore, events: Subscriptions): void {
  const net = game.session;
  const end = () => {
    softCloseTable(game);
    // The page may still wait for the first state.
    game.tableCompleted();
  };
  events.on(net, {
    [NetworkCall.CONNECTION_ESTABLISHED]: () => {
      closeDialog(game, Ui.DIALOG_CONNECTION);
      closeDialog(game, Ui.DIALOG_MESSAGE, Ui.QUESTION_CONNECTION);
    },
    [NetworkCall.INTERRUPTED]: () => showConnectionGivenUp(game),
    [NetworkCall.CONNECTION_LOST]: () => {
      // Comes before the check, so the metronome also goes when the disconnect was intended and no
      // dialog follows.
      game.destroyMetronome();
      if (net.closed || net.requiredDisconnect) return;
      showConnectionLost(game);
      closeDialog(game, Ui.DIALOG_BONUSES);
      if (AppInfo.mobile) game.external?.makeCall(Host.CLOSE_BONUSES_ANIMATION);
    },
    [NetworkCall.CLOSE]: () => (net.leaving ? hardCloseTable(game) : end()),
    [LobbyNetworkCall.DELAYED_SHUTDOWN]: (_type, _net, restorable: boolean) => {
      // Without a way back this ends like a normal close. Otherwise the table stays, with its
      // distributors and state cleared, and the connection dialog covers the wait.
      if (!restorable) return end();
      game.clearDistributors();
      game.stateCleaner();
      showConnectionLost(game);
    },
    [TableNetworkCall.RESEATING]: (_type, _net, { started }) => showReseatingMessage(game, started),
    [NetworkCall.MESSAGE]: (_type, _net, request: ToastRequest | null) => {
      if (!request) return;
      // Requests without an id share `MESSAGE_ANY`. The null check has to come first, because null
      // can't be destructured.
      const { id = Ui.MESSAGE_ANY, state, message, time, action } = request;
      game.interaction.showSimpleMessage(id, state, message, time, action);
    },
  });
  if (AppInfo.mobile) return;
  events.on(net, {
    [NetworkCall.SHOW_NOTIFICATION]: (_type, _net, notice) => showNotification(game, notice),
    [NetworkCall.HIDE_NOTIFICATION]: (_type, _net, notice) => hideNotification(game, notice),
    [NetworkCall.SESSION_REFRESHED]: () => forgetShutdown(game),
  });
  if (!AppInfo.isDesktop3D) return;
  // The window will be replaced. Don't ask whether it may close.
  const stopAsking = () => game.closeRequests.clear();
  // Registered by hand to pass a priority: the close handler should be gone before other listeners
  // react to the new id. The removal needs the same function and the same `game`.
  net.addEvent(TableNetworkCall.SET_TOURNAMENT_ID, stopAsking, game, EventCallPriority.FIRST_CALL);
  events.add(() => net.removeEvent(TableNetworkCall.SET_TOURNAMENT_ID, stopAsking, game));
}

export function listenToHost(game: TableCore): void {
  const host = game.external;
  if (!host) return;
  // Registers a host handler that logs each call before it runs. The collection passed in decides
  // how long the handler lives.
  const answer = (events: Subscriptions, name: string, handle: (data: any) => void) => {
    const handler = (data?: unknown) => {
      const call = data === undefined ? name : `${name}, ${String(data)}`;
      QVLog.info(StringUtils.blockComments('[application][table] External handler', call), game);
      handle(data);
    };
    host.addHandler(name, handler, game);
    events.add(() => host.removeHandler(name, handler, game));
  };
  const { gameEvents, closeRequests } = game;
  if (AppInfo.isDesktop3D) answer(closeRequests, Host.PROCESS_CLOSE_REQUEST, () => handleCloseRequest(game));
  // Ties the two lifetimes together: when the game's subscriptions end, the close handler goes
  // too, even if no tournament id was ever set.
  gameEvents.add(() => closeRequests.clear());
  answer(gameEvents, Host.PROCESS_WINDOW_CLOSING, () => saveCloseTable(game));
  answer(gameEvents, Host.BROADCAST, (text: string) => broadcastFlashEvent(game, text));
  answer(gameEvents, Host.PROCESS_WINDOW_BLOCKED, () =>
    toast(
      game,
      'warning',
      Lang.lang('STR_WARN_WINDOW_BLOCKED'),
      TIME_LONG,
      Ui.MESSAGE_BLOCK_WINDOW,
      Ui.ACTION_CLOSE,
    ),
  );
  answer(gameEvents, Host.HANDLE_DO_RESEATING, ([tableId]: string[]) => {
    const net = game.session;
    // The host sends an array, and its first entry is the new table. The old id is read before the
    // event goes out, so listeners get both ids.
    net.callEvent(TableNetworkCall.SET_TABLE_ID, {
      tableId,
      tournamentId: net.tournamentId,
      prevTableId: net.tableId,
    });
  });
}

/** Sends chat messages. Opening the chat closes the settings, and the other way round. */
export function listenToPanels(game: TableCore): void {
  const { chat, gameSettings, gameEvents } = game;
  gameEvents.on(chat, {
    action: (_type, _chat, data) => {
      const { message } = data;
      if (!chat || !message) return;
      QVLog.info(`[action][table] Chat action, send message: ${message}`, game);
      chat.lockToBottom = true;
      // The result is written back into the event's data, where the sender of the event can see
      // that the message didn't go out.
      data.unsent = !game.session.requests.actionSendChatMessage(message);
    },
  });
  if (!chat || !gameSettings) return;
  // Reads the state of both panels, so it needn't know which one switched. If the chat has opened,
  // the settings get false and the chat, with the settings closed, gets true.
  const exclude = () => {
    chat.visibility.process('game', !gameSettings.opened);
    gameSettings.visibility.process('game', !chat.opened);
  };
  for (const panel of [chat, gameSettings]) gameEvents.on(panel, { switch: exclude });
}
