import { QVTextEditor } from '../../controls/inputs/QVTextEditor';
import { ListSwitcher } from '../../controls/selectors/ListSwitcher';
import type { IPagedView } from '../../controls/selectors/pagedViews';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import { AppSettings } from '../../core/settings/AppSettings';
import { InGameSettings } from '../../core/settings/InGameSettings';
import { PokerSettings } from '../../core/settings/PokerSettings';
import { Delay } from '../../core/time/Delay';
import { Timer } from '../../core/time/Timer';
import { toJson } from '../../core/utils/toJson';
import { Hotkeys, type HotkeyData } from '../../display/input/Hotkeys';
import { KeyboardCall } from '../../display/input/KeyboardCall';
import type { ActionData } from '../../display/objects/ActionSupport';
import { Resolution } from '../../display/stage/Resolution';
import { Content } from '../../framework/components/Content';
import { NetworkCall, PokerNetworkCall } from '../../net/connection/NetworkCall';
import { NotificationPriority } from '../../net/connection/NotificationPriority';
import { PokerInteraction } from '../../net/dialogs/PokerInteraction';
import { ExternalProtocol } from '../../net/vocabulary/protocol/ExternalProtocol';
import { InteractionIds } from '../../net/vocabulary/views/InteractionIds';
import { NotificationState } from '../../net/vocabulary/views/NotificationState';
import { NotificationType } from '../../net/vocabulary/views/NotificationType';
import { PokerActions } from '../../net/vocabulary/views/PokerActions';
import { SystemSubScreens } from '../../net/vocabulary/views/SystemSubScreens';
import { NetworkServices } from '../../services/NetworkServices';
import type { HubTable } from '../../sessions/hub/connections';
import { LobbyNetworkCall } from '../../sessions/lobby/LobbyNetworkCall';
import { isOver } from '../../sessions/table/isOver';
import { isPlaying } from '../../sessions/table/isPlaying';
import { isMyTurn } from '../../sessions/table/questions';
import { required } from '../../sessions/table/state/records';
import { MobileActions } from '../../shell/pages/MobileActions';
import { MobilePages } from '../../shell/pages/MobilePages';
import { PokerMobilePage } from '../../shell/pages/PokerMobilePage';
import type { DialogActionsMap } from '../../shell/pages/ShellView';
import type { PageRequest, TourneyParams } from '../../shell/pages/SwitchRequest';
import { WaitingType } from '../../shell/pages/WaitingType';
import { awaitTable } from './awaitTable';
import { BoostBuyIn, type BuyChipsResult } from './BoostBuyIn';
import { BridgeHandlers } from './BridgeHandlers';
import { createController } from './controllers';
import { ExternalMobile } from './ExternalMobile';
import { HandReplay } from './HandReplay';
import { PageLocks } from './PageLocks';
import { reportTableCount } from './reportTableCount';
import type { PageTable } from './TableController';
import { TableDeck } from './TableDeck';

const REPORT_DELAY = 300_000;
const BUILD_INTERVAL = 500;
const TABLE_KEYS = /^(client|game)/;
const { TABLE_AUTO_SWITCH_TABLES, TABLE_SKIN_PREFIX, TABLE_SKIN_IS_CURRENCY } = PokerSettings;

/**
 * Requests to a server. They work even if the page is locked: a player who leaves from a replay has just locked it.
 */
const REQUESTS: readonly string[] = [PokerActions.MB_LEAVE_TABLE, PokerActions.FIND_TOURNAMENT_FOR_REMATCH];

/**
 * Page on which the player plays. It has one controller for each open table, and shows one of them. Always find a
 * table by its connection, not by its index: the hub also lists tables that are still opening.
 */
export class TablesPage extends PokerMobilePage implements IPagedView {
  private readonly _locks = new PageLocks(() => this.updateTablesSelectable());
  private readonly _handlers = new BridgeHandlers();
  private _content!: Content;
  private _deck!: TableDeck;
  private _buyIn!: BoostBuyIn;
  /** These two exist from the creation of the controllers until `close`. */
  private _switcher: ListSwitcher | undefined;
  private _replay: HandReplay | undefined;

  get id(): string {
    return MobilePages.TABLES;
  }

  override get fastInit(): boolean {
    return false;
  }

  get dispatcher(): this {
    return this;
  }

  get selectedIndex(): number {
    return this._deck.selectedIndex;
  }

  set selectedIndex(value: number) {
    this._deck.show(value);
    // The player may have been typing at the previous table.
    QVTextEditor.leaveHidden();
  }

  get positions(): number {
    return this._deck.positions;
  }

  set positions(value: number) {
    if (value === this._deck.positions) return;
    this._deck.positions = value;
    this._deck.drawPositions();
  }

  private get strip() {
    return this.application.tablesSelector;
  }

  // ---------------------------------------------------------------- life

  protected override configurateComponents(): void {
    this._content = required(this.element('gameContent', Content), 'content for the tables');
    this._deck = new TableDeck(this._content, table => this.buildTable(table));
    this._buyIn = new BoostBuyIn(this._deck.tables, required(this.interaction, 'layer of dialogs'));
  }

  override create(): void {
    super.create();
    const { networks } = NetworkServices;
    this._locks.reset();
    this.updateTableSkins();
    networks.clearWaitForSwap();
    this._buyIn.cancel();
    this._whileCreated.on(AppSettings.status, { [SimpleCall.REFRESH]: this.eventSettingChanged });
    this._whileCreated.on(this._content, { [SimpleCall.RESIZE]: () => this._deck.drawSizes() });
    this._whileCreated.add(
      awaitTable(
        networks,
        () => this.configurateTables(),
        message => this.initializeFailed(message),
      ),
    );
  }

  override start(): void {
    super.start();
    const listen = this._whileStarted;
    const { actionTimerService, networks } = NetworkServices;
    this._locks.set('Closing', false, 'page started');
    // The player may still be tapping in the lobby.
    this._deck.ignoreTouches();
    this._deck.show(this._deck.selectedIndex);
    this.setStarted(true);
    listen.on(actionTimerService, { [SimpleCall.SWITCH]: this.switchToTurn });
    listen.on(AppSettings.status, { [SimpleCall.REFRESH]: this.eventListenerTurn });
    listen.on(Hotkeys.status, { [KeyboardCall.HOTKEY]: keepFromBrowser });
    listen.on(this.strip, {
      [SimpleCall.ACTION]: this.eventListenerAction,
      [SimpleCall.CHANGE]: () => this._replay?.backToGame(),
    });
    listen.on(networks, {
      [PokerNetworkCall.OPEN_TOURNAMENT_LOBBY]: (_type, _hub, target: TourneyParams) =>
        target.withTable || this.goToTournament(target),
    });
    const builder = new Timer(BUILD_INTERVAL);
    builder.addEvent(SimpleCall.TIMER, () => this._locks.any || this._deck.buildNext());
    builder.start();
    listen.add(() => builder.destructor());
    this.follow();
    this.switchToTurn();
  }

  override stop(): void {
    if (this._stopped) return;
    super.stop();
    this._locks.set('Closing', true, 'page stopped');
    this.setStarted(false);
  }

  override close(clearState = false): void {
    this._switcher?.destructor();
    this._deck.clear();
    this._replay?.destructor();
    this._switcher = this._replay = undefined;
    super.close(clearState);
  }

  override pause(): void {
    super.pause();
    for (const table of NetworkServices.networks.tables) table.pause();
  }

  override resume(): void {
    super.resume();
    for (const table of NetworkServices.networks.tables.slice()) table.resume();
  }

  override update({ page }: PageRequest): void {
    if (page === MobilePages.TABLES) this.follow();
  }

  override invalidateComplexLabel(): void {
    super.invalidateComplexLabel();
    for (const { game } of this._deck.tables) game.invalidateComplexLabel();
  }

  override drawLayout(): void {
    super.drawLayout();
    this._deck.drawSizes();
  }

  /** Does nothing. The page is complete when the table in front is drawn: see `checkLoaded`. */
  protected override initializeComplete(): void {}

  protected override initializeFailed(message?: string): void {
    super.initializeFailed(message);
    // If there are tables, they are still opening, and the server is too slow.
    if (!NetworkServices.networks.tables.length) return;
    const { ERROR } = NotificationState;
    const text = '{locale|STR_LOBBY_NO_ANSWER}';
    this.application.notification.showNotification(
      NotificationType.ANY,
      ERROR,
      NotificationPriority.MEDIUM,
      text,
    );
  }

  protected override getPageInfo(): string {
    const { tables, selectedTable } = NetworkServices.networks;
    const lines = tables.map(
      table => `\n> ${String(table)}${table === selectedTable ? ' (-SELECTED-)' : ''}`,
    );
    return `Tables: ${lines.join('') || 'empty'}`;
  }

  private setStarted(started: boolean): void {
    this.strip.tableMode = this._deck.touchable = started;
    this._deck.drawPositions();
  }

  // ---------------------------------------------------------------- opening

  private configurateTables(): void {
    const { networks } = NetworkServices;
    const listen = this._whileCreated;
    this._locks.set('Opening', true, 'configurate tables');
    this.logTable(`Configurate tables [${networks.tables.length}]`);
    this._elements.get('connectingInfo')?.removeFromParent();
    Interfaces.cast(this._elements.get('connectingInfo'), 'IDestructor')?.destructor();
    this._elements.delete('connectingInfo');
    this._replay = new HandReplay(this._locks, () => this.switchToTurn());
    for (const network of networks.tables) if (network.opened) this.addTable(network);
    this._switcher = new ListSwitcher(this, this.strip, true);
    listen.on(this._switcher, {
      // The hub already knows which table was picked in the strip, but not where a swipe has ended.
      [SimpleCall.SELECT]: () => this._deck.shown && networks.selectTable(this._deck.shown.network),
      [SimpleCall.LOCK]: () => this._locks.set('Switching', true, 'switcher lock'),
      [SimpleCall.UNLOCK]: () => this._locks.set('Switching', false, 'switcher unlock'),
    });
    this.follow();
    listen.on(networks, {
      [SimpleCall.SELECT]: this.eventListenerSelect,
      [SimpleCall.ADDED]: (_type, _hub, network: HubTable) => {
        if (this._deck.indexOf(network) < 0) this.addTable(network);
        this.follow();
      },
      [SimpleCall.REMOVED]: this.follow,
      // `leaveLast` closes the last table, and must not run again for that.
      [NetworkCall.CLOSE]: () => this._deck.tables.length > 1 && this.removeClosed(),
    });
    listen.on(networks.lobby, {
      [NetworkCall.REQUEST_ERROR]: (_type, _lobby, error) => this._buyIn.showRequestError(error),
      [NetworkCall.CONNECTION_LOST]: () => this._buyIn.offerJoinAgain(),
      [NetworkCall.CONNECTION_ESTABLISHED]: this.follow,
      [NetworkCall.DIALOG_DATA]: this.eventListenerDialogData,
      [LobbyNetworkCall.SELECT_WINDFALL]: (_type, _lobby, { id, uiReferrer }) =>
        this.goToTLobby(undefined, id, uiReferrer),
    });
    const report = Delay.wait(REPORT_DELAY, () => reportTableCount(this._deck.tables.length));
    listen.add(() => report.destructor());
  }

  /** Adds a table without building it. Until it is built, its session continues without a view. */
  private addTable(network: HubTable): void {
    const game = createController(network.details.gameType);
    const table = { network, game };
    game.external = new ExternalMobile(this._handlers, (name, data) => this.mainCall(name, data, table));
    this._content.addChild(game);
    game.addEvent(SimpleCall.ACTION, (_type, _game, data) => this.parseTableAction(table, data));
    game.net = network;
    game.active = game.visible = game.clickable = false;
    this._deck.add(table, NetworkServices.networks.tables);
    this._deck.drawSizes();
  }

  private buildTable({ network, game }: PageTable): void {
    const loaded = () => {
      game.removeEvent(SimpleCall.COMPLETE, loaded);
      if (this._created && !this._paused) network.resume();
      this.checkLoaded();
    };
    network.pause();
    game.addEvent(SimpleCall.COMPLETE, loaded);
    game.updateTheme();
    game.initialize();
  }

  /** Completes the page as soon as the table in front is drawn. */
  private checkLoaded(): void {
    if (!this._locks.has('Opening') || !this._deck.shown?.game.stateIsLoaded) return;
    this.completeCreation();
    this._locks.set('Opening', false, 'table opened');
  }

  // ---------------------------------------------------------------- selecting

  private eventListenerSelect(): void {
    const { selectedTable } = NetworkServices.networks;
    if (selectedTable !== this._buyIn.owner?.network) this._buyIn.cancel();
    if (selectedTable !== this._replay?.table?.network) this._replay?.backToGame(true);
    // If the player picked the table in the strip, it slides in. Then don't jump to it.
    if (this.strip.selectable || this._locks.any) this.follow();
  }

  /** Shows the table that the hub has in front, and removes closed ones. It runs again at the end of each removal. */
  private follow(): void {
    if (this._deck.removing) return;
    const { selectedTable } = NetworkServices.networks;
    const index = this._deck.indexOf(selectedTable);
    if (index >= 0) {
      if (index !== this._deck.selectedIndex) this._deck.ignoreTouches();
      this.jumpTo(index);
      const { tournamentId } = selectedTable!;
      if (tournamentId)
        this.application.notification.hideNotification(NotificationType.TOURNAMENT + tournamentId);
    }
    this.removeClosed();
  }

  private jumpTo(index: number): void {
    if (!this._switcher) return;
    this._switcher.selectedIndex = index;
    this.updateTablesSelectable();
  }

  private updateTablesSelectable(): void {
    this.strip.selectable = !this._locks.any;
    if (this._switcher) this._switcher.locked = this._locks.any;
  }

  private eventListenerTurn(_type: string, _settings: unknown, keys: readonly string[] | null): void {
    const { selectedTable } = NetworkServices.networks;
    if (keys?.includes(InGameSettings.ACTION_TIMER + selectedTable?.tableId)) this.switchToTurn();
  }

  /**
   * Switches to the table with the most urgent turn, but never away from a turn. The service reports that table only
   * once. So the page checks again after it was busy, or when the turn in front has ended.
   */
  private switchToTurn(): void {
    const { shown, tables, removing, selectedIndex } = this._deck;
    const { actionTimerService, networks } = NetworkServices;
    const { selectedTable } = networks;
    const isBusy = this._stopped || removing || this._locks.has('Closing') || shown === this._replay?.table;
    if (isBusy || !selectedTable || !AppSettings.boolean(TABLE_AUTO_SWITCH_TABLES)) return;
    const target = tables.find(({ network }) => network.tableId === actionTimerService.activeId)?.network;
    if (!target?.actionTimer.running || target === selectedTable || isMyTurn(selectedTable)) return;
    this.logTable(`Auto switch to table - ${String(target)} ${target.actionTimer.currentTime}`);
    Resolution.back.closeTemporary();
    // This ends a slide that may still be running.
    this.jumpTo(selectedIndex);
    this._deck.ignoreTouches();
    this.strip.select(target);
  }

  // ---------------------------------------------------------------- removing

  private removeTableWithVerify(table: PageTable): void {
    // Closed tables are removed when the lobby is shown.
    if (this._stopped) table.network.close();
    // This table is removed later: at the end of the other removal, or when the page starts.
    if (this._deck.removing || this._stopped || !this._deck.tables.includes(table)) return;
    if (this._deck.tables.length > 1) this.removeTable(table);
    else this.leaveLast(table);
  }

  /**
   * Leaves the page with its last table. Without a connection, the lobby can't be shown, so the page stays until the
   * connection is back.
   */
  private leaveLast({ network, game }: PageTable): void {
    const { networks } = NetworkServices;
    const { tournamentId, windfallId, uiReferrer, clanId } = network;
    network.close();
    // The player must be able to tap the dialog about the lost connection.
    this.unlock('last table left');
    if (networks.connectionRecoveryState) {
      // If only the lobby's connection is lost, the table hasn't shown this dialog. It is the only way out.
      const restorable = !!networks.lobby?.restorableDisconnect;
      game.interaction?.showDialog(PokerInteraction.connection(restorable));
      return;
    }
    this._replay?.drop();
    if (tournamentId) this.goToTLobby(tournamentId, windfallId || undefined, uiReferrer);
    else this.goToLobby(clanId);
    // Do this last: while the page is started, it would remove the table a second time.
    networks.stopClosedTables();
    // This table was ordered while the page was open to show it. So it must open the page again.
    const opening = networks.tables.find(({ interrupted }) => !interrupted);
    if (opening) networks.callEvent(LobbyNetworkCall.OPEN_TABLE, opening);
  }

  /** Removes a table. If it is hidden, the table in front doesn't move. */
  private removeTable(table: PageTable): void {
    const { tables, shown, selectedIndex } = this._deck;
    const { networks } = NetworkServices;
    const { selectedTable } = networks;
    // This ends a slide that may still be running.
    this.jumpTo(selectedIndex);
    if (table === this._replay?.table) this._replay.drop();
    if (table === this._buyIn.owner) this._buyIn.cancel();
    this._locks.set('Switching', true, 'remove table');
    this.logTable(`Remove for Table '${table.network.tableId}'`);
    const index = tables.indexOf(table);
    const neighbour = tables[index + 1] ?? tables[index - 1];
    const next = tables.find(other => other !== table && other.network === selectedTable) ?? neighbour;
    const side = tables[index + 1] ? 1 : -1;
    this._deck.remove(table, next, table === shown ? side : 0, () => {
      this._locks.set('Switching', false, 'table removed');
      if (!this._stopped) this.unlock('table removed');
      this.follow();
      this.switchToTurn();
    });
    // Do this last. It ends the turn at this table, and the next turn must not switch tables during the removal.
    networks.stopTable(table.network);
  }

  /** Releases the locks that a table has set before it closes. */
  private unlock(reason: string): void {
    this.application.setWaiting(WaitingType.WAITING_TYPE_PAGE_SWITCHING, false, false, reason);
    this._locks.set('Closing', false, reason);
  }

  private removeClosed(): void {
    const { tables, shown } = this._deck;
    const { length: open } = NetworkServices.networks.tables;
    const closed = tables.find(
      table => table.game.closed || (table === shown ? table.network.destroyed && !open : isDone(table)),
    );
    if (closed) this.removeTableWithVerify(closed);
  }

  // ---------------------------------------------------------------- actions and calls

  /** The clan of the table in front. The player returns to its page. */
  get clanId(): string | undefined {
    return NetworkServices.networks.selectedTable?.clanId || undefined;
  }

  override goToLobby(clanId?: string): void {
    const clan = this.clanId ?? clanId;
    const table = this._deck.shown?.network;
    if (clan) this.requestSwitch({ page: MobilePages.LOBBY, clan });
    else if (table?.tournamentId && AppSettings.boolean(PokerSettings.TABLE_OPEN_TLOBBY))
      this.goToTournament(table);
    else super.goToLobby();
  }

  private goToTournament({ tournamentId, windfallId, uiReferrer }: TourneyParams): void {
    this.goToTLobby(tournamentId, windfallId || undefined, uiReferrer);
  }

  /** Handles actions of the strip, the side menu and the page's own elements. */
  protected override eventListenerAction(type: string, target: unknown, data: ActionData): void {
    super.eventListenerAction(type, target, data);
    const { action } = data;
    const [name, subScreen] = action.split('|');
    const { shown } = this._deck;
    const leaves = action === PokerActions.MB_LEAVE_TABLE;
    if (name === PokerActions.CLIENT_MENU) this.application.system.show(subScreen);
    else if (action === PokerActions.AB_OPEN_BONUSES) this.application.system.show(SystemSubScreens.BONUSES);
    else if (action === PokerActions.NETWORK_LOGOUT) this.goToLogin();
    else if (action === PokerActions.MB_LOBBY) this.goToLobby();
    else if (shown) {
      shown.game.externalAction(
        action,
        leaves && shown === this._replay?.table && shown.network.status.mySeat >= 0,
      );
    } else if (leaves) this.goToBack();
  }

  private parseTableAction(table: PageTable, data: ActionData): void {
    const locked = this._locks.any;
    QVLog.info(`[application][table][action] Table page '${data.action}'${locked ? ' [locked]' : ''}`, this);
    const [name = '', subScreen] = data.action.split('|');
    if (locked && !REQUESTS.includes(name)) return;
    switch (name) {
      case PokerActions.CLIENT_MENU:
        return this.application.system.show(subScreen);
      case PokerActions.MB_LOBBY:
        return this.goToLobby();
      case PokerActions.NETWORK_LOGOUT:
        return this.requestSwitch(MobileActions.GIVE_UP);
      case PokerActions.FIND_TOURNAMENT_FOR_REMATCH:
        return void NetworkServices.networks.lobby?.getSameTournamentsBySettings(
          String(data['tournamentSettingsId']),
          !!data['isSameWindfall'],
        );
      case PokerActions.MB_TO_TLOBBY:
        return this.goToTournament(table.network);
      case PokerActions.MB_LEAVE_TABLE:
        return void table.network.requests.actionLeaveTable();
      case PokerActions.HA_SHOW_LAST_HAND:
        return this._replay?.show(table);
      case PokerActions.HA_BACK_TO_GAME:
        return this._replay?.backToGame();
    }
  }

  /** Handles the calls of a controller's bridge. Calls that arrange windows have no effect here. */
  private mainCall(name: string, data: unknown, table: PageTable): void {
    const { application } = this;
    const { networks } = NetworkServices;
    this.logTable(`External call: « ${name} »${data === undefined ? '' : `\n${toJson(data)}`}`);
    switch (name) {
      case ExternalProtocol.LEAVE_TABLE_GROUP_WAITING_LIST:
        for (const { details, status } of networks.tables)
          if (details.groupId === data) status.hasLeftWaitingList = true;
        return networks.lobby?.requests.leaveTableGroupWaitingList(data as string | undefined);
      case ExternalProtocol.BOOST_BUYCHIPS:
        return void this._buyIn.open(table);
      case ExternalProtocol.CLOSE_WINDOW:
        // A player who leaves one table without a connection can continue at the others.
        return networks.connectionRecoveryState && !isPlaying()
          ? this.goToLogin()
          : this.removeTableWithVerify(table);
      case ExternalProtocol.BROADCAST:
        return this._handlers.broadcast(String(data), table.game.external);
      case ExternalProtocol.OPEN_TOURNAMENT_LOBBY:
        return this.goToTournament(data as TourneyParams);
      case ExternalProtocol.CLOSE_PREPARE:
        if (this._deck.tables.length === 1 && !this._stopped)
          application.setWaiting(
            WaitingType.WAITING_TYPE_PAGE_SWITCHING,
            true,
            false,
            'Prepare for close table',
          );
        return this._locks.set('Closing', true, 'close prepare');
      case ExternalProtocol.CLOSE_BONUSES_ANIMATION:
        return application.animationLayer?.clear();
    }
  }

  protected override createActionsDialogsMap(): DialogActionsMap {
    const { DIALOG_BUY_CHIPS, DIALOG_JACKPOT_INFO } = InteractionIds;
    return {
      ...super.createActionsDialogsMap(),
      [DIALOG_BUY_CHIPS]: result =>
        this._buyIn.takeResult(result as Partial<BuyChipsResult> as BuyChipsResult),
      [DIALOG_JACKPOT_INFO]: ({ action }) =>
        action === PokerActions.BACK && this.interaction?.hideDialog(DIALOG_JACKPOT_INFO),
    };
  }

  /** Does nothing: each table shows the state of its own connection. */
  protected override eventDialogConnection(): void {}

  override showConnectionRestoring(): void {
    if (this._deck.shown?.network.connected) super.showConnectionRestoring();
  }

  private eventListenerDialogData(_type: string, _lobby: unknown, data: Record<string, unknown>): void {
    if (data['id'] !== InteractionIds.DIALOG_JACKPOT_INFO) return;
    const title = '{locale|STR_JACKPOT_INFORMATION}';
    this.interaction?.showDialog(PokerInteraction.jackpotInfo(title, data['bountyJackpotInformation']));
  }

  // ---------------------------------------------------------------- skins

  protected override eventListenerOrientation(): void {
    super.eventListenerOrientation();
    this.updateTableSkins();
  }

  private eventSettingChanged(_type: string, _settings: unknown, keys: readonly string[] | null): void {
    if (keys?.some(key => key.startsWith(TABLE_SKIN_PREFIX) || key === TABLE_SKIN_IS_CURRENCY))
      this.updateTableSkins();
  }

  private updateTableSkins(): void {
    for (const [key, skin] of Object.entries(AppSettings.getRecords(TABLE_SKIN_PREFIX))) {
      const element = Interfaces.cast(this._elements.get(key.slice(TABLE_SKIN_PREFIX.length)), 'ISkinned');
      if (element) element.skin = skin;
    }
  }

  private logTable(text: string): void {
    QVLog.info(`[application][table] ${text}`, this);
  }
}

/**
 * Stops the browser from handling table keys, for instance as a change of its tab. While the player types, letters go
 * to the text, except with Alt.
 */
function keepFromBrowser(_type: string, _registry: unknown, hotkey: HotkeyData): void {
  const isTyped = Resolution.stage.focus && !hotkey.key?.altKey;
  if (TABLE_KEYS.test(hotkey.action) && !isTyped) hotkey.preventDefault?.();
}

const tellsResult = ({ game }: PageTable) =>
  game.initialized && !!game.interaction?.isDialogOpened(InteractionIds.DIALOG_TOURNAMENT_RESULT);

/** True if nothing is left to see at a table that isn't in front. */
const isDone = (table: PageTable) => {
  const { network } = table;
  return network.destroyed || (network.leaving && network.closed) || (isOver(network) && !tellsResult(table));
};
