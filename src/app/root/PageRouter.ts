import { SimpleCall } from '../../core/events/SimpleCall';
import { Subscriptions } from '../../core/events/Subscriptions';
import { QVLog } from '../../core/log/QVLog';
import { AppSettings } from '../../core/settings/AppSettings';
import { InGameSettings } from '../../core/settings/InGameSettings';
import { Delay } from '../../core/time/Delay';
import type { ActionData } from '../../display/objects/ActionSupport';
import { ANSWER_LIMIT } from '../../lobby/OpeningLock';
import { NotificationPriority } from '../../net/connection/NotificationPriority';
import { NotificationState } from '../../net/vocabulary/views/NotificationState';
import { NotificationType } from '../../net/vocabulary/views/NotificationType';
import { phoneContainer } from '../../services/containers';
import { NetworkServices } from '../../services/NetworkServices';
import { oweLogout } from '../../services/session/remembered';
import type { SessionResult } from '../../services/session/SessionResult';
import { WebSessionAction } from '../../services/session/WebSessionAction';
import { TOURNAMENT_ACTIVE } from '../../sessions/hub/PokerNetworks';
import { LobbyNetworkCall, type OpenTableRequest } from '../../sessions/lobby/LobbyNetworkCall';
import { isOver } from '../../sessions/table/isOver';
import { isPlaying } from '../../sessions/table/isPlaying';
import { describeParams } from '../../shell/pages/describeParams';
import { MobileActions } from '../../shell/pages/MobileActions';
import { MobilePages } from '../../shell/pages/MobilePages';
import type { PageRequest, SwitchRequest } from '../../shell/pages/SwitchRequest';
import { WaitingType } from '../../shell/pages/WaitingType';
import { LobbyPage } from '../lobby/LobbyPage';
import { TablesPage } from '../tables/TablesPage';
import type { MobileApplication } from './MobileApplication';

const { WAITING_TYPE_PAGE_SWITCHING: PAGE_SWITCHING, WAITING_TYPE_ALL: ALL } = WaitingType;

const NOTIFICATION_TYPES_TO_HIDE = [
  NotificationType.TOURNAMENT,
  NotificationType.WIN,
  NotificationType.WARNING,
];
const EXIT_DELAY = 300;

/** Decides which page comes next, when a page asks for it, a table opens or the session ends. */
export class PageRouter {
  /** True if a table has opened while the client was switching to another page. */
  private _switchToTablesWhenPossible = false;
  /** True if the player has asked to log out while the client was switching to another page. */
  private _askToLogOutWhenPossible = false;
  private readonly _tableWait = new Subscriptions(this);

  constructor(private readonly _application: MobileApplication) {
    // Do this before the lobby reads the filters.
    removeTextInputSearch();
    NetworkServices.session.addEvent(SimpleCall.ACTION, this.eventListenerLogout, this);
    NetworkServices.networks.addEvent(LobbyNetworkCall.OPEN_TABLE, this.eventNetsOpenTable, this);
  }

  /** Called when the first page is shown. */
  start(): void {
    const application = this._application;
    this.checkSessionOnLoginPage();
    application.addEvent(SimpleCall.ACTION, (_type, _root, { action }: ActionData) =>
      this.log(`Action « ${action} »`),
    );
    application.addEvent(SimpleCall.SWITCH, (_type, _root, request: SwitchRequest) => this.switchTo(request));
    application.addEvent(SimpleCall.CHANGE, this.eventListenerAppChange, this);
    application.addEvent(SimpleCall.FAILED, () => {
      this.log('Fail to switch pages, go to login..');
      logOut('page switch failed');
    });
    this.tellNotifications();
    if (this._switchToTablesWhenPossible) this.goToTables();
  }

  isOn(page: MobilePages): boolean {
    return this._application.currentPageId === page;
  }

  switchTo(request: SwitchRequest): void {
    const recovering = NetworkServices.networks.connectionRecoveryState;
    this.log(`Switch request ${describeParams(request).trim()}${recovering ? ' [recovery]' : ''}`);
    if (request === MobileActions.GIVE_UP && isPlaying()) this.askToLogOut();
    else if (request === MobileActions.LOGOUT || request === MobileActions.GIVE_UP) logOut('logout action');
    else if (request === MobileActions.BACK) this.backAction();
    else if (request === MobileActions.EXIT) this.closeApplication();
    else if (!recovering || request.page === MobilePages.TABLES) this.goToPage(request);
    else if (isPlaying()) this._application.currentPage?.showConnectionRestoring();
    else {
      QVLog.error('[application] Force logout due to user activity while connection problem', this);
      logOut('recovery state');
    }
  }

  /** True if the player is on the first screen of the lobby and nothing is loading. */
  get atLobby(): boolean {
    const { waiting, switching, pages, screens } = this._application;
    return !waiting && !switching && pages === 2 && screens < 2;
  }

  /** Logs out. A player who is still in a game is asked first, on the page that stays. */
  askToLogOut(): void {
    const { currentPage, switching } = this._application;
    this._askToLogOutWhenPossible = switching;
    if (!switching) void currentPage?.askToLogOut();
  }

  /** Goes back one step. Returns false if there is nothing to go back to. */
  backAction(): boolean {
    const { waiting, switching, currentPage } = this._application;
    if (NetworkServices.session.logouting) this.log('Lock back action while logout process..');
    else if (waiting || switching)
      this.log(`Lock back action ${waiting ? '[waiting]' : ''}${switching ? '[switching]' : ''}`);
    else if (this.atLobby) this.askToLogOut();
    else if (currentPage instanceof TablesPage) {
      const { clanId: clan } = currentPage;
      if (NetworkServices.networks.connectionRecoveryState) currentPage.showConnectionRestoring();
      else this._application.back(1, clan ? { clan } : undefined);
    } else return this._application.back();
    return true;
  }

  closeApplication(): void {
    this.log('Close application');
    const { loggedIn, logouting } = NetworkServices.session;
    // In the lobby, the first of three presses on "back" has already started the logout.
    if (loggedIn && !logouting) {
      oweLogout();
      logOut('Close application');
    }
    Delay.wait(EXIT_DELAY, () => phoneContainer()?.exit());
  }

  goToTables(): void {
    const application = this._application;
    this._switchToTablesWhenPossible = false;
    this._tableWait.clear();
    if (!this.isOn(MobilePages.LOBBY)) {
      application.setWaiting(ALL, false, false, 'To table not from lobby?');
      return QVLog.error('[application] To table not from lobby? Canceled..', this);
    }
    // The tables page is already opening.
    if (application.switchToPageId === MobilePages.TABLES) return;
    application.tablesSelector.tableMode = true;
    application.notification.hideNotification(TOURNAMENT_ACTIVE);
    application.add(TablesPage);
  }

  /** Goes to the tables as soon as one opens. The input is locked until then, so the wait is short. */
  awaitTable(): void {
    const lock = (on: boolean) =>
      this._application.setWaiting(PAGE_SWITCHING, on, true, 'To table from notification');
    this._tableWait.clear();
    lock(true);
    const limit = Delay.wait(ANSWER_LIMIT, () => {
      this._tableWait.clear();
      this.tell(NotificationType.ANY, '{locale|STR_LOBBY_NO_ANSWER}');
    });
    this._tableWait.add(() => limit.destructor());
    this._tableWait.add(() => lock(false));
    this._tableWait.on(NetworkServices.networks, { [SimpleCall.ADDED]: this.goToTables });
  }

  private goToPage(request: PageRequest): void {
    const application = this._application;
    if (request.page === MobilePages.LOGIN) return;
    if (this.isOn(request.page)) application.updateCurrent(request);
    else if (request.page === MobilePages.TABLES) this.goToTables();
    else if (application.pages === 1) application.add(LobbyPage, undefined, request.switchType);
    else application.back(1, request);
  }

  private eventNetsOpenTable(
    _type: string,
    _hub: unknown,
    { tableId, tournamentId, uiReferrer }: OpenTableRequest,
  ): void {
    const application = this._application;
    // Check this first: until the switch ends, the old page is still the current one.
    if (application.switching) {
      this._switchToTablesWhenPossible = application.switchToPageId !== MobilePages.TABLES;
      return;
    }
    if (!this.isOn(MobilePages.LOBBY)) return;
    application.setWaiting(PAGE_SWITCHING, true, true, 'Open table from main');
    const { networks } = NetworkServices;
    networks.selectTableById(tableId, tournamentId);
    // A table that was already open still has its old referrer.
    const table = networks.getTable(tableId, tournamentId);
    if (table && uiReferrer) table.uiReferrer = uiReferrer;
    this.goToTables();
  }

  private eventListenerAppChange(): void {
    const { networks } = NetworkServices;
    const { tablesSelector: strip } = this._application;
    if (this.isOn(MobilePages.LOBBY)) {
      strip.selectable = true;
      strip.tableMode = false;
      // Nothing is left to see at these tables.
      for (const table of networks.tables) if (isOver(table)) table.close();
      networks.stopClosedTables();
    } else {
      this._switchToTablesWhenPossible = false;
      networks.stopClans();
    }
    if (!this.isOn(MobilePages.LOGIN) && !networks.lobby) logOut('no lobby network');
    else if (this._switchToTablesWhenPossible) this.goToTables();
    if (this._askToLogOutWhenPossible && !this.isOn(MobilePages.LOGIN)) this.askToLogOut();
    else this._askToLogOutWhenPossible = false;
    this.tellNotifications();
    this.checkSessionOnLoginPage();
  }

  private tellNotifications(): void {
    const { notifications } = NetworkServices;
    notifications.isTablesActive = this.isOn(MobilePages.TABLES);
    notifications.isLobbyActive = !notifications.isTablesActive;
  }

  private checkSessionOnLoginPage(): void {
    if (this._application.pages > 1) return;
    phoneContainer()?.appsFlyerManager?.setShortUserId('');
    const { loggedIn, logouting } = NetworkServices.session;
    if (!loggedIn || logouting) return;
    this.log('Logout on login page, from session checker..');
    logOut('loggedIn on LoginPage');
  }

  private eventListenerLogout(
    _type: string,
    _session: unknown,
    { action, code, serverCode, message }: SessionResult,
  ): void {
    const application = this._application;
    if (action === WebSessionAction.LOGGED_OUT || code === '0') return void application.back(0);
    if (action !== WebSessionAction.LOGOUT_STARTED) return;
    this._tableWait.clear();
    if (serverCode === '8003') {
      this.log('The session is closed by the authentication service');
      this.tell('8001', message ?? '');
    } else if (serverCode && serverCode !== '012' && serverCode !== '002') {
      application.setWaiting(ALL, false, true, 'Network error');
    }
    if (application.pages > 1) this.leaveEverything(!serverCode);
  }

  /** Cleans up before the login page is shown. If the server ended the session, keep the notice that says why. */
  private leaveEverything(byPlayer: boolean): void {
    const application = this._application;
    const { notifications, avatars } = NetworkServices;
    if (byPlayer) application.notification.hideNotifications();
    else for (const type of NOTIFICATION_TYPES_TO_HIDE) application.notification.hideNotification(type, true);
    notifications.removeAllNotifications();
    avatars.clearAvatars();
    avatars.clearLocalAvatar();
    removeTextInputSearch();
    application.system.hide(true, true);
    application.setWaiting(PAGE_SWITCHING, true, true, 'Go to login from main');
    if (!this.isOn(MobilePages.LOGIN)) application.currentPage?.stop();
    application.tablesSelector.tableMode = false;
    application.clearOverlays();
  }

  private tell(id: string, message: string): void {
    const { ERROR: state } = NotificationState;
    this._application.notification.showNotification(id, state, NotificationPriority.MEDIUM, message);
  }

  private log(text: string): void {
    QVLog.info(`[application] ${text}`, this);
  }
}

/** Logs out, unless a logout has already started. */
function logOut(reason: string): void {
  const { session } = NetworkServices;
  if (!session.logouting) void session.logout(true, undefined, reason);
}

/** Deletes the search texts of the filters. Otherwise, they would hide games from the next player who logs in. */
function removeTextInputSearch(): void {
  for (const filters of [InGameSettings.LOBBY_FILTERS, InGameSettings.CLAN_FILTERS]) {
    for (const name of Object.keys(AppSettings.getRecords(filters)))
      if (name.endsWith('/search')) AppSettings.removeRecord(name);
  }
  AppSettings.save();
}
