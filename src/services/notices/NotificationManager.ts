/*
 * Queues messages from the game connections and from push, and has one message on show at a time
 * over both sides. A message enters through add(), waits in the queue of its side, and serve()
 * shows it through a connection once the side is active and nothing else is shown. showNext() ends
 * the display after a timeout or a removal, reports it and serves the next message. Reports go
 * through NotificationReports, which gets its connection from here.
 */
import { UrlNavigator } from '../../core/addresses/UrlNavigator';
import { EventCaller } from '../../core/events/EventCaller';
import { AppSettings } from '../../core/settings/AppSettings';
import { UpdateTimer } from '../../core/time/UpdateTimer';
import { Screening } from '../../core/xml/Screening';
import type { Network } from '../../net/connection/Network';
import { NetworkCall } from '../../net/connection/NetworkCall';
import { NotificationPriority } from '../../net/connection/NotificationPriority';
import type { NotificationMessage } from '../../net/parsers/lobby/NotificationsDataParser';
import { notification } from '../../net/parsers/records/NetworkDataParser.promotions';
import type { Notice } from '../../net/vocabulary/views/Notice';
import { NotificationsAction } from '../../net/vocabulary/views/NotificationsAction';
import { NotificationState } from '../../net/vocabulary/views/NotificationState';
import { UiReferrer } from '../../net/vocabulary/views/UiReferrer';
import { WindowTarget } from '../../net/vocabulary/web/WindowTarget';
import type { NotificationRecord } from './NotificationRecord';
import { NOTIFICATION_KEY, NotificationReports } from './NotificationReports';

declare module '../NetworkServices' {
  interface Services {
    notifications: NotificationManager;
  }
}

const SHOW_MS = 10_000;
const CHECK_MS = 1000;
const LIFE_MS = 600_000;

/** Queue of messages, either for the lobby's pages or for the tables. */
interface Side {
  /** Index of the registered connection that shows the messages. */
  readonly carrier: number;
  /**
   * Name of the setting with the lifetime in milliseconds. LIFE_MS applies if it isn't set.
   */
  readonly lifeSetting: string;
  /**
   * Messages for an inactive side wait in its queue, where they still age.
   */
  active: boolean;
  queue: NotificationRecord[];
}

/**
 * Shows the operator's messages one at a time, each on the side where it arrived. Reports what the player did
 * with it.
 */
export class NotificationManager extends EventCaller {
  static readonly NOTIFICATION_KEY = NOTIFICATION_KEY;

  private readonly _lobby: Side = {
    carrier: 0,
    lifeSetting: 'lobbyNotificationLifeTime',
    active: true,
    queue: [],
  };
  private readonly _tables: Side = {
    carrier: 1,
    lifeSetting: 'tableNotificationLifeTime',
    active: false,
    queue: [],
  };
  /** In the order of registration. */
  private readonly _networks = new Map<Network, Side>();
  /**
   * Shared by both sides, so a message on show at the tables also holds back the lobby's queue.
   */
  private _shown: { readonly side: Side; readonly record: NotificationRecord } | undefined;
  private readonly _showTimer = new UpdateTimer(SHOW_MS, 1, this.showNext, this);
  /** Runs only while messages are waiting. */
  private readonly _lifeTimer = new UpdateTimer(CHECK_MS, 0, this.age, this);
  /**
   * A report uses the tables' connection only if the tables hold the message and the lobby
   * doesn't. Unknown ids go to the lobby's connection.
   */
  private readonly _reports = new NotificationReports(id =>
    this.carrierOf(!this.holds(this._lobby, id) && this.holds(this._tables, id) ? this._tables : this._lobby),
  );

  get isLobbyActive(): boolean {
    return this._lobby.active;
  }

  set isLobbyActive(value: boolean) {
    // Activating a side shows its next waiting message at once. Deactivating it leaves a message
    // that is already shown.
    this._lobby.active = value;
    this.serve(this._lobby);
  }

  get isTablesActive(): boolean {
    return this._tables.active;
  }

  set isTablesActive(value: boolean) {
    this._tables.active = value;
    this.serve(this._tables);
  }

  override destructor(): void {
    throw new Error('Never destroyed!');
  }

  addNetwork(network: Network, kind: 'lobby' | 'table'): void {
    this._networks.set(network, kind === 'lobby' ? this._lobby : this._tables);
    network.addEvent(NetworkCall.ADD_NOTIFICATION, this.eventListenerMessage, this);
    // Reports that were kept while there was no connection are sent as soon as one opens.
    network.addEvent(NetworkCall.OPEN, this.sendPostponedServerStats, this);
  }

  removeNetwork(network: Network): void {
    // An unknown connection is ignored. Deleting it also moves the later connections up by one,
    // which changes what carrierOf() finds.
    if (!this._networks.delete(network)) return;
    network.removeEvent(NetworkCall.ADD_NOTIFICATION, this.eventListenerMessage, this);
    network.removeEvent(NetworkCall.OPEN, this.sendPostponedServerStats, this);
  }

  removeNetworks(): void {
    // A Map may lose the current key during iteration, so removing connections inside the loop
    // skips none.
    for (const network of this._networks.keys()) this.removeNetwork(network);
  }

  addNotificationFromFCM(record: NotificationRecord): void {
    const sides = [this._lobby, this._tables];
    const side = sides.find(({ active }) => active);
    // A push message goes to the lobby if that is active, otherwise to the tables, and is dropped
    // if neither is. One whose id is already waiting or shown is dropped too, but messages without
    // an id can't be compared and are all added.
    if (side && !(record.id && sides.some(other => this.holds(other, record.id)))) this.add(side, record);
  }

  removeNotification(id: string | number): void {
    // Stored ids are strings, so a numeric id has to be converted before it is compared.
    for (const side of [this._lobby, this._tables])
      side.queue = side.queue.filter(record => record.id !== String(id));
    if (this._shown?.record.id === String(id)) this.showNext();
  }

  removeAllNotifications(): void {
    // Both queues must be empty before showNext(), or it would show another message straight away.
    this._lobby.queue = [];
    this._tables.queue = [];
    this.showNext();
  }

  toWeb(link: string, id: string): void {
    void UrlNavigator.open(link, {
      target: WindowTarget.BLANK,
      sourceReferrer: `${UiReferrer.PLAYER_NOTIFICATION}:${id}`,
    });
    // Following a link counts as both a click and a read. When the message closes later,
    // showNext() reports it again without the click, and NotificationReports ignores that if this
    // report was sent or kept.
    this.trySendServerStats(id, true, true);
  }

  trySendServerStats(id: string | number | undefined, wasClick: boolean, wasRead: boolean): void {
    this._reports.report(String(id ?? ''), wasClick, wasRead);
  }

  sendPostponedServerStats(): void {
    this._reports.sendPostponed();
  }

  private eventListenerMessage(_type: string, network: Network, message: NotificationMessage | null): void {
    const side = this._networks.get(network);
    // Every open table gets the same message, so add it only once.
    if (!message || !side || (side === this._tables && this.holds(side, message.id))) return;
    this.add(side, notification(message, AppSettings.number(side.lifeSetting, LIFE_MS)));
  }

  private add(side: Side, record: NotificationRecord): void {
    side.queue.push(record);
    this.serve(side);
    // serve() may already have taken the message, and then there is nothing to age.
    if (side.queue.length) this._lifeTimer.start();
  }

  private serve(side: Side): void {
    // The order of the conditions matters: shift() runs only if the message can be shown now, so
    // no message is taken from the queue and lost.
    const record = side.active && !this._shown && side.queue.shift();
    if (!record) return;
    // Set before the event is raised, so a message that a listener adds meanwhile waits in the
    // queue.
    this._shown = { side, record };
    this._showTimer.reset();
    // Without a web link this value is empty, and spreading it adds no action to the notice.
    const link = record.webLink && { applyAction: `${NotificationsAction.ACTION_TO_WEB}|${record.webLink}` };
    this.carrierOf(side)?.callEvent(NetworkCall.SHOW_NOTIFICATION, { ...noticeOf(record), ...link });
  }

  /** Hides the shown message and shows the next one. Messages of the same side go first. */
  private showNext(): void {
    if (!this._shown) return;
    const { side, record } = this._shown;
    this._showTimer.stop();
    // serve() refuses to work while a message is shown, so this has to be cleared before the loop
    // below.
    this._shown = undefined;
    // The last table may close before its message is hidden. Then the lobby hides it.
    (this.carrierOf(side) ?? this.carrierOf(this._lobby))?.callEvent(
      NetworkCall.HIDE_NOTIFICATION,
      noticeOf(record),
    );
    if (record.sendReport) this.trySendServerStats(record.id, false, true);
    // The first side that has a message fills `_shown`, and the remaining calls then do nothing.
    for (const next of [side, this._lobby, this._tables]) this.serve(next);
  }

  private age(): void {
    // A waiting message loses 1000 ms at each check and goes when its lifetime falls below 0. With
    // 10000 ms it survives ten checks and is dropped at the eleventh. A shown message has left the
    // queue and no longer ages.
    for (const side of [this._lobby, this._tables])
      side.queue = side.queue.filter(record => (record.lifeTime -= CHECK_MS) >= 0);
    if (!this._lobby.queue.length && !this._tables.queue.length) this._lifeTimer.stop();
  }

  private holds(side: Side, id: string): boolean {
    return (
      (this._shown?.side === side && this._shown.record.id === id) ||
      side.queue.some(record => record.id === id)
    );
  }

  private carrierOf({ carrier }: Side): Network | undefined {
    // A Map keeps the order of insertion, so index 0 is the connection that was registered first
    // and index 1 the second. The result is undefined if there are fewer.
    return [...this._networks.keys()][carrier];
  }
}

/**
 * Used for showing and for hiding, so both events carry the same id and record.
 */
const noticeOf = (record: NotificationRecord): Notice => ({
  id: record.id,
  state: NotificationState.MAIL,
  priority: NotificationPriority.SERVER,
  message: Screening.convertRawString(record.text, true),
  notificationData: record,
});
