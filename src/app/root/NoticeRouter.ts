import { UrlNavigator, type OpenOptions } from '../../core/addresses/UrlNavigator';
import { withoutOtp } from '../../core/addresses/withoutOtp';
import { AppInfo } from '../../core/environment/AppInfo';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import { toJson } from '../../core/utils/toJson';
import type { ActionData } from '../../display/objects/ActionSupport';
import { Resolution } from '../../display/stage/Resolution';
import { Content } from '../../framework/components/Content';
import { HijackScrollContainer } from '../../lobby/main/HijackScrollContainer';
import { MainLobbyScreen } from '../../lobby/main/MainLobbyScreen';
import { NetworkCall, TableNetworkCall } from '../../net/connection/NetworkCall';
import { NotificationPriority } from '../../net/connection/NotificationPriority';
import { InteractionIds } from '../../net/vocabulary/views/InteractionIds';
import type { Notice } from '../../net/vocabulary/views/Notice';
import { NotificationState } from '../../net/vocabulary/views/NotificationState';
import { WebServiceWorkerMessages } from '../../net/vocabulary/web/WebServiceWorkerMessages';
import { UiReferrer } from '../../net/vocabulary/views/UiReferrer';
import { NetworkServices } from '../../services/NetworkServices';
import { WebSessionAction } from '../../services/session/WebSessionAction';
import { TOURNAMENT_ACTIVE } from '../../sessions/hub/PokerNetworks';
import type { WaitingTable } from '../../sessions/table/WaitingTables';
import { addonEnd } from '../../sessions/table/questions';
import type { NoticeDetails } from '../../shell/notices/INotification';
import type { NoticePlace } from '../../shell/notices/NotificationNodeMobile';
import { NotificationMobile } from '../../shell/notices/NotificationMobile';
import { MobilePages } from '../../shell/pages/MobilePages';
import type { PokerMobilePage } from '../../shell/pages/PokerMobilePage';
import { WaitingType } from '../../shell/pages/WaitingType';
import { WindowMessageService, type WindowMessage } from '../../shell/web/WindowMessageService';
import { TableCore } from '../../table/game/TableCore';
import { LobbyPage } from '../lobby/LobbyPage';
import { hasOpened } from './attention';
import type { MobileApplication } from './MobileApplication';
import type { PageRouter } from './PageRouter';
import { TableNews } from './TableNews';

interface NoticeAction extends ActionData, OpenOptions {
  notificationId?: string;
  url?: string;
  link?: string;
}

const OFFERS = /^(buttonGame[A-Z]|(quickActions|gameSettingWaitBB|waitListLink)$)/;
const GAME_LINK = /go\/(table|boost|tournament|jackpot|windfall)\?/;

const referrerOf = (id: string | undefined) => `${UiReferrer.PLAYER_NOTIFICATION}:${id}`;

/** Shows the notices of the networks, and follows those that the player taps: in the client, the system, or a web page. */
export class NoticeRouter {
  private readonly _tableNews = new TableNews(
    notice => this.show(notice),
    id => this._application.notification.hideNotification(id),
  );
  /** What the player has tapped, until the table that offers it is in front. */
  private _offer = '';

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

  /** The application stands: what the player tapped meanwhile can be followed. */
  start(): void {
    const { fcmService, waitingTables } = NetworkServices;
    waitingTables.addEvent(SimpleCall.REFRESH, this.placeNotices, this);
    this._application.notification.addEvent(SimpleCall.ACTION, this.eventNotificationAction, this);
    fcmService.addEvent(SimpleCall.ACTION, this.eventListenerFCM, this);
    fcmService.releaseBackgroundMessages();
    if (!AppInfo.isContainer3D)
      WindowMessageService.instance.addEvent(SimpleCall.ACTION, this.eventWebWindowMessage, this);
  }

  private placeNotices(_type: string, _source: unknown, waiting: readonly WaitingTable[]): void {
    const { notification, switching } = this._application;
    const { selectedTable } = NetworkServices.networks;
    this._tableNews.follow();
    if (!switching && isReached(this._offer)) {
      this._offer = '';
      selectedTable?.callEvent(TableNetworkCall.FOLLOW_ADDON);
    }
    const waits =
      !!selectedTable &&
      (waiting.some(({ table }) => table === selectedTable) || addonEnd(selectedTable) !== undefined);
    for (const id of notification.lieAt(this.findPlace(waits, waiting.length > 0), isReached))
      this._tableNews.read(id);
  }

  /**
   * Where least is to be touched: over the banner or the title that most screens begin with, or over one row of a list. At a
   * table they make way for whatever the player does there.
   */
  private findPlace(waits: boolean, isCalled: boolean): NoticePlace {
    const { currentPage, system } = this._application;
    // On its side a menu has room at the top, unless a table calls there. Its own column has its close button further left.
    if (system.opened) return Resolution.isPortrait() || isCalled ? 'end' : system.alone ? 'page' : 'menu';
    if (this._router.isOn(MobilePages.TABLES)) {
      const offered = offeredAt(currentPage);
      if (waits || hasOpened(target => !Interfaces.check(target, 'ITableChat'))) return 'aside';
      // Who writes on for long would read of nothing else.
      if (hasOpened()) return 'chat';
      if (offered.includes('quickActions')) return 'aside';
      return offered.length ? 'offers' : 'table';
    }
    if (!(currentPage instanceof LobbyPage)) return 'page';
    if (currentPage.asks) return 'dialog';
    const { currentScreen: screen } = currentPage;
    if (!(screen instanceof MainLobbyScreen)) return Resolution.isPortrait() ? 'page' : 'end';
    const scroll = screen.element('lobbyScrollContainer', HijackScrollContainer);
    // A toast would lie below them, and is there for seconds only.
    return scroll?.state === 'tables' || screen.interaction?.tells ? 'end' : 'page';
  }

  private show(notice: Notice): void {
    const { switching, switchToPageId, currentPageId, notification } = this._application;
    const { id, state, priority, message, time, applyAction, cancelAction, showOnlyOnPage } = notice;
    // The lobby tells of open tables after each break of its line, also when they are still there.
    const isKnown = id === TOURNAMENT_ACTIVE && NetworkServices.networks.tables.some(table => table.opened);
    if (isKnown || isReached(applyAction)) return;
    if (showOnlyOnPage && showOnlyOnPage !== (switching ? switchToPageId : currentPageId)) {
      return QVLog.info(
        `[application][notification] Ignored from networks « id:${id} ${nameOf(applyAction)}/${nameOf(cancelAction)} »`,
        this,
      );
    }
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
    if (this._application.switching) return;
    const { notifications, networks } = NetworkServices;
    const { notificationId: id } = data;
    const [name, ...fields] = data.action.split('|');
    const [first = '', second = '', third = ''] = fields;
    const sourceReferrer = referrerOf(id);
    QVLog.info(`[application][notification] Action « ${name} » of '${id}'`, this);
    switch (name) {
      case 'redirect':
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
        const table = networks.getTable(first, second);
        if (table) networks.stopTable(table);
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
        this._offer = second ? data.action : '';
        break;
      case 'toWeb':
        if (!first) return QVLog.error('[application][notification] No link provided', this);
        notifications.toWeb(first, id ?? '');
        if (id) notifications.removeNotification(id);
        this.makeRoomFor(first);
        break;
      case 'openTables':
        networks.openTable(first, id ? sourceReferrer : UiReferrer.UNKNOWN, second, third);
        this.toTables(second ? `${second}_${first}` : first);
        break;
      case 'close': {
        if (id) this._tableNews.close(id);
        this._router.clearTables();
        const toasts = (data.subTargets ?? []).filter(target => target instanceof NotificationMobile);
        for (const closed of id ? [id] : toasts.map(toast => toast.id))
          notifications.removeNotification(closed);
      }
    }
  }

  /** `place` is a table id, or a tournament id, "_" and a table id. "any": the one that needs the player most. */
  toTables(place: string): void {
    const { networks, session, waitingTables } = NetworkServices;
    // What calls there stands a moment longer than the session.
    if (!session.loggedIn || session.logouting) return;
    const cut = place.indexOf('_');
    const tournamentId = place.slice(0, Math.max(cut, 0));
    const tableId = place.slice(cut + 1);
    const all = [...waitingTables.look().map(({ table }) => table), ...networks.tables];
    const table = all.find(
      each =>
        (tableId === 'any' || tableId === each.tableId) &&
        (!tournamentId || tournamentId === each.tournamentId),
    );
    this._application.system.hide(true);
    if (table) networks.chooseTable(table, 'called');
    else networks.selectTableById(tableId, tournamentId);
    // The tables page waits no longer than a moment if another one is open, and clears away those that have failed.
    const isOpen = table && (networks.tables.some(({ opened }) => opened) || table.interrupted);
    if (isOpen || this._router.isOn(MobilePages.TABLES)) this.showTables();
    else this._router.awaitTable();
  }

  private showTables(): void {
    if (!this._router.isOn(MobilePages.TABLES)) return this._router.goToTables();
    this._application.stay();
    this._application.updateCurrent({ page: MobilePages.TABLES });
  }

  private eventListenerFCM(_type: string, _service: unknown, data: NoticeAction): void {
    const { action, notificationId: id, link } = data;
    const { notifications } = NetworkServices;
    if (!id)
      return QVLog.error(`[application] No notification id provided: ${withoutOtp(toJson(data))}`, this);
    if (action === 'toWeb' && !link) QVLog.error('[application] No link provided', this);
    else if (action === 'toWeb' || action === 'close') notifications.removeNotification(id);
    if (action === 'toWeb' && link)
      void this.open(link, { target: '_blank', sourceReferrer: referrerOf(id) });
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
    // The player may have logged in on the page that sends the link.
    if (this._router.isOn(MobilePages.LOGIN) && !session.loggedIn) {
      this._application.setWaiting(WaitingType.WAITING_TYPE_FOR_ANSWER, true, true, 'Web session check');
      const result = await session.startup();
      if (result.action === WebSessionAction.LOGGED_IN) session.callEvent(SimpleCall.ACTION, result);
      else
        this._application.setWaiting(WaitingType.WAITING_TYPE_FOR_ANSWER, false, true, 'Web session checked');
    }
    const web = Interfaces.cast(Resolution.web, 'IWebView');
    const page = web?.active;
    const opened = await this.open(data.url, { sourceReferrer: data.sourceReferrer ?? UiReferrer.WEB });
    // What the link has opened in the client lies behind the page that it stands on.
    if (page && opened === undefined && web.active === page) web.close();
  }

  /** Opens a link, or says that it waits for the log-in. Answers what the navigator does. */
  private async open(link: string, options: OpenOptions): Promise<unknown> {
    this.makeRoomFor(link);
    const opened = await UrlNavigator.open(link, options);
    if (opened === 'pending') this.tellPending();
    return opened;
  }

  private tellPending(): void {
    this._application.notification.showNotification(
      InteractionIds.MESSAGE_PENDING_INTERNAL_LINK,
      NotificationState.INFO,
      NotificationPriority.MEDIUM,
      '{locale|STR_LOG_IN_TO_CONTINUE}',
    );
  }

  private makeRoomFor(link: string): void {
    if (GAME_LINK.test(link)) this._application.system.hide(false);
  }
}

/** Whether an action leads to the table that the player looks at. */
function isReached(action = ''): boolean {
  const [name, place = ''] = action.split('|');
  const { selectedTable: table } = NetworkServices.networks;
  if (name !== 'toTables' || !table?.watched) return false;
  const tournament = table.tournamentId ? `${table.tournamentId}_` : '';
  return ['any', `${tournament}any`, tournament + table.tableId].includes(place);
}

/** The names of the controls that stand in the place of the buttons for a turn. */
function offeredAt(page: PokerMobilePage | undefined): string[] {
  const tables = page?.element('gameContent', Content)?.children ?? [];
  return tables
    .filter(table => table instanceof TableCore && table.visible)
    .flatMap(table => [...(table as TableCore).elements])
    .filter(([name, { visible }]) => visible && OFFERS.test(name))
    .map(([name]) => name);
}

/** The fields of an action may hold a session id. */
const nameOf = (action = '') => action.split('|')[0];

const optionsOf = ({ target, params }: OpenOptions): OpenOptions => ({
  ...(target && { target }),
  ...(params && { params }),
});
