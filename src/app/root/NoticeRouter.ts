/*
 * Carries notices from the networks to the screen and turns the player's answers into page
 * changes. Showing and hiding work from construction on, while answers are handled only after
 * `start`. Answers come from taps on notices, from the messaging service and, outside a container,
 * from window messages. Links end up at `UrlNavigator`, tables at `toTables`, and re-entry at the
 * page router. The services have to exist before this class is created, since the constructor
 * already listens to the networks.
 */
import { UrlNavigator, type OpenOptions } from '../../core/addresses/UrlNavigator';
import { withoutOtp } from '../../core/addresses/withoutOtp';
import { AppInfo } from '../../core/environment/AppInfo';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import { toJson } from '../../core/utils/toJson';
import type { ActionData } from '../../display/objects/ActionSupport';
import { Resolution } from '../../display/stage/Resolution';
import { NetworkCall } from '../../net/connection/NetworkCall';
import { NotificationPriority } from '../../net/connection/NotificationPriority';
import { InteractionIds } from '../../net/vocabulary/views/InteractionIds';
import type { Notice } from '../../net/vocabulary/views/Notice';
import { NotificationState } from '../../net/vocabulary/views/NotificationState';
import { WebServiceWorkerMessages } from '../../net/vocabulary/web/WebServiceWorkerMessages';
import { UiReferrer } from '../../net/vocabulary/views/UiReferrer';
import { NetworkServices } from '../../services/NetworkServices';
import { WebSessionAction } from '../../services/session/WebSessionAction';
import { TOURNAMENT_ACTIVE } from '../../sessions/hub/PokerNetworks';
import type { NoticeDetails } from '../../shell/notices/INotification';
import { NotificationMobile } from '../../shell/notices/NotificationMobile';
import { MobilePages } from '../../shell/pages/MobilePages';
import { WaitingType } from '../../shell/pages/WaitingType';
import { WindowMessageService, type WindowMessage } from '../../shell/web/WindowMessageService';
import type { MobileApplication } from './MobileApplication';
import type { PageRouter } from './PageRouter';

interface NoticeAction extends ActionData, OpenOptions {
  notificationId?: string;
  url?: string;
  link?: string;
}

/**
 * The question mark has to follow the word directly, so 'go/table?id=1' matches while
 * 'go/tables?id=1' doesn't. The pattern isn't anchored and may match anywhere in a link.
 */
const GAME_LINK = /go\/(table|boost|tournament|jackpot|windfall)\?/;

const referrerOf = (id: string | undefined) => `${UiReferrer.PLAYER_NOTIFICATION}:${id}`;

/**
 * Shows notices of the networks. When the player taps one, it opens the right page in the client, the browser or the
 * system.
 */
export class NoticeRouter {
  constructor(
    private readonly _application: MobileApplication,
    private readonly _router: PageRouter,
  ) {
    const { networks } = NetworkServices;
    networks.addEvent(NetworkCall.SHOW_NOTIFICATION, (_type, _hub, notice: Notice) => this.show(notice));
    networks.addEvent(NetworkCall.HIDE_NOTIFICATION, (_type, _hub, { id }: Notice) =>
      _application.notification.hideNotification(id),
    );
  }

  /** Called when the first page is shown. Notices that the player has tapped until then are handled now. */
  start(): void {
    const { fcmService } = NetworkServices;
    this._application.notification.addEvent(SimpleCall.ACTION, this.eventNotificationAction, this);
    fcmService.addEvent(SimpleCall.ACTION, this.eventListenerFCM, this);
    // Comes after the listener is added, since messages released earlier would not reach this
    // class.
    fcmService.releaseBackgroundMessages();
    if (!AppInfo.isContainer3D)
      WindowMessageService.instance.addEvent(SimpleCall.ACTION, this.eventWebWindowMessage, this);
  }

  private show(notice: Notice): void {
    const { switching, switchToPageId, currentPageId, notification } = this._application;
    const { id, state, priority, message, time, applyAction, cancelAction, showOnlyOnPage } = notice;
    // During a switch the page ahead counts, not the one being left. In the lobby on the way to
    // the tables, a notice about an active tournament is therefore dropped already.
    const page = switching ? switchToPageId : currentPageId;
    // The notice leads to the page where the player is already.
    if (id === TOURNAMENT_ACTIVE && page === MobilePages.TABLES) return;
    if (showOnlyOnPage && showOnlyOnPage !== page) {
      return QVLog.info(
        `[application][notification] Ignored from networks « id:${id} ${nameOf(applyAction)}/${nameOf(cancelAction)} »`,
        this,
      );
    }
    // Missing fields get their defaults here, so a notice without a cancel action can still be
    // closed. `??` keeps a time of 0 as it is.
    notification.showNotification(
      id,
      state,
      priority,
      message,
      time ?? -2,
      applyAction ?? '',
      cancelAction ?? 'close',
      notice.notificationData as NoticeDetails | undefined,
    );
  }

  private eventNotificationAction(_type: string, _stack: unknown, data: NoticeAction): void {
    // A tap during a switch is dropped and not stored. The notice stays, so the player can tap it
    // again.
    if (this._application.switching) return;
    const { notifications, networks } = NetworkServices;
    const { notificationId: id } = data;
    // An action is a name followed by fields, all separated by '|'. For 'toTables|T_7' the name is
    // 'toTables' and `first` is 'T_7', while the absent fields become empty strings.
    const [name, ...fields] = data.action.split('|');
    const [first = '', second = '', third = ''] = fields;
    const sourceReferrer = referrerOf(id);
    QVLog.info(`[application][notification] Action « ${name} » of '${id}'`, this);
    switch (name) {
      case 'redirect':
        // Without a separate url, the address is put together again from the fields, because it
        // may contain '|' itself: 'redirect|a|b' opens 'a|b'. Target and params are taken over
        // only along with a separate url.
        void UrlNavigator.open(data.url ?? fields.join('|'), {
          ...(data.url && optionsOf(data)),
          sourceReferrer: data.sourceReferrer ?? sourceReferrer,
        });
        if (id) notifications.removeNotification(id);
        break;
      case 'link':
        if (data.link) void this.open(data.link, { sourceReferrer });
        break;
      case 'reenter': {
        // The fields are the table, the tournament, the session and then the servers. A table that
        // still exists is stopped before the lobby gets the request to enter again.
        const table = networks.getTable(first, second);
        if (table) networks.stopTable(table);
        // Servers may be separated by '|' or by commas. The fields 'a,b' and 'c' are joined to
        // 'a,b,c' and split into three entries.
        const tourney = {
          tournamentId: second,
          sessionId: third,
          serverUrls: fields.slice(3).join(',').split(','),
          uiReferrer: sourceReferrer,
        };
        this._router.switchTo({ page: MobilePages.LOBBY, tourney });
        break;
      }
      case 'toTables':
        this.toTables(first);
        break;
      case 'toWeb':
        if (!first) return QVLog.error('[application][notification] No link provided', this);
        notifications.toWeb(first, id ?? '');
        if (id) notifications.removeNotification(id);
        this.makeRoomFor(first);
        break;
      case 'openTables':
        networks.openTable(first, id ? sourceReferrer : UiReferrer.UNKNOWN, second, third);
        // Puts the fields into the form that `toTables` reads: table '7' of tournament 'T' becomes
        // 'T_7', and without a tournament it stays '7'.
        this.toTables(second ? `${second}_${first}` : first);
        break;
      case 'close': {
        // With an id, only that notice is removed. Without one, the action may stand for several
        // notices, and each `NotificationMobile` among its targets is removed.
        const toasts = (data.subTargets ?? []).filter(target => target instanceof NotificationMobile);
        for (const closed of id ? [id] : toasts.map(toast => toast.id))
          notifications.removeNotification(closed);
      }
    }
  }

  /** Opens a table. `place` is "tableId" or "tournamentId_tableId". The table id "any" means the first table. */
  private toTables(place: string): void {
    const { networks } = NetworkServices;
    // Without an underscore `cut` is -1, which gives an empty tournament and the whole text as
    // table: '7' becomes '' and '7'. 'T_7' becomes 'T' and '7'.
    const cut = place.indexOf('_');
    const tournamentId = place.slice(0, Math.max(cut, 0));
    const tableId = place.slice(cut + 1);
    const first = networks.tables.find(table => !tournamentId || table.tournamentId === tournamentId);
    this._application.system.hide(true);
    // If nothing matches, 'any' is passed on as the table id together with the tournament. An
    // exact id also goes this way, whether or not its table is known yet.
    if (first && tableId === 'any') networks.selectTable(first);
    else networks.selectTableById(tableId, tournamentId);
    // On the tables page a refresh is enough. From elsewhere, one opened table is reason to go
    // there, even if it isn't the selected one. Otherwise the router waits for a table.
    if (this._router.isOn(MobilePages.TABLES)) this._application.updateCurrent({ page: MobilePages.TABLES });
    else if (networks.tables.some(({ opened }) => opened)) this._router.goToTables();
    else this._router.awaitTable();
  }

  private eventListenerFCM(_type: string, _service: unknown, data: NoticeAction): void {
    const { action, notificationId: id, link } = data;
    const { notifications } = NetworkServices;
    // Removal and statistics both need the id, so a message without one is only logged.
    if (!id)
      return QVLog.error(`[application] No notification id provided: ${withoutOtp(toJson(data))}`, this);
    if (action === 'toWeb' && !link) QVLog.error('[application] No link provided', this);
    else if (action === 'toWeb' || action === 'close') notifications.removeNotification(id);
    if (action === 'toWeb' && link)
      void this.open(link, { target: '_blank', sourceReferrer: referrerOf(id) });
    // Statistics are sent for each message with an id, even if its link is missing. The second
    // argument is false just for 'close'.
    notifications.trySendServerStats(id, action !== 'close', true);
  }

  private async eventWebWindowMessage(
    _type: string,
    _service: unknown,
    { action, data }: WindowMessage,
  ): Promise<void> {
    QVLog.info(`[application] Window message « ${action} »`, this);
    if (action !== WebServiceWorkerMessages.OPEN_LINK || !data) return;
    const { session } = NetworkServices;
    // The player may have logged in on the web page that sends the link.
    if (this._router.isOn(MobilePages.LOGIN) && !session.loggedIn) {
      this._application.setWaiting(WaitingType.WAITING_TYPE_FOR_ANSWER, true, true, 'Web session check');
      const result = await session.startup();
      // A found login is passed on as an action of the session, and the lock isn't released here.
      // Without a login, the lock is released and the link is still tried below.
      if (result.action === WebSessionAction.LOGGED_IN) session.callEvent(SimpleCall.ACTION, result);
      else
        this._application.setWaiting(WaitingType.WAITING_TYPE_FOR_ANSWER, false, true, 'Web session checked');
    }
    const web = Interfaces.cast(Resolution.web, 'IWebView');
    // Remembered before the link is opened, because opening it may put another web page in place.
    // The comparison below then fails and the new page stays open.
    const page = web?.active;
    const opened = await this.open(data.url, { sourceReferrer: data.sourceReferrer ?? UiReferrer.WEB });
    // The link opened something in the client, but the web page still covers it.
    if (page && opened === undefined && web.active === page) web.close();
  }

  /** Opens a link, or tells the player that it needs a login. Returns the result of the navigator. */
  private async open(link: string, options: OpenOptions): Promise<unknown> {
    this.makeRoomFor(link);
    const opened = await UrlNavigator.open(link, options);
    // The link has to wait for a login. `MobileApplication` hides this notice again on the arrival
    // in the lobby.
    if (opened === 'pending')
      this._application.notification.showNotification(
        InteractionIds.MESSAGE_PENDING_INTERNAL_LINK,
        NotificationState.INFO,
        NotificationPriority.MEDIUM,
        '{locale|STR_LOG_IN_TO_CONTINUE}',
      );
    return opened;
  }

  private makeRoomFor(link: string): void {
    // Only links into a game close the side menu. For others it stays as it is.
    if (GAME_LINK.test(link)) this._application.system.hide(false);
  }
}

/** Removes the fields of an action for the log: they may hold a session id. */
const nameOf = (action = '') => action.split('|')[0];

/**
 * Picks just these two fields, so the rest of the notice doesn't reach the navigator. Absent ones
 * are left out entirely and not passed as undefined.
 */
const optionsOf = ({ target, params }: OpenOptions): OpenOptions => ({
  ...(target && { target }),
  ...(params && { params }),
});
