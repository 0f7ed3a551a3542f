/*
 * Connects hotkeys to two debug actions: going back, and replaying a table log from a chosen file
 * at a fixed speed. A replay key opens the page's file chooser; the chosen file is read and
 * checked, and then a debug table is opened on a DebugConnection that plays it. Problems with the
 * file or the current page are shown as notifications.
 */
import { Screening } from '../../core/xml/Screening';
import { Hotkeys, type HotkeyData } from '../../display/input/Hotkeys';
import { KeyboardCall } from '../../display/input/KeyboardCall';
import { NotificationPriority } from '../../net/connection/NotificationPriority';
import { NotificationState } from '../../net/vocabulary/views/NotificationState';
import { NotificationType } from '../../net/vocabulary/views/NotificationType';
import { MobilePages } from '../../shell/pages/MobilePages';
import { UiReferrer } from '../../net/vocabulary/views/UiReferrer';
import { NetworkServices } from '../../services/NetworkServices';
import { TableNetwork } from '../../sessions/table/TableNetwork';
import { HotkeyPokerAction } from '../../shell/tools/HotkeyPokerAction';
import type { BackButton } from '../root/BackButton';
import type { MobileApplication } from '../root/MobileApplication';
import { DebugConnection } from './DebugConnection';

const REPLAY_SPEEDS: Readonly<Record<string, number>> = {
  [HotkeyPokerAction.DEBUG_REPLAY_TABLE_NORMAL]: 1,
  [HotkeyPokerAction.DEBUG_REPLAY_TABLE_FAST]: 3,
  [HotkeyPokerAction.DEBUG_REPLAY_TABLE_MAX]: 10,
};

/** The keys of a debug launch. */
export function followDebugKeys(application: MobileApplication, back: BackButton): void {
  Hotkeys.status.addEvent(KeyboardCall.HOTKEY, (_type, _registry, hotkey: HotkeyData) => {
    const speed = REPLAY_SPEEDS[hotkey.action];
    const chooser = document.querySelector<HTMLInputElement>('#fileSelector');
    // Keys that aren't handled leave through the last branch, so their default behaviour isn't
    // prevented.
    if (hotkey.action === HotkeyPokerAction.DEBUG_BACK) back.press();
    else if (speed && chooser) chooseFile(chooser, file => void replay(application, file, speed));
    else return;
    hotkey.preventDefault?.();
  });
}

function chooseFile(chooser: HTMLInputElement, take: (file: File) => void): void {
  // Without the reset, choosing the same file twice in a row would cause no change event.
  chooser.value = '';
  // oxlint-disable-next-line unicorn/prefer-add-event-listener -- it replaces the listener of a cancelled choice
  chooser.onchange = () => chooser.files?.[0] && take(chooser.files[0]);
  chooser.click();
}

async function replay(application: MobileApplication, file: File, speed: number): Promise<void> {
  const tell = (message: string) =>
    void application.notification.showNotification(
      NotificationType.ANY,
      NotificationState.ERROR,
      NotificationPriority.IMMEDIATE,
      message,
    );
  // tell() returns undefined, so a failed read ends at the next line. An empty file gives ''
  // instead and gets the message about a wrong log.
  const log = await file.text().catch(error => tell(`Log couldn't...\n${Screening.convertRawString(error)}`));
  if (log === undefined) return;
  // readTableLog also accepts logs of lobbies, but a replay needs a table. The space after the
  // name keeps out longer tag names.
  if (!log.includes('<EnterTable '))
    return tell('The log is not from the table... the log needs to be normal..');
  if (application.currentPageId !== MobilePages.TABLES)
    return tell('To play the log you need to be on the table!');
  const connection = new DebugConnection(log);
  const { sessionId, tableId, tournamentId } = connection;
  const table = new TableNetwork('debug', sessionId, tableId, UiReferrer.UNKNOWN, tournamentId);
  // The order matters: the table gets its connection, then opens, and playback starts last, so the
  // table is there for the first record.
  table.setDebugConnection(connection);
  NetworkServices.networks.openDebugTable(table);
  connection.startReLog(table, speed);
}
