/*
 * Runs the lobby screen: turns filter settings into list requests and puts the answers into the
 * grids. start connects the lobby and subscribes to it, the filters, the grids, the scroll
 * container and the settings. Network data arrives in eventListenerNetData, which picks a handler
 * by node name. Filter changes pass through takeRequests into the merger, and getTables sends the
 * merged server request while the list part is showing. Several methods share _lastRequest, which
 * suppresses repeated requests and shows whether a reload has begun.
 */
import { TButton } from '../../controls/buttons/TButton';
import { ToggleInfoButton } from '../../controls/buttons/ToggleInfoButton';
import type { List } from '../../controls/lists/List';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import { AppSettings } from '../../core/settings/AppSettings';
import { InGameSettings } from '../../core/settings/InGameSettings';
import { PokerSettings } from '../../core/settings/PokerSettings';
import { UpdateTimer } from '../../core/time/UpdateTimer';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { ClientPermissions } from '../../data/ClientPermissions';
import { Permissions } from '../../data/Permissions';
import { RootIdentifiers } from '../../data/dataRoots';
import { ActionSupport, type ActionData } from '../../display/objects/ActionSupport';
import { Await } from '../../display/stage/Await';
import { Resolution } from '../../display/stage/Resolution';
import { ClientCurrency } from '../../format/money/ClientCurrency';
import { showElements } from '../../framework/components/showElements';
import { NetworkCall } from '../../net/connection/NetworkCall';
import { PokerInteraction } from '../../net/dialogs/PokerInteraction';
import { NetworkDataParser } from '../../net/parsers/records/NetworkDataParser';
import { DataKeyLobby } from '../../net/vocabulary/keys/DataKeyLobby';
import { MessageState } from '../../net/vocabulary/views/MessageState';
import { PokerActions as A } from '../../net/vocabulary/views/PokerActions';
import { TIME_SHORT } from '../../net/vocabulary/views/toastTimes';
import { UiReferrer } from '../../net/vocabulary/views/UiReferrer';
import { NetworkServices } from '../../services/NetworkServices';
import type { LobbyNetwork } from '../../sessions/lobby/LobbyNetwork';
import { LobbyNetworkCall } from '../../sessions/lobby/LobbyNetworkCall';
import { refusalText, type Refusal } from '../../sessions/refusalText';
import { recordOf } from '../../sessions/table/state/records';
import { MobileScreens } from '../../shell/pages/MobileScreens';
import { PokerMobileScreen } from '../../shell/pages/PokerMobileScreen';
import type { DialogAction, DialogActionsMap } from '../../shell/pages/ShellView';
import { WaitingType } from '../../shell/pages/WaitingType';
import { selectorOf } from '../filters/filterControls';
import { FiltersCall } from '../filters/FiltersCall';
import { FiltersController, MODE_TABS } from '../filters/FiltersController';
import { FiltersRequestMerger } from '../filters/FiltersRequestMerger';
import { QuickSeatTiles } from '../quickseat/QuickSeatTiles';
import { EntryOpener } from './EntryOpener';
import { HijackScrollContainer } from './HijackScrollContainer';
import { INTERNAL_ERRORS, PASSWORD_ERRORS, STALE_LIST_ERRORS, toastOf } from './lobbyErrors';
import { LobbyList } from './LobbyList';
import { QuickSeatHost } from './QuickSeatHost';

const { DIALOG_PASSWORD, DIALOG_LIMITS, DIALOG_CONNECTION } = PokerInteraction;
const FILTRATION = InGameSettings.LOBBY_FILTERS;
const WALLET_SETTINGS: readonly string[] = [
  ClientCurrency.SETTING_DISPLAY_MONEY_IN_WALLET,
  ClientCurrency.SETTING_DISPLAY_MONEY_ONE_WALLET,
];
/** In milliseconds. Switching between home and list doesn't repeat the same request within this time. */
const SAME_REQUEST_PAUSE = 3000;
/**
 * A landscape screen with this height is a tablet: narrow, but with room for a second line above the list.
 */
const TWO_LINES_HEIGHT = 800;
/**
 * Below this width, the tabs need their own line. Examples are small phones with tables beside the lobby, and
 * 16:10 monitors.
 */
const TWO_LINES_WIDTH = 1280;
/** From this height, there is room for higher tiles and for gaps between the parts of the home page. */
const ROOMY_HEIGHT = 1300;

/**
 * Reflect.get throws if its target isn't an object. Object() turns undefined and null into an
 * empty object, so a missing source gives undefined and filtersOf moves on to its next source.
 */
const read = (source: unknown, name: string) => Reflect.get(Object(source), name);

/**
 * Returns the settings that a tile changes. They come from the action's data, from a list's item, or from a
 * build as "key=value&key=value".
 */
const filtersOf = (data: ActionData, target: unknown) =>
  new URLSearchParams(
    read(data['data'], 'filters') ??
      read(selectorOf(target)?.selectedItem, 'filters') ??
      read(target, 'records'),
  );

/** Main lobby, with a home part and a list below it. The filters choose the entries of the list. */
export class MainLobbyScreen extends PokerMobileScreen {
  static readonly UPDATE_INTERVAL = 30_000;
  /** In milliseconds. A player who returns within this time after the last list sees that list again. */
  static readonly NO_UPDATE_ON_LOBBY_RETURN = 12_000;

  /** Time of the last list. Other screens set it to 0 when they go back, so that the list is loaded again. */
  lastTablesResponse = 0;

  private readonly _filters = new FiltersController();
  private readonly _merger = Object.assign(new FiltersRequestMerger(), { localFiltrationEnabled: true });
  private readonly _opener = new EntryOpener(this, this._owner);
  /**
   * The callback reads _network when the timer fires, so the timer can be created before start has
   * set the lobby.
   */
  private readonly _updateTimer = new UpdateTimer(MainLobbyScreen.UPDATE_INTERVAL, 0, () =>
    this._network?.sendUpdateRequests(),
  );
  /**
   * Assigned in configurate, not in the constructor. Code that can run on an unconfigured screen,
   * such as the destructor, has to check _configured first.
   */
  private _list!: LobbyList;
  private _network: LobbyNetwork | undefined;
  private _quickSeat: QuickSeatHost | undefined;
  /**
   * Always replaced by a new object, never changed in place. onLobbyInfo and showList keep the old
   * reference and compare identities, so changing a property instead would hide a reload from
   * them.
   */
  private _lastRequest = { time: 0, text: '' };
  /** Id of the request after which the screen scrolls to the list. */
  private _switchId = '';

  /**
   * The keys are node names of the server's data. The method references are not bound, so
   * eventListenerNetData calls them with this screen as "this". A node without an entry here is
   * ignored.
   */
  private readonly _responses: Partial<Record<string, (record: any) => unknown>> = {
    Error: this.onError,
    LobbyInfo: this.onLobbyInfo,
    SingleTables: this.onTables,
    TableGroups: this.onTables,
    Tournaments: this.onTables,
    Windfalls: this.onTables,
    OpenTable: answer => this._opener.onOpenTable(answer),
    TournamentPlayerRegistered: () =>
      this.confirm('registered', '{locale|STR_TLOBBY_MESSAGE_REGISTERING_SUCCESSFULLY}'),
    TournamentPlayerUnregistered: () =>
      this.confirm('unregistered', '{locale|STR_TLOBBY_MESSAGE_UNREGISTERING_SUCCESSFULLY}'),
  };

  get id(): string {
    return MobileScreens.MAIN_LOBBY;
  }

  override get fastInit(): boolean {
    return false;
  }

  override configurate(): void {
    super.configurate();
    this.applyDataRoots(this._filters);
    this._filters.attach(this, this._layout);
    this._list = new LobbyList(this);
    // Needs the list created above, because setting its mode selects the visible grid and the sort
    // order.
    this.onChangeMode();
  }

  override start(): void {
    super.start();
    const lobby = (this._network = NetworkServices.networks.lobby);
    if (!lobby) return this.initializeFailed('no lobby');
    // Comes before connect, which may request the list immediately: the merger must already hold
    // the current filters.
    this.refreshFilters();
    this.connect(lobby);
    this.listen(lobby);
    this.startDataWatcher(DataKeyLobby.PREFERRED_WALLET, RootIdentifiers.NETWORK);
    this.drawBalance();
    this._quickSeat = new QuickSeatHost(
      Interfaces.cast(this._elements.get('quickSeat'), 'IQuickSeat'),
      lobby,
      this._owner,
      error => this.onError(error),
    );
    this._quickSeat.start(this._whileStarted, this._opener);
    // Wait only for the first connection. Later, the list fills when the connection is back.
    if (lobby.inited) super.initializeComplete();
  }

  override pause(): void {
    super.pause();
    this._opener.handOver();
  }

  override resume(): void {
    super.resume();
    const lobby = this._network;
    // While a page appears, it resumes its screen several times.
    if (!lobby || this._owner.application.switching) return;
    if (!lobby.connected) this.showConnection(lobby);
    // Before the lobby is open, this isn't needed: the lobby then requests the games itself.
    if (lobby.opened) void lobby.refreshMyGames();
  }

  override stop(clean = false): void {
    this._lastRequest = { time: 0, text: '' };
    this._network?.removeQueueHandler(this);
    this._updateTimer.stop();
    this._opener.unlock();
    if (clean) {
      // Makes the next start behave like the first one: connect then clears the list and loads it
      // again, whatever its age.
      this.lastTablesResponse = 0;
      this._list.scrollToTop();
    }
    super.stop(clean);
  }

  override destructor(): void {
    if (this.destroyed) return;
    // Must precede the loop below, because stop still uses the update timer.
    if (this._configured) this.stop();
    for (const part of [this._filters, this._merger, this._updateTimer]) part.destructor();
    super.destructor();
    if (this._configured) this._list.destructor();
    this._network = this._quickSeat = undefined;
  }

  override eventWatcherData(): void {
    this.drawBalance();
  }

  /** Requests the list, unless the home part is visible. Returns true if a request was sent. */
  getTables(checkLastRequest = false): boolean {
    const request = this._merger.getRequest('server');
    // Nothing is sent while the home part is showing. The listener in followScroll calls this
    // method again when the player reaches the list.
    if (this.scroll?.state !== 'tables' || !request || !this._network) return false;
    const [time, text] = [performance.now(), JSON.stringify(request)];
    const last = this._lastRequest;
    // Requests are compared by their JSON text. If one was sent at 1000, an equal one at 3500 is
    // skipped, as 2500 is below the pause, but at 4000 it is sent. Calls without checkLastRequest
    // always pass.
    if (checkLastRequest && text === last.text && time - last.time < SAME_REQUEST_PAUSE) return false;
    this._lastRequest = { time, text };
    this._network.requestMainTablesList(request);
    return true;
  }

  getTablesWithClear(): boolean {
    this._list.clear();
    // Forget the last request, because its answer is no longer needed.
    this._lastRequest = { time: 0, text: '' };
    this._network?.requests.mainTablesListId.clean();
    // If the home part is showing, this sends nothing and the list stays in its loading state. The
    // next scroll to the list then sends the request, because the emptied _lastRequest matches no
    // request text.
    return this.getTables();
  }

  /** The lobby's answers complete the screen, not the settled stage. */
  protected override initializeComplete(): void {}

  override drawLayout(): void {
    const roomy = this.height >= ROOMY_HEIGHT;
    // For example, 1366 x 768 gives one line. 1366 x 1024 gives two because of its height, and
    // 1024 x 768 gives two because of its width.
    const twoLines = this.height >= TWO_LINES_HEIGHT || this.width < TWO_LINES_WIDTH;
    showElements(this, { twoLines, roomy });
    const tiles = this.element('quickseatList', QuickSeatTiles);
    if (tiles) tiles.roomy = roomy;
    super.drawLayout();
  }

  protected override recreateLayout(): void {
    super.recreateLayout();
    // The filters received the earlier layout in configurate, so they need the new one after each
    // rebuild.
    this._filters.setLayout(this._layout);
  }

  protected override refreshOrientationDependent(): void {
    const portrait = Resolution.isPortrait();
    for (const name of ['lobbyScrollContainer', 'jackpotBadBeat', 'quickSeat']) {
      Interfaces.cast(this._elements.get(name), 'IOrientationDependent')?.setOrientation(this._orientation);
    }
    showElements(this, { bgFiltersPortrait: portrait, sideColumn: !portrait });
    // Gives the windfall grid two cells per row in landscape and one in portrait. The list must
    // exist by now, so this method can't run before configurate.
    this._list.landscape = !portrait;
  }

  protected override createActionsDialogsMap(): DialogActionsMap {
    // The inherited entries come first, so an entry below replaces an inherited one with the same
    // key.
    return {
      ...super.createActionsDialogsMap(),
      [DIALOG_PASSWORD]: answer => this._opener.onPassword(answer),
      [DIALOG_LIMITS]: answer => this._quickSeat?.onLimits(answer),
    };
  }

  protected override eventDialogMessage(answer: DialogAction): void {
    // The name must be the whole text or be followed by a bar: "toConnection" and "toConnection|1"
    // match, "toConnections" doesn't. A missing question becomes the text "undefined" and doesn't
    // match either.
    if (/^(toErrorCrit|toConnection)(\||$)/.test(String(answer['question']))) this.goToLogin();
    super.eventDialogMessage(answer);
  }

  protected override eventListenerAction(
    type: string,
    target: unknown,
    data: ActionData | undefined,
  ): unknown {
    if (!data) return undefined;
    super.eventListenerAction(type, target, data);
    // An action may carry parameters after a bar, and only the part before the first bar selects
    // the case.
    switch (data.action.split('|')[0]) {
      case A.LOBBY_OPEN_CLANS_LIST:
        return this._owner.add(MobileScreens.CLANS_LIST);
      case A.HIDE_BALANCE:
        // The setting is stored before the balance is refreshed. If the layout has no such button,
        // false is stored.
        AppSettings.setRecord(PokerSettings.HIDE_BALANCE, !!this.element('balanceInfo', TButton)?.selected);
        return this._network?.refreshBalance();
      case A.LOBBY_REFRESH_GRID:
        return this.getTablesWithClear();
      case A.LOBBY_SORT_GRID:
        this._list.scrollToTop();
        // A sort order with fields is applied to the loaded entries, so no request is needed. The
        // server's own order can't be rebuilt locally, so then the list is loaded again.
        return this._list.sort.takeChosen() || this.getTablesWithClear();
      case A.FLTR_STATUS:
      case A.FLTR_TOURNAMENT_AND_SNG_FORMATS:
      case A.FLTR_WINDFALL_SEATS:
        return this.takeRequests();
      case A.LOBBY_SHOW_FILTERS:
        return this._owner.add(MobileScreens.FILTERS_CORE_MAIN);
      case A.LOBBY_QUICK_SEAT:
        return this._quickSeat?.onTile(data.currentTarget);
      case A.LOBBY_LIST_TAB_SELECTED:
        return this.showList(() => this.takeListTab());
      case A.LOBBY_GOTO_FILTERS:
        return this.showList(() => this.applyFilters(filtersOf(data, target)));
      case A.DLG_OPEN_JACKPOT_INFO:
        return (
          data['jackpotId'] && this._network?.requests.getBountyJackpotInformation(String(data['jackpotId']))
        );
      default:
        // Actions that have no case here are passed on to this screen's listeners.
        return this.callEvent(SimpleCall.ACTION, ActionSupport.recallAction(data, this));
    }
  }

  private get scroll(): HijackScrollContainer | undefined {
    return this.element('lobbyScrollContainer', HijackScrollContainer);
  }

  // The connection

  private connect(lobby: LobbyNetwork): void {
    lobby.addQueueHandler(this);
    // A layout without a news panel falls back to an empty object, which gives undefined, and no
    // news type is added.
    const newsType: unknown = Reflect.get(this._elements.get('newsPanel') ?? {}, 'newsType');
    if (newsType) lobby.addNewsType(String(newsType));
    if (!lobby.opened) {
      // No list is requested on this path. When the lobby's info arrives, onLobbyInfo resets the
      // timer and loads the list.
      lobby.enter();
      // When a lost connection is back, the list is loaded, too.
      if (lobby.inited && !lobby.connected) this.showConnection(lobby);
      return;
    }
    this._updateTimer.reset();
    // Zero means that no list has arrived yet, or that a clean stop or another screen asked for a
    // new one.
    if (!this.lastTablesResponse) return void this.getTablesWithClear();
    if (!ClientPermissions.checkPermission(Permissions.HIDE_LOCKED_BONUSES_BUTTON_FORCIBLY))
      lobby.requests.getBonusBadge();
    // A list that is 5 seconds old is kept, and one that is 13 seconds old is requested again.
    // That request doesn't clear the list, so the old entries stay visible until the answer
    // arrives.
    const age = performance.now() - this.lastTablesResponse;
    // If the player left before the list arrived, request it again, even if they return quickly.
    if (this._list.loading || age > MainLobbyScreen.NO_UPDATE_ON_LOBBY_RETURN) this.getTables();
  }

  private listen(lobby: LobbyNetwork): void {
    const listeners = this._whileStarted;
    listeners.on(lobby, {
      [NetworkCall.ASYNCH_DATA]: this.eventListenerNetData,
      [NetworkCall.SYNCH_DATA]: this.eventListenerNetData,
      // A clean stop also resets lastTablesResponse, so the entries of the destroyed connection
      // don't count as recent at the next start.
      [NetworkCall.DESTROYED]: () => this.stop(true),
      [NetworkCall.CONNECTION_LOST]: () => this.onConnectionLost(lobby),
      [NetworkCall.CONNECTION_ESTABLISHED]: () => this.interaction?.hideDialog(DIALOG_CONNECTION, this.id),
      // Calls the inherited method on purpose: this class overrides initializeComplete with an
      // empty one, so calling it on "this" would never complete the screen.
      [NetworkCall.OPEN]: () => super.initializeComplete(),
      [NetworkCall.INTERRUPTED]: () => this.initializeFailed('network interrupted'),
      // After a wrong password, the dialog stays open.
      [NetworkCall.REQUEST_ERROR]: (_type, _lobby, { code }: Refusal) =>
        PASSWORD_ERRORS.includes(code) || this._opener.unlock(),
      // The arrow function drops the event's arguments. Otherwise the event type, a non-empty
      // string, would arrive as checkLastRequest and the refresh could be skipped as a repetition.
      [LobbyNetworkCall.REFRESH_TABLES]: () => this.getTables(),
    });
    listeners.on(this._filters, {
      [FiltersCall.CHANGE_LOCAL]: this.onChangeLocal,
      [FiltersCall.CHANGE_SERVER]: this.onChangeServer,
      [FiltersCall.CHANGE_MODE]: this.onChangeMode,
    });
    for (const grid of this._list.grids)
      listeners.on(grid, { [SimpleCall.SELECT]: this.eventListenerSelect });
    listeners.on(AppSettings.status, { [SimpleCall.REFRESH]: this.eventListenerSettings });
    this.followScroll();
  }

  /** Lets the back gesture lead from the list to the home part first. */
  private followScroll(): void {
    const { scroll, _whileStarted: listeners } = this;
    if (!scroll) return;
    const follow = () => Resolution.back[scroll.state === 'tables' ? 'add' : 'remove'](scroll);
    // Applies the current state once, since the listener below reports only later changes. The
    // screen may start with the list already showing.
    follow();
    // Without this, the back gesture would still reach the scroll container after the screen has
    // stopped.
    listeners.add(() => Resolution.back.remove(scroll));
    listeners.on(scroll, {
      [SimpleCall.STATE]: () => {
        follow();
        // Runs for both directions, but getTables sends something only if the list is now showing.
        // The check stops quick scrolling back and forth from repeating the request.
        this.getTables(true);
      },
    });
  }

  private eventListenerNetData(type: string, lobby: LobbyNetwork, item: INode): void {
    this._responses[XPath.nodeName(item)]?.call(this, recordOf(item));
    // Synchronous data is queued, and the queue goes on only after the handler has finished. A
    // handler that throws would therefore hold up the items behind it.
    if (type === NetworkCall.SYNCH_DATA) lobby.processQueue();
  }

  private onLobbyInfo(): void {
    // An error is caught here so that eventListenerNetData can still continue the queue.
    try {
      QVLog.info('[application][lobby] EnterLobby complete', this);
      const before = this._lastRequest;
      this.refreshFilters();
      this._updateTimer.reset();
      // If a listener already reloaded the list during refreshFilters, _lastRequest is another
      // object and a second reload is left out.
      if (this._lastRequest === before) this.getTablesWithClear();
    } catch (error) {
      QVLog.error(`[application][lobby] On LobbyInfo cause error: ${String(error)}`, this);
    }
  }

  private onTables(answer: INode): void {
    const lobby = this._network!;
    const id = XPath.string(answer, '@id');
    this.lastTablesResponse = performance.now();
    // An answer with another id, such as one to a request that was replaced meanwhile, doesn't
    // touch the entries.
    if (lobby.requests.mainTablesListId.compare(id)) this._list.fill(answer, lobby.serverTime.runtimeOffset);
    if (id && id === this._switchId) {
      // Cleared first, so that later answers, such as those to periodic updates, don't pull the
      // player back to the list.
      this._switchId = '';
      const wait = Await.wait(() => this.scroll?.scrollToTables());
      // Cancels the pending scroll if the screen stops before it runs.
      this._whileStarted.add(() => wait.destructor());
    }
  }

  private onConnectionLost(lobby: LobbyNetwork): void {
    this._owner.application.animationLayer?.clear();
    this._opener.lose();
    this._quickSeat?.forgetTile();
    this._owner.setWaiting(WaitingType.WAITING_TYPE_ALL, false);
    this.showConnection(lobby);
    // The timer isn't needed without a connection. onLobbyInfo resets it when the lobby answers
    // again.
    this._updateTimer.stop();
    // If the connection is lost before the lobby has opened, the "open" event may not come, so the
    // screen is completed here.
    super.initializeComplete();
  }

  /** During a switch of screens, do nothing: the next screen will show the message. */
  private showConnection({ requiredDisconnect, restorableDisconnect }: LobbyNetwork): void {
    if (!requiredDisconnect && !this._owner.switching)
      this.interaction?.showDialog(PokerInteraction.connection(restorableDisconnect), this.id);
  }

  private onError(error: Refusal): void {
    const { code } = error;
    const { interaction } = this;
    // True only if the password was refused while its dialog is still open. The player can then
    // try again, so the opener isn't unlocked and the dialog is enabled again below.
    const retry = PASSWORD_ERRORS.includes(code) && !!interaction?.isDialogOpened(DIALOG_PASSWORD);
    this._opener[retry ? 'handOver' : 'unlock']();
    this._quickSeat?.forgetTile();
    this._owner.setWaiting(WaitingType.WAITING_TYPE_ALL, false);
    // The order below matters. A retry comes first, then an error with a message of its own, then
    // a stale list, which is reloaded without a message. Internal errors show a dialog only on a
    // demo address, and other codes show nothing.
    const toast = toastOf(error);
    if (retry) interaction?.updateDialog(DIALOG_PASSWORD, 'enabled');
    else if (toast) interaction?.showSimpleMessage(code, ...toast);
    else if (STALE_LIST_ERRORS.includes(code)) this.getTables();
    else if (INTERNAL_ERRORS.includes(code) && NetworkServices.connection.isDemoUrl) {
      interaction?.showDialog(PokerInteraction.error('toError', refusalText(error, false)));
    }
  }

  private confirm(id: string, message: string): void {
    this._opener.unlock();
    this.interaction?.showSimpleMessage(id, MessageState.SUCCESS, message, TIME_SHORT);
  }

  // The filters

  /** Reads the settings that other screens have stored. The mode may have changed, too. */
  private refreshFilters(): void {
    this._filters.refreshTree();
    // Setting the mode clears the list, so an unchanged mode must not be set again: a list that is
    // still recent would be lost.
    if (this._filters.mode !== this._list.mode) this.onChangeMode();
    this.takeRequests();
  }

  private takeRequests(): void {
    // Passes on the state of the filters but sends nothing. The server part waits in the merger
    // for getTables, while the local part takes effect at once as a test on the loaded rows.
    const { _filters: filters, _merger: merger } = this;
    merger.setRequest(FILTRATION, 'server', filters.request);
    merger.setRequest(FILTRATION, 'pseudo', filters.requestPseudo);
    merger.setRequest(FILTRATION, 'local', filters.requestLocal);
    merger.setLocalActivity(FILTRATION, filters.localFiltrationIsActive);
    // Must follow the calls above, because the row test is built from the parts they have set.
    this._list.filter(merger.getFilterFunction());
    // The chained assignment takes the value on its right, so the button gets the same flag
    // although narrowed has no getter.
    const narrowed = (this._list.narrowed = filters.anyFiltrationIsActive);
    const button = this.element('buttonFilters', TButton);
    if (button) button.selected = narrowed;
  }

  private onChangeLocal(): void {
    // The loaded rows are filtered again without a request. The old scroll position means little
    // among other rows, so the list returns to its top.
    this.takeRequests();
    this._list.scrollToTop();
  }

  private onChangeServer(): void {
    // The merger needs the new server part first, otherwise getTablesWithClear would send the
    // previous filters again.
    this.takeRequests();
    this.getTablesWithClear();
  }

  private onChangeMode(): void {
    this._list.mode = this._filters.mode;
    const [tabs, homeTabs] = this.tabBars;
    if (!tabs || !homeTabs) return;
    // The tabs above the home part's list copy the mode tabs. The items are set before the index,
    // because the index refers to them. takeListTab carries a choice in the opposite direction.
    homeTabs.dataProvider = tabs.dataProvider;
    homeTabs.selectedIndex = tabs.selectedIndex;
  }

  private get tabBars() {
    // The order of the names matters: callers take the mode tabs first and the home part's tabs
    // second.
    return [MODE_TABS, 'listTabsBar'].map(name => selectorOf(this._elements.get(name)));
  }

  /** Applies a change and scrolls to the list. If the change sent a request, waits for its answer first. */
  private showList(change: () => void): void {
    const before = this._lastRequest;
    change();
    // The id is kept only if the change replaced _lastRequest and the lobby has a current list id.
    // onTables then scrolls when the answer with this id arrives. In the other cases the id is
    // empty and the screen scrolls immediately.
    this._switchId =
      this._lastRequest === before ? '' : String(this._network?.requests.mainTablesListId ?? '');
    if (!this._switchId) this.scroll?.scrollToTables();
  }

  private takeListTab(): void {
    const [tabs, homeTabs] = this.tabBars;
    // Tapping the tab that is already selected changes nothing, so showList just scrolls to the
    // list.
    if (!tabs || !homeTabs || tabs.selectedIndex === homeTabs.selectedIndex) return;
    tabs.selectedIndex = homeTabs.selectedIndex;
    // Raised explicitly so that the listeners of the mode tabs treat the copied index like a
    // choice made there.
    tabs.callEvent(SimpleCall.SELECT);
  }

  private applyFilters(filters: URLSearchParams): void {
    // Keeps only real changes. If "a=1&b=2" arrives and a is already stored as "1", only b is
    // written. If nothing is left, the filters aren't refreshed and the current list stays.
    const changes = [...filters].filter(([key, value]) => AppSettings.string(key) !== value);
    QVLog.info(`FastGameList ${JSON.stringify(changes)}`, this);
    // All values are stored before refreshFilters runs, so the filters never read a half-applied
    // set.
    for (const [key, value] of changes) AppSettings.setRecord(key, value);
    if (changes.length) this.refreshFilters();
  }

  // The player

  private eventListenerSelect(_type: string, { selectedItem: entry }: List): void {
    // An entry without an id is logged by its groupId.
    QVLog.info(`MainGrid ${entry?.type} ${entry?.id ?? entry?.groupId}`, this);
    this._quickSeat?.forgetTile();
    this._opener.processDefaultAction(entry, UiReferrer.TABLES_LIST);
  }

  private eventListenerSettings(_type: string, _settings: unknown, keys: readonly string[]): void {
    // The wallet settings affect data that the entries are sorted by, so it is updated in the
    // loaded entries without a new request.
    if (keys.some(key => WALLET_SETTINGS.includes(key)))
      NetworkDataParser.validateWalletSortData(this._list.entries);
    if (keys.includes(PokerSettings.HIDE_BALANCE)) this.drawBalance();
  }

  private drawBalance(): void {
    const button = this.element('balanceInfo', ToggleInfoButton);
    if (!button) return;
    // The state is read from the setting each time, not toggled, so start, a data change and a
    // settings change can all call this in any order.
    button.selected = AppSettings.boolean(PokerSettings.HIDE_BALANCE);
    button.prefWallet = this.getServiceData(DataKeyLobby.PREFERRED_WALLET);
  }
}
