// Messages between the player's open tables. The host delivers them.
import { SimpleCall } from '../../../core/events/SimpleCall';
import { PokerInteraction as Ui } from '../../../net/dialogs/PokerInteraction';
import { DataKeyGlobal } from '../../../net/vocabulary/keys/DataKeyGlobal';
import { ExternalProtocol } from '../../../net/vocabulary/protocol/ExternalProtocol';
import { BroadcastAction } from '../../../net/vocabulary/views/BroadcastAction';
import { PokerActions as A } from '../../../net/vocabulary/views/PokerActions';
import { NetworkServices } from '../../../services/NetworkServices';
import type { TableCore } from '../TableCore';
import { showShutdown, storeShutdown } from './closing';
import { closeDialog, isOpen } from './messages';
import { muteSeat } from './seatActions';

/**
 * An option in this list goes to checkSitIn, and any other one passed to applySessionOption goes
 * to checkSitOut. A new option for sitting in must therefore be added here, not just to the list
 * below.
 */
const SIT_INS: readonly string[] = [
  A.AB_SESSION_OPTIONS_SIT_IN_ALL,
  A.AB_SESSION_OPTIONS_SIT_IN_CASH,
  A.AB_SESSION_OPTIONS_SIT_IN_TOURN,
  A.AB_SESSION_OPTIONS_RESUME_CASH,
];

/**
 * Only actions in this list reach applySessionOption from a broadcast. One that is missing here
 * falls through to the switch, and without a case there it has no effect.
 */
export const SESSION_OPTIONS: readonly string[] = [
  ...SIT_INS,
  A.AB_SESSION_OPTIONS_SIT_OUT_ALL,
  A.AB_SESSION_OPTIONS_SIT_OUT_CASH,
  A.AB_SESSION_OPTIONS_SIT_OUT_CASH_BB,
  A.AB_SESSION_OPTIONS_SIT_OUT_TOURN,
  A.AB_SESSION_OPTIONS_STOP_CASH,
];

/**
 * Keep this order, because showDialogBonuses unpacks the values by position as active, locked and
 * waiting. Closing the dialog stops the data watchers of the same paths.
 */
export const BONUS_LISTS: readonly string[] = [
  DataKeyGlobal.MY_ACTIVE_BONUSES,
  DataKeyGlobal.MY_LOCKED_BONUSES,
  DataKeyGlobal.MY_WAITING_RANDOM_BONUSES,
];

/**
 * Joins everything with "|", which broadcastFlashEvent uses to split the text again: action X with
 * the values abc and true becomes "X|abc|true". A value must not contain "|" itself, and the
 * receiver reads at most two values after the action.
 */
export function broadcastCall(game: TableCore, action: string, ...values: unknown[]): void {
  const value = [action, ...values].map(String).join('|');
  // A replay also raises the broadcast as an event of the table, in addition to the call to the
  // host.
  if (game.net?.details.isHistory)
    game.callEvent(SimpleCall.ACTION, { action: ExternalProtocol.BROADCAST, value });
  game.external?.makeCall(ExternalProtocol.BROADCAST, value);
}

/** The options of the session decide whether this applies to this table. */
export function applySessionOption(game: TableCore, option: string): void {
  const { sessionOptions } = game.session;
  if (SIT_INS.includes(option)) return sessionOptions.checkSitIn(option);
  sessionOptions.checkSitOut(option);
  // Stopping cash games counts as sitting out first, and only then may the table close.
  if (option === A.AB_SESSION_OPTIONS_STOP_CASH) sessionOptions.checkCloseTable();
}

/**
 * Takes apart what broadcastCall has joined. Missing parts become empty strings, except the second
 * value, which stays undefined and so counts as "not true" when muting.
 */
export function broadcastFlashEvent(game: TableCore, text: string): void {
  if (!game.net) return;
  const [action = '', first = '', second] = text.split('|');
  if (SESSION_OPTIONS.includes(action)) return applySessionOption(game, action);
  switch (action) {
    case A.AB_SESSION_OPTIONS_REFRESH:
      return game.sessionOptions?.refreshSessionOptions();
    case 'GameBonusReleased':
      return game.buttonBonuses?.playAnimation?.({ globalState: 'common', type: 'GAME_BONUS_RELEASED' });
    case BroadcastAction.SHOW_SHUTDOWN:
      // Store the time first, because showShutdown reads it back from the data service. The false
      // also replaces a last-hand flag stored earlier.
      storeShutdown(game, Number(first), false);
      return showShutdown(game, Ui.MESSAGE_ANY);
    case BroadcastAction.MUTE_PLAYER: {
      const seat = game.getSeatByUUID(first);
      // The player may not sit at this table, and anonymous tables ignore the message.
      if (seat && !game.net.details.anonymous) muteSeat(game, seat, second === 'true');
      return;
    }
    case BroadcastAction.HIDE_NOTIFICATION:
      if (NetworkServices.notifications?.isTablesActive)
        NetworkServices.notifications.removeNotification(first);
      return;
    case BroadcastAction.DIALOG_BONUSES_OPENED:
      return closeElsewhere(game, Ui.DIALOG_BONUSES);
    case BroadcastAction.DIALOG_SETTINGS_OPENED:
      return closeElsewhere(game, Ui.DIALOG_SETTINGS);
  }
}

/** The table that is currently sending a broadcast about its dialog. It ignores its own broadcast. */
let opener: TableCore | undefined;

function announceDialog(game: TableCore, action: string): void {
  // The mark lasts only as long as the call, so it covers a broadcast that comes back while the
  // host is still being called. If it stayed set after an error, this table would also ignore
  // later requests from other tables to close its dialog.
  opener = game;
  try {
    broadcastCall(game, action);
  } finally {
    opener = undefined;
  }
}

function closeElsewhere(game: TableCore, id: string): void {
  if (game !== opener) closeDialog(game, id);
}

export function showDialogBonuses(game: TableCore, animation?: object): void {
  const [active, locked, waiting] = BONUS_LISTS.map((path): unknown => game.getWatcherData(path, '', true));
  const bonuses = Ui.lockedBonuses(active, locked, waiting, animation, game.session.serverTime.runtimeOffset);
  if (isOpen(game, Ui.DIALOG_BONUSES)) game.interaction.updateDialog(Ui.DIALOG_BONUSES, bonuses);
  else game.interaction.showDialog(bonuses);
  announceDialog(game, BroadcastAction.DIALOG_BONUSES_OPENED);
}

export function showSettings(game: TableCore, tab = ''): void {
  game.interaction.showDialog(Ui.settings(tab, false, game.session.details.gameType));
  announceDialog(game, BroadcastAction.DIALOG_SETTINGS_OPENED);
}
