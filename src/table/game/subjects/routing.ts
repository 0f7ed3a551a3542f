// Input from outside the table: hotkeys, links and notices of a desktop window.
import { UrlNavigator } from '../../../core/addresses/UrlNavigator';
import { QVLog } from '../../../core/log/QVLog';
import type { HotkeyData } from '../../../display/input/Hotkeys';
import { PokerInteraction as Ui } from '../../../net/dialogs/PokerInteraction';
import { ExternalProtocol } from '../../../net/vocabulary/protocol/ExternalProtocol';
import type { Notice } from '../../../net/vocabulary/views/Notice';
import { NotificationPriority } from '../../../net/connection/NotificationPriority';
import { PokerActions as A } from '../../../net/vocabulary/views/PokerActions';
import { PokerWebLinks } from '../../../net/vocabulary/web/PokerWebLinks';
import { NetworkServices } from '../../../services/NetworkServices';
import { HotkeyPokerAction as Key } from '../../../shell/tools/HotkeyPokerAction';
import type { ActionRecord, TableCore } from '../TableCore';
import { showSettings } from './broadcasts';
import { closeDialog } from './messages';

/**
 * Turns input from outside into calls on the table or on shared services, and keeps no state of
 * its own. A hotkey is translated to an action name and goes through `game.parseAction`. Link ids
 * are passed to the lobby or open a tab of the settings. Notices go to the panel of the table, and
 * the player's answers to them go to the notification service, not to the table.
 */
const HOTKEYS: Readonly<Record<string, string>> = {
  [Key.CLIENT_OPTIONS]: A.MB_SETTINGS,
  [Key.CLIENT_GAME_HISTORY]: A.MB_HISTORY,
  [Key.CLIENT_HANDS_HISTORY]: A.HA_SHOW_LAST_HAND,
  [Key.CLIENT_INVITE]: A.DLG_OPEN_BUDDIES_INVITE,
  [Key.WINDOWS_OPEN_LOBBY]: A.MB_LOBBY,
  [Key.WINDOWS_LEAVE]: A.MB_LEAVE_TABLE,
  [Key.LAYOUT_FULLSCREEN]: A.MB_FULLSCREEN_WINDOW,
  [Key.DEBUG_OPEN_REPORT]: A.DLG_OPEN_REPORT,
};

const LOBBY_LINKS = [
  'promocode',
  'contest',
  'pvttable',
  'table',
  'boost',
  'tournament',
  'windfall',
  'jackpot',
];
const NO_TIME_LIMIT = -2;

export function handleHotkey(game: TableCore, hotkey: HotkeyData): void {
  const { action: key } = hotkey;
  let action: string | undefined = HOTKEYS[key];
  // This key has no entry in the map, because its action depends on what is offered now. The first
  // button with a value above 0 wins: if both the add-on and plain buying are offered, the add-on
  // is taken. If nothing is offered, `action` stays undefined.
  if (key === Key.CLIENT_BUY_CHIPS) {
    const offered = (id: string) => game.session.actionsStates.getMenuButton(`${A.MB_BUY_CHIPS}#${id}`) > 0;
    action = [A.MB_ADDON, A.MB_REBUY, A.MB_BUY_CHIPS].find(offered);
  } else if (key === Key.CLIENT_DEPOSIT) void UrlNavigator.open(PokerWebLinks.DEPOSIT);
  else if (key === Key.DEBUG_OPEN_CONSOLE && !closeDialog(game, Ui.DIALOG_COMMAND))
    game.interaction.showDialog(Ui.DIALOG_COMMAND);
  // Unknown keys end here, and so do the deposit and console keys, which have done their work
  // above. Their events are not stopped.
  if (!action) return;
  hotkey.stopPropagation?.();
  // A player who watches a replay may still have a seat at the live table.
  game.parseAction(action, action === A.MB_LEAVE_TABLE && game.session.details.isHistory);
}

/**
 * Returns true if the id is known here, so the caller can handle the others. A lobby link counts
 * as handled even if `game.external` is missing and no call is made.
 */
export function handleInternalLink(
  game: TableCore,
  id: string,
  sourceReferrer?: string,
  link?: string,
): boolean {
  if (LOBBY_LINKS.includes(id))
    game.external?.makeCall(ExternalProtocol.INTERNAL_LINK, { link, sourceReferrer });
  else if (id === 'options') showSettings(game);
  else if (id === 'themes') showSettings(game, 'tabThemeTable');
  else return false;
  return true;
}

export function handleNotificationAction({ action, notificationId, link }: ActionRecord): void {
  const service = NetworkServices.notifications;
  if (action === 'close') service.removeNotification(notificationId);
  else if (action === 'link' && link) service.toWeb(link, notificationId);
  // Notices don't expire while the player reads them.
  else if (action === 'activate' || action === 'deactivate') service.isTablesActive = action === 'deactivate';
}

export function showNotification(game: TableCore, notice: Notice | string): void {
  const panel = game.notification;
  // When the panel is full, the notice is dropped and not queued. A notice that is only a string
  // has no id or priority to show.
  if (!panel || panel.notificationsCount >= panel.maxNotificationsCount || typeof notice === 'string') return;
  // The defaults replace only undefined fields, not null. The default 'close' is the action with
  // which `handleNotificationAction` removes a notice.
  const {
    id,
    state,
    priority,
    message,
    time = NO_TIME_LIMIT,
    applyAction = '',
    cancelAction = 'close',
  } = notice;
  QVLog.info(`Notification show « id:${id}, s:${state}, p:${priority}, t:${time}, aa:${applyAction} »`, game);
  panel.showNotification(
    id,
    state,
    priority,
    message,
    time,
    applyAction,
    cancelAction,
    notice.notificationData,
  );
}

export function hideNotification(game: TableCore, notice: Notice | string): void {
  // Only notices with the server's priority are hidden from here. Others stay in the panel.
  if (!game.notification || typeof notice === 'string' || notice.priority !== NotificationPriority.SERVER)
    return;
  QVLog.info(`Notification hide from networks «${notice.id}»`, game);
  game.notification.hideNotification(notice.id);
}
