import { QVTextEditor } from '../../controls/inputs/QVTextEditor';
import { ListSwitcher } from '../../controls/selectors/ListSwitcher';
import type { IPagedView } from '../../controls/selectors/pagedViews';
import { AppInfo } from '../../core/environment/AppInfo';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import { AppSettings } from '../../core/settings/AppSettings';
import { PokerSettings } from '../../core/settings/PokerSettings';
import { Delay } from '../../core/time/Delay';
import { toJson } from '../../core/utils/toJson';
import { Hotkeys, type HotkeyData } from '../../display/input/Hotkeys';
import { KeyboardCall } from '../../display/input/KeyboardCall';
import { letTapPass } from '../../display/input/letTapPass';
import type { ActionData } from '../../display/objects/ActionSupport';
import { Resolution } from '../../display/stage/Resolution';
import { Content } from '../../framework/components/Content';
import { NetworkCall, PokerNetworkCall } from '../../net/connection/NetworkCall';
import { PokerInteraction } from '../../net/dialogs/PokerInteraction';
import { ExternalProtocol } from '../../net/vocabulary/protocol/ExternalProtocol';
import { InteractionIds } from '../../net/vocabulary/views/InteractionIds';
import { PokerActions } from '../../net/vocabulary/views/PokerActions';
import { SystemSubScreens } from '../../net/vocabulary/views/SystemSubScreens';
import { NetworkServices } from '../../services/NetworkServices';
import type { HubTable } from '../../sessions/hub/connections';
import { LobbyNetworkCall } from '../../sessions/lobby/LobbyNetworkCall';
import { ActionTimer } from '../../sessions/table/ActionTimer';
import { isOver } from '../../sessions/table/isOver';
import { isPlaying } from '../../sessions/table/isPlaying';
import { isMyTurn } from '../../sessions/table/questions';
import { required } from '../../sessions/table/state/records';
import type { WaitingTable } from '../../sessions/table/WaitingTables';
import { MobileActions } from '../../shell/pages/MobileActions';
import { MobilePages } from '../../shell/pages/MobilePages';
import { PokerMobilePage } from '../../shell/pages/PokerMobilePage';
import type { DialogActionsMap } from '../../shell/pages/ShellView';
import type { PageRequest, TourneyParams } from '../../shell/pages/SwitchRequest';
import { WaitingType } from '../../shell/pages/WaitingType';
import { closeTelling, makeWayForTurn } from '../../table/game/subjects/messages';
import { awaitTables, dropFailed } from './awaitTables';
import { BoostBuyIn, type BuyChipsResult } from './BoostBuyIn';
import { BridgeHandlers } from './BridgeHandlers';
import { createController } from './controllers';
import { ExternalMobile } from './ExternalMobile';
import { HandReplay } from './HandReplay';
import { PageLocks } from './PageLocks';
import { reportTableCount } from './reportTableCount';
import type { PageTable, TableController } from './TableController';
import { TableDeck } from './TableDeck';

const REPORT_DELAY = 300_000;
/** Where a phone's keyboard goes by itself, the next letter would press what lies under it. In seconds. */
const LETTER_TIME = 1;
const TABLE_KEYS = /^(client|game)/;
const { TABLE_SKIN_PREFIX, TABLE_SKIN_IS_CURRENCY } = PokerSettings;

const DECISIONS = [
  InteractionIds.DIALOG_LEAVE_TABLE,
  InteractionIds.DIALOG_BUY_CHIPS,
  InteractionIds.DIALOG_REBUY,
  InteractionIds.DIALOG_REGISTRATION,
];
/** They go to a server, so no lock of the page stops them. A table left from its replay has just set one itself. */
const REQUESTS: readonly string[] = [PokerActions.MB_LEAVE_TABLE, PokerActions.FIND_TOURNAMENT_FOR_REMATCH];

/**
 * The page on which the player plays: one controller for each open table, one of them shown. Tables are always found by
 * their connection, since the hub also lists those that are still opening.
 */
export class TablesPage extends PokerMobilePage implements IPagedView {
  private readonly _locks = new PageLocks(() => this.updateTablesSelectable());
  private readonly _handlers = new BridgeHandlers();
  private _content!: Content;
  private _deck!: TableDeck;
  private _buyIn!: BoostBuyIn;
  /** These two exist from the making of the controllers until `close`. */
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
    // The player may be called away in the middle of a note. On a computer `attend` waits until he has noticed.
    if (AppInfo.handheld && QVTextEditor.leaveHidden()) this.letLetterPass(this._deck.shown?.game);
  }

  get positions(): number {
    return this._deck.positions;
  }

  set positions(value: number) {
    if (value === this._deck.positions) return;
    this._deck.positions = value;
    this._deck.drawPositions();
  }

  /** While a hand is replayed, nothing at the shown table tells of a turn. */
  get replay(): HandReplay | undefined {
    return this._replay?.table && this._replay;
  }

  get shown(): HubTable | undefined {
    return this._deck.shown?.network;
  }

  /** What lies in front has just come, or was covered until now: a touch or a way back was meant for what went. */
  get letsPass(): boolean {
    const game = this._deck.shown?.game;
    const controls = Interfaces.cast(game?.elements.get('controlsArea'), 'IClickable');
    return game?.takesTouch === false || controls?.takesTouch === false;
  }

  /** The tables at which the player pays or answers something. */
  get deciding(): readonly HubTable[] {
    const isOpen = ({ game }: PageTable) =>
      game.initialized && DECISIONS.some(id => game.interaction?.isDialogOpened(id));
    const tables = this._deck.tables.filter(table => table === this._buyIn.owner || isOpen(table));
    return tables.map(({ network }) => network);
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
      awaitTables(
        networks,
        () => this.configurateTables(),
        message => this.initializeFailed(message),
      ),
    );
  }

  override start(): void {
    super.start();
    const listen = this._whileStarted;
    this._locks.set('Closing', false, 'page started');
    this.setStarted(true);
    const { waitingTables, actionTimerService } = NetworkServices;
    waitingTables.leftAt = undefined;
    listen.on(actionTimerService, { [SimpleCall.SWITCH]: () => waitingTables.tell() });
    listen.on(Hotkeys.status, { [KeyboardCall.HOTKEY]: keepFromBrowser });
    listen.on(this.strip, {
      [SimpleCall.ACTION]: this.eventListenerAction,
      [SimpleCall.CHANGE]: () => this._replay?.backToGame(),
    });
    listen.on(NetworkServices.networks, {
      [PokerNetworkCall.OPEN_TOURNAMENT_LOBBY]: (_type, _hub, target: TourneyParams) =>
        target.withTable || this.goToTournament(target),
    });
    // It may have come by itself: what the player taps in the first moment was meant for the page before, where other buttons lay.
    if (waitingTables.look().some(({ table }) => table === NetworkServices.networks.selectedTable)) {
      this._deck.call();
      this._deck.show(this._deck.selectedIndex);
      // A phone's keyboard has lain over it until now.
      letTapPass(this.strip);
    }
    // A table that closed while the page was on its way in.
    this.removeClosed();
  }

  override stop(): void {
    if (this._stopped) return;
    super.stop();
    const { waitingTables } = NetworkServices;
    waitingTables.left.clear();
    waitingTables.leftAt ??= performance.now();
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

  /** The page is created when its tables have been shown. */
  protected override initializeComplete(): void {}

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
    this._replay = new HandReplay(this._locks, () => {
      // The table's own turn may have ended the replay.
      if (networks.selectedTable === this._deck.shown?.network) this._deck.show(this._deck.selectedIndex);
    });
    for (const network of networks.tables) if (network.opened) this.addTable(network);
    this._switcher = new ListSwitcher(this, this.strip, true);
    listen.on(this._switcher, {
      [SimpleCall.SELECT]: () => {
        const { shown } = this;
        // A swipe: what is picked in the strip has been chosen by now.
        if (shown && shown !== networks.selectedTable) networks.chooseTable(shown);
      },
      [SimpleCall.LOCK]: () => this._locks.set('Switching', true, 'switcher lock'),
      [SimpleCall.UNLOCK]: () => this._locks.set('Switching', false, 'switcher unlock'),
    });
    this.follow();
    listen.on(networks, {
      [SimpleCall.SELECT]: this.eventListenerSelect,
      [SimpleCall.ADDED]: this.eventListenerTableAdded,
    });
    listen.on(networks.lobby, {
      [NetworkCall.REQUEST_ERROR]: (_type, _lobby, error) => this._buyIn.showRequestError(error),
      [NetworkCall.CONNECTION_LOST]: () => this._buyIn.loseLine(),
      [NetworkCall.DIALOG_DATA]: this.eventListenerDialogData,
      [LobbyNetworkCall.SELECT_WINDFALL]: (_type, _lobby, { id, uiReferrer }) =>
        this.goToTLobby(undefined, id, uiReferrer),
    });
    const report = Delay.wait(REPORT_DELAY, () => reportTableCount(this._deck.tables.length));
    listen.add(() => report.destructor());
  }

  /** Until the table is built, its session goes on by itself. */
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

  private eventListenerTableAdded(_type: string, _hub: unknown, network: HubTable): void {
    if (this._deck.indexOf(network) >= 0) return;
    this.addTable(network);
    this.jumpTo(this._deck.selectedIndex);
    if (network === NetworkServices.networks.wantedTable) this._deck.build(network);
    this.checkLoaded();
  }

  /** The page is there as soon as the table in front is. */
  private checkLoaded(): void {
    if (!this._locks.has('Switching')) this.follow();
    if (!this._locks.has('Opening') || !this._deck.shown?.game.stateIsLoaded) return;
    this.completeCreation();
    this._locks.set('Opening', false, 'table opened');
  }

  // ---------------------------------------------------------------- selecting

  private eventListenerSelect(): void {
    const table = this._deck.tables[this._deck.indexOf(NetworkServices.networks.selectedTable)];
    if (!table) return;
    this.leaveBuyIn(table);
    // Its sounds are heard while it is still sliding in: a call for the player may have brought it.
    table.game.active = true;
    if (table !== this._replay?.table) this._replay?.backToGame(true);
    // What is picked in the strip slides in.
    if (this.strip.selectable || this._locks.any) this.follow();
  }

  /** Shows the table that the hub has in front. One that has yet to be built comes at the next look. */
  private follow(): void {
    const { selectedTable } = NetworkServices.networks;
    const { removing, selectedIndex, tables } = this._deck;
    const index = this._deck.indexOf(selectedTable);
    if (index < 0 || removing) return;
    if (index !== selectedIndex && !this._stopped) {
      if (!tables[index]!.game.initialized) return this._deck.build(selectedTable);
      this._deck.call();
    }
    this.jumpTo(index);
  }

  private jumpTo(index: number): void {
    if (!this._switcher || this._deck.removing) return;
    this._switcher.selectedIndex = index;
    this.updateTablesSelectable();
  }

  private updateTablesSelectable(): void {
    this.strip.selectable = !this._locks.any;
    if (this._switcher) this._switcher.locked = this._locks.any;
  }

  /** It stays open at the table that the player is called away from. */
  private leaveBuyIn(next: PageTable | undefined): void {
    const { owner } = this._buyIn;
    const { left } = NetworkServices.waitingTables;
    if (!owner || (owner !== next && !left.has(owner.network))) this._buyIn.cancel();
  }

  /** Does what waits until the page and the player's finger are at rest. Says whether another table may come now. */
  attend(waiting: readonly WaitingTable[]): boolean {
    if (this._stopped) return false;
    const { shown, removing } = this._deck;
    const { covered, inMenu } = this.application;
    // Behind the menu it calls like any other.
    if (shown) shown.game.active = !covered;
    const { networks, waitingTables } = NetworkServices;
    if (waitingTables.isBusy() || removing || this._locks.has('Switching')) return false;
    // A turn that would be lost waits for no finger. All else does.
    const rests = performance.now() >= waitingTables.busyUntil;
    if (rests) {
      const written = this._deck.tableOf(Resolution.stage.focus);
      if (written && written !== shown && !this.letsPass) QVTextEditor.leaveHidden();
      dropFailed(networks);
      networks.front.look();
      if (this.shown !== networks.selectedTable) this.follow();
      if (!this._locks.any) this._deck.buildNext(waiting);
    }
    const wait = waiting.find(({ table }) => table === shown?.network);
    if (shown && wait && !wait.isLeft && (!covered || inMenu)) this.makeWayForTurn(shown, wait.marks);
    if (!rests) return true;
    if (this.removeClosed()) return false;
    const over = this._deck.tables.find(table => table !== shown && isDone(table));
    if (!over || this.replay) return true;
    this.removeTable(over);
    return false;
  }

  /** Brings the table forward that waits for the player, as soon as it is built. */
  bring({ table: target, marks }: WaitingTable): void {
    const { shown, tables } = this._deck;
    const { covered, system } = this.application;
    const game = tables[this._deck.indexOf(target)]?.game;
    if (!game?.stateIsLoaded) return this._deck.build(target);
    // Who opens the menu again wants it.
    if (covered) marks.add('uncovered');
    system.hide(true);
    this.logTable(`Auto switch to table - ${String(target)} ${target.actionTimer.currentTime}`);
    const { focus } = Resolution.stage;
    Resolution.back.closeTemporary();
    if (focus instanceof QVTextEditor) {
      const written = this._deck.tableOf(focus);
      if (AppInfo.handheld) this.letLetterPass(game);
      // The next letters are still meant for it.
      else if (written && written.network !== target) focus.focus();
    }
    if (game.interaction) closeTelling(game.interaction);
    this._deck.call(target === shown?.network);
    // Only the menu lay over it.
    if (target === shown?.network && !this.replay) this._deck.show(this._deck.selectedIndex);
    else this.strip.select(target, 'comes');
  }

  /** In its last seconds, the time bank's too, a turn's buttons are free. What the player opens after that, he wants. */
  private makeWayForTurn(table: PageTable, marks: WaitingTable['marks']): void {
    const timeLeft = table.network.actionTimer.stopTime - performance.now();
    if (!isMyTurn(table.network) || timeLeft > ActionTimer.TIME_LARGE || marks.has('freed')) return;
    marks.add('freed');
    const { inMenu, system } = this.application;
    const buys = table === this._buyIn.owner;
    if (buys) this._buyIn.cancel();
    if (this.interaction?.hideDialogs() || buys || inMenu) {
      system.hide(true);
      this._deck.call(true);
      this._deck.show(this._deck.selectedIndex);
    }
    if (makeWayForTurn(table.game, true)) this.letLetterPass(table.game);
  }

  /** Below the keys of a phone's keyboard that has gone by itself lie the strip and the buttons and wheel of a turn. */
  private letLetterPass(game: TableController | undefined): void {
    letTapPass(this.strip, LETTER_TIME);
    game?.actionsManager?.letTapPass('controlsArea', LETTER_TIME);
  }

  // ---------------------------------------------------------------- removing

  private removeTableWithVerify(table: PageTable): void {
    // The lobby, to which the page makes way, clears what is closed.
    if (this._stopped) table.network.close();
    // The next look comes back for this one.
    if (this._deck.removing || this._stopped || !this._deck.tables.includes(table)) return;
    if (this._deck.tables.length > 1) this.removeTable(table);
    else this.leaveLast(table);
  }

  /** There is nothing left to see. Without a line there is no lobby, either: then the next look comes back for it. */
  private leaveLast({ network }: PageTable): void {
    const { networks } = NetworkServices;
    const { tournamentId, windfallId, uiReferrer, clanId } = network;
    network.close();
    // Until then the box about the line has to take touches.
    if (this._locks.has('Closing'))
      this.application.setWaiting(WaitingType.WAITING_TYPE_PAGE_SWITCHING, false, false, 'last table left');
    this._locks.set('Closing', false, 'last table left');
    if (networks.connectionRecoveryState) return;
    this._replay?.drop();
    networks.stopClosedTables();
    if (tournamentId) this.goToTLobby(tournamentId, windfallId || undefined, uiReferrer);
    else this.goToLobby(clanId);
    // One that is still opening was ordered while this page was there to show it: now it has to bring the page back.
    const opening = networks.tables.find(({ interrupted }) => !interrupted);
    if (opening) networks.callEvent(LobbyNetworkCall.OPEN_TABLE, opening);
  }

  /** A table that is not shown goes without disturbing the one that is. */
  private removeTable(table: PageTable): void {
    const { tables, shown } = this._deck;
    const { networks } = NetworkServices;
    // Another table may have opened since this one was the last.
    this.application.setWaiting(WaitingType.WAITING_TYPE_PAGE_SWITCHING, false, false, 'remove table');
    this.jumpTo(this._deck.selectedIndex);
    if (table === this._replay?.table) this._replay.drop();
    this._locks.set('Switching', true, 'remove table');
    this.logTable(`Remove for Table '${table.network.tableId}'`);
    networks.stopTable(table.network);
    const next = tables[this._deck.indexOf(networks.selectedTable)] ?? tables.find(other => other !== table);
    this._deck.remove(table, next, table === shown ? this.strip.selectDiv : 0, () => {
      this.jumpTo(this._deck.selectedIndex);
      this._locks.set('Switching', false, 'table removed');
      if (!this._stopped) this._locks.set('Closing', false, 'table removed');
      this.checkLoaded();
      this.removeClosed();
    });
    if (table === this._buyIn.owner) this._buyIn.cancel();
  }

  /** Says whether one is on its way out. */
  private removeClosed(): boolean {
    const { tables } = NetworkServices.networks;
    const closed = this._deck.tables.find(
      ({ game, network }) => game.closed || (network.destroyed && !tables.length),
    );
    if (closed) this.removeTableWithVerify(closed);
    return !!closed;
  }

  // ---------------------------------------------------------------- actions and calls

  /** The way from a clan's table leads back to the clan. */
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

  private goToTournament({ tournamentId, windfallId, uiReferrer, openRegister }: TourneyParams): void {
    this.goToTLobby(tournamentId, windfallId || undefined, uiReferrer, openRegister);
  }

  /** From the strip, the side menu and the page's own elements. */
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

  /** What a controller asks through its bridge. Calls that arrange windows mean nothing on one screen. */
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
        // Who leaves one table without a line goes on playing at the others.
        return networks.connectionRecoveryState && !isPlaying()
          ? this.goToLogin()
          : this.removeTableWithVerify(table);
      case ExternalProtocol.BROADCAST:
        return this._handlers.broadcast(String(data), table.game.external);
      case ExternalProtocol.OPEN_TOURNAMENT_LOBBY:
        // He enters again.
        return this.goToTournament({ ...(data as TourneyParams), openRegister: true });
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

  /** Each table speaks for its own connection. */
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

/** It would change its tab, also while no table takes a key. Who writes has the letters, which are none with Alt. */
function keepFromBrowser(_type: string, _registry: unknown, hotkey: HotkeyData): void {
  const isTyped = Resolution.stage.focus && !hotkey.key?.altKey;
  if (TABLE_KEYS.test(hotkey.action) && !isTyped) hotkey.preventDefault?.();
}

const tellsResult = ({ game }: PageTable) =>
  game.initialized && !!game.interaction?.isDialogOpened(InteractionIds.DIALOG_TOURNAMENT_RESULT);

/** One that the player has left may have closed before it was built. */
const isDone = (table: PageTable) => {
  const { network } = table;
  return network.destroyed || (network.leaving && network.closed) || (isOver(network) && !tellsResult(table));
};
