import { SimpleCall } from '../../core/events/SimpleCall';
import { Subscriptions } from '../../core/events/Subscriptions';
import { QVLog } from '../../core/log/QVLog';
import { AppSettings } from '../../core/settings/AppSettings';
import { InGameSettings } from '../../core/settings/InGameSettings';
import { Delay } from '../../core/time/Delay';
import type { ActionData } from '../../display/objects/ActionSupport';
import { MouseCall } from '../../display/objects/MouseCall';
import { Resolution } from '../../display/stage/Resolution';
import { ANSWER_LIMIT } from '../../lobby/OpeningLock';
import { NetworkCall } from '../../net/connection/NetworkCall';
import { NotificationPriority } from '../../net/connection/NotificationPriority';
import { InteractionIds } from '../../net/vocabulary/views/InteractionIds';
import { NotificationState } from '../../net/vocabulary/views/NotificationState';
import { NotificationType } from '../../net/vocabulary/views/NotificationType';
import { phoneContainer } from '../../services/containers';
import { NetworkServices } from '../../services/NetworkServices';
import { oweLogout } from '../../services/session/remembered';
import type { SessionResult } from '../../services/session/SessionResult';
import { WebSessionAction } from '../../services/session/WebSessionAction';
import type { HubTable } from '../../sessions/hub/connections';
import type { OpenTableRequest } from '../../sessions/lobby/LobbyNetworkCall';
import { isOver } from '../../sessions/table/isOver';
import { isPlaying } from '../../sessions/table/isPlaying';
import { describeParams } from '../../shell/pages/describeParams';
import { MobileActions } from '../../shell/pages/MobileActions';
import { MobilePages } from '../../shell/pages/MobilePages';
import type { PageRequest, SwitchRequest, ViewParams } from '../../shell/pages/SwitchRequest';
import { WaitingType } from '../../shell/pages/WaitingType';
import { LobbyPage } from '../lobby/LobbyPage';
import { TablesPage } from '../tables/TablesPage';
import { attends, hasOpened } from './attention';
import type { MobileApplication } from './MobileApplication';
import { WAYS, type Way, type WayEvent } from './ways';

const { DIALOG_MESSAGE: MESSAGE } = InteractionIds;
const {
  WAITING_TYPE_PAGE_SWITCHING: PAGE_SWITCHING,
  WAITING_TYPE_FOR_ANSWER: FOR_ANSWER,
  WAITING_TYPE_ALL: ALL,
} = WaitingType;

const NOTIFICATION_TYPES_TO_HIDE = [
  NotificationType.TOURNAMENT,
  NotificationType.WIN,
  NotificationType.WARNING,
];
const EXIT_DELAY = 300;
/** As long as a page may take to be created. */
const TABLE_LIMIT = 40_000;
/** Who has a turn isn't kept from it longer by a silent line. */
const SILENCE_MS = 2000;
/** So long after he has asked for the lobby in vain the player no longer expects it. */
const PATIENCE_MS = 60_000;

/** Decides which page comes next: for the pages' requests, the tables that the hub opens, and the end of the session. */
export class PageRouter {
  private _way: { readonly kind: Way; readonly go: (event: WayEvent) => unknown } | undefined;
  /** What ends with the way: what it hears, locks and waits for. */
  private readonly _onWay = new Subscriptions();

  constructor(private readonly _application: MobileApplication) {
    // Before the lobby reads it.
    removeTextInputSearch();
    NetworkServices.session.addEvent(SimpleCall.ACTION, this.eventListenerLogout, this);
    NetworkServices.networks.addEvent('openTable', (_type, _hub, order: OpenTableRequest) =>
      this.lead(order),
    );
    _application.addEvent(SimpleCall.SWITCH, this.eventListenerEarlySwitch, this);
  }

  /** The application stands, with its first page. */
  start(): void {
    const application = this._application;
    this.checkSessionOnLoginPage();
    application.addEvent(SimpleCall.ACTION, (_type, _root, { action }: ActionData) =>
      this.log(`Action « ${action} »`),
    );
    application.removeEvent(SimpleCall.SWITCH, this.eventListenerEarlySwitch, this);
    application.addEvent(SimpleCall.SWITCH, (_type, _root, request: SwitchRequest) => this.switchTo(request));
    application.addEvent(SimpleCall.CHANGE, this.eventListenerAppChange, this);
    const { tablesSelector: strip } = application;
    strip.addEvent(SimpleCall.WAITING, (_type, _strip, table: HubTable) =>
      this.goLater(() => strip.selectSoon(table), table),
    );
    application.addEvent(SimpleCall.FAILED, () => {
      // Who comes from running games goes back to them.
      if (NetworkServices.networks.tables.some(({ closed }) => !closed) && application.stay()) return;
      this.log('Fail to switch pages, go to login..');
      logOut('page switch failed');
    });
    this.tellNotifications();
  }

  isOn(page: MobilePages): boolean {
    return this._application.currentPageId === page;
  }

  /** In the lobby the tables where nothing is left to see go at once. The page of the tables clears its own. */
  clearTables(): void {
    if (!this.isOn(MobilePages.LOBBY)) return;
    const { networks } = NetworkServices;
    for (const table of networks.tables.filter(isOver)) table.close();
    networks.stopClosedTables();
  }

  switchTo(request: SwitchRequest, setOutAt = performance.now()): void {
    const recovering = NetworkServices.networks.connectionRecoveryState;
    this.log(`Switch request ${describeParams(request).trim()}${recovering ? ' [recovery]' : ''}`);
    if (request === MobileActions.GIVE_UP && isPlaying()) {
      const interaction = this._application.currentPage?.interaction;
      this.askToLogOut();
      // Only an answer ends the question: a touch beside it doesn't.
      if (!recovering || this._application.switching) return;
      this.setOut('question', () => interaction?.hideDialog(MESSAGE));
      this._onWay.on(interaction, { [SimpleCall.ACTION]: () => this.take('reply') });
    } else if (request === MobileActions.LOGOUT || request === MobileActions.GIVE_UP) logOut('logout action');
    else if (request === MobileActions.BACK) this.backAction();
    else if (request === MobileActions.EXIT) this.closeApplication();
    else if (recovering && isPlaying() && NetworkServices.networks.tables.some(({ closed }) => !closed))
      this.goLater(() => this.switchTo(request, setOutAt));
    else if (recovering && !isPlaying()) {
      QVLog.error('[application] Force logout due to user activity while connection problem', this);
      logOut('recovery state');
    } else this.goToPage(request, setOutAt);
  }

  /** At rest on the first page behind the log-in, with no other screen over it. */
  get atLobby(): boolean {
    const { waiting, switching, pages, screens } = this._application;
    return !waiting && !switching && pages === 2 && screens < 2;
  }

  /** The menu's way out, which warns who is still in games. A page that is on its way in asks when it has come. */
  askToLogOut(): void {
    const { switching, currentPage } = this._application;
    if (switching) this.setOut('out', () => this.askToLogOut());
    else void currentPage?.askToLogOut();
  }

  /** One step back; answers false when there is nowhere to go. */
  backAction(): boolean {
    const { waiting, switching, currentPage } = this._application;
    if (NetworkServices.session.logouting) this.log('Lock back action while logout process..');
    else if (waiting || switching)
      this.log(`Lock back action ${waiting ? '[waiting]' : ''}${switching ? '[switching]' : ''}`);
    else if (this.atLobby) this.askToLogOut();
    else if (currentPage instanceof TablesPage) {
      const { clanId: clan } = currentPage;
      this.backToLobby(clan ? { clan } : undefined);
    } else return this._application.back();
    return true;
  }

  closeApplication(): void {
    this.log('Close application');
    const { loggedIn, logouting } = NetworkServices.session;
    // In the lobby the first of three presses has begun the log-out already.
    if (loggedIn && !logouting) {
      oweLogout();
      logOut('Close application');
    }
    Delay.wait(EXIT_DELAY, () => phoneContainer()?.exit());
  }

  goToTables(): void {
    const application = this._application;
    this.stopWay();
    if (!this.isOn(MobilePages.LOBBY)) {
      application.setWaiting(ALL, false, false, 'To table not from lobby?');
      return QVLog.error('[application] To table not from lobby? Canceled..', this);
    }
    // The way there is taken already.
    if (application.switchToPageId === MobilePages.TABLES) return;
    application.tablesSelector.tableMode = true;
    application.add(TablesPage);
  }

  /** Goes to the tables when the next one has opened; gives up after a time, and soon when none is opening. */
  awaitTable(): void {
    const { tables } = NetworkServices.networks;
    const opening = tables.some(({ opened, interrupted }) => !opened && !interrupted);
    this.setOut('awaited', () => this.goToTables());
    this.lock(PAGE_SWITCHING, 'To table from notification');
    this.limit(opening ? TABLE_LIMIT : ANSWER_LIMIT, () =>
      this.tell(NotificationType.ANY, '{locale|STR_LOBBY_NO_ANSWER}'),
    );
  }

  // ---------------------------------------------------------------- the way

  private setOut(kind: Way, go: (event: WayEvent) => unknown): void {
    this.stopWay();
    this._way = { kind, go };
    const { networks, waitingTables } = NetworkServices;
    this._onWay.on(networks, {
      [SimpleCall.ADDED]: () => this.take('table'),
      [SimpleCall.SELECT]: (_type, _hub, selected: HubTable) => {
        const waits = waitingTables.look().some(({ table }) => table === selected);
        this.take(waits ? 'call' : 'choice');
      },
    });
    this._onWay.on(waitingTables, { [SimpleCall.REFRESH]: () => this.take('look') });
    this._onWay.on(networks.lobby, { [NetworkCall.CONNECTION_ESTABLISHED]: () => this.take('line') });
    this._onWay.on(Resolution.stage, { [MouseCall.DOWN]: () => this.take('touch') });
  }

  private stopWay(): void {
    this._way = undefined;
    this._onWay.clear();
  }

  private take(event: WayEvent): void {
    const way = this._way;
    const turn = way && (WAYS[way.kind] as Partial<Record<WayEvent, string>>)[event];
    if (turn) this.stopWay();
    if (turn === 'goesOn') way!.go(event);
  }

  /** Ends the way after that time. */
  private limit(time: number, then: () => unknown): void {
    const limit = Delay.wait(time, () => {
      this.stopWay();
      then();
    });
    this._onWay.add(() => limit.destructor());
  }

  private lock(id: string, reason: string): void {
    const lock = (on: boolean) => this._application.setWaiting(id, on, true, reason);
    lock(true);
    this._onWay.add(() => lock(false));
  }

  /** When the line is back. Who is at the tables stays if another one than `table` waits for him by then, or a turn has begun. */
  private goLater(
    go: () => unknown,
    table?: HubTable,
    stay: () => unknown = () => undefined,
    setOutAt = performance.now(),
  ): void {
    // In the lobby a box tells of the line.
    if (!this.isOn(MobilePages.LOBBY)) this._application.currentPage?.showConnectionRestoring();
    const { waitingTables } = NetworkServices;
    const isKept = (event: WayEvent) =>
      event === 'answer'
        ? waitingTables.hasTurnSince(setOutAt)
        : !this.isOn(MobilePages.LOBBY) && waitingTables.look().some(other => other.table !== table);
    this.setOut('later', event => (event === 'call' || isKept(event) ? stay() : go()));
  }

  /** While a table waits for the player the lobby has to answer first: a silent line would lock that table on the way. */
  private backToLobby(params?: ViewParams, setOutAt = performance.now()): void {
    const { networks, waitingTables } = NetworkServices;
    const { lobby, selectedTable: front } = networks;
    const patientUntil = performance.now() + PATIENCE_MS;
    const stay = () => this.goAfterTurn(patientUntil, params);
    const go = () => {
      waitingTables.leave(front, setOutAt);
      this._application.back(1, params);
      if (this._application.switching) this.setOut('coming', stay);
    };
    if (!this.isOn(MobilePages.TABLES) || !waitingTables.look().length) return go();
    if (waitingTables.hasUnseenTurn(setOutAt)) return stay();
    if (!lobby?.connected) return this.goLater(go, undefined, stay, setOutAt);
    this.setOut('asked', event => (event === 'call' ? stay() : go()));
    this.lock(FOR_ANSWER, 'The lobby is asked');
    // The line may only be slow.
    this.limit(SILENCE_MS, () => this.goLater(go, undefined, stay, setOutAt));
    lobby.ping(() => this.take('answer'));
  }

  /** Who has stayed for a turn still goes, once, if he hasn't begun something else: a late entry may not wait for long. */
  private goAfterTurn(end: number, params?: ViewParams): void {
    const application = this._application;
    const { networks, waitingTables } = NetworkServices;
    if (!this.isOn(MobilePages.TABLES) || !waitingTables.look().length) return;
    const wait = () => this.setOut('after', go);
    const go = () => {
      const { lobby } = networks;
      if (performance.now() >= end) return;
      if (waitingTables.look().length || waitingTables.isBusy()) return wait();
      if (hasOpened() || application.covered || Resolution.stage.focus) return;
      if (!lobby?.opened || !lobby.connected) return wait();
      waitingTables.leave(networks.selectedTable, performance.now());
      application.back(1, params);
    };
    wait();
  }

  private goToPage(request: PageRequest, setOutAt: number): void {
    const application = this._application;
    if (request.page === MobilePages.LOGIN) return;
    if (this.isOn(request.page)) application.updateCurrent(request);
    else if (request.page === MobilePages.TABLES) this.goToTables();
    else if (application.pages === 1) application.add(LobbyPage, undefined, request.switchType);
    else this.backToLobby(request, setOutAt);
  }

  /** The lobby runs some frames before the start-up ends, and the server may seat the player in just those. */
  private eventListenerEarlySwitch(_type: string, _root: unknown, request: SwitchRequest): void {
    if (typeof request === 'object' && request.page === MobilePages.TABLES)
      this.setOut('led', () => this.isOn(MobilePages.LOBBY) && this.goToTables());
  }

  /** To a table that has come by itself, or on the player's order. */
  private lead(order: OpenTableRequest): void {
    const { networks } = NetworkServices;
    const { tableId, tournamentId, uiReferrer, selectTable, isWindfallAndNeedToOpen } = order;
    // What he does himself comes first.
    if (this._way && !['led', 'coming'].includes(this._way.kind)) return;
    const isOrdered = selectTable || isWindfallAndNeedToOpen;
    // While pages are switched, the one that he leaves is still the current one. What he has opened would go with the page.
    if (this._application.switching || (!isOrdered && this.isOn(MobilePages.LOBBY) && attends()))
      return this.setOut('led', () => this.lead(order));
    const table = networks.getTable(tableId, tournamentId);
    if (!table || !this.isOn(MobilePages.LOBBY)) return;
    this._application.setWaiting(PAGE_SWITCHING, true, true, 'Open table from main');
    if (uiReferrer) table.uiReferrer = uiReferrer;
    networks.front.want(table, isOrdered ? 'chosen' : 'comes');
    this.goToTables();
  }

  private eventListenerAppChange(): void {
    const { networks } = NetworkServices;
    const { tablesSelector: strip } = this._application;
    if (this.isOn(MobilePages.LOBBY)) {
      strip.selectable = true;
      strip.tableMode = false;
      this.clearTables();
    } else networks.stopClans();
    if (!this.isOn(MobilePages.LOGIN) && !networks.lobby) logOut('no lobby network');
    this.tellNotifications();
    this.checkSessionOnLoginPage();
    this.take('page');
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
    this.stopWay();
    if (serverCode === '8003') {
      this.log('The session is closed by the authentication service');
      this.tell('8001', message ?? '');
    } else if (serverCode && serverCode !== '012' && serverCode !== '002') {
      application.setWaiting(ALL, false, true, 'Network error');
    }
    if (application.pages > 1) this.leaveEverything(!serverCode);
  }

  /** Where the server ended the session, one of the notices may say why. It stays until the next log-in. */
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

/** A log-out that is under way is not begun again. */
function logOut(reason: string): void {
  const { session } = NetworkServices;
  if (!session.logouting) void session.logout(true, undefined, reason);
}

/** A name that was searched for would hide the lobby from whoever comes next. */
function removeTextInputSearch(): void {
  for (const filters of [InGameSettings.LOBBY_FILTERS, InGameSettings.CLAN_FILTERS]) {
    for (const name of Object.keys(AppSettings.getRecords(filters)))
      if (name.endsWith('/search')) AppSettings.removeRecord(name);
  }
  AppSettings.save();
}
