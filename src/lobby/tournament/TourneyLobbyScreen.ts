/*
 * Runs the page of one tournament on its own connection, from opening it to leaving the page.
 * `start` attaches the listeners and enters the connection, and the screen is completed when that
 * opens, closes or reports a loss. Answers from the server reach the handlers through the table of
 * the base class, and most of them end in a refresh of the bar, the tabs and the highlighted
 * tables. Actions of the player become requests, guarded by two locks: one for orders, one for
 * opening tables. Registration and opening a table therefore take the lock first and send
 * afterwards.
 */
import { TButton } from '../../controls/buttons/TButton';
import { TextInput } from '../../controls/inputs/TextInput';
import { UrlNavigator } from '../../core/addresses/UrlNavigator';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Interfaces } from '../../core/events/Interfaces';
import type { INode } from '../../core/xml/INode';
import { Screening } from '../../core/xml/Screening';
import { XPath } from '../../core/xml/XPath';
import type { ActionData } from '../../display/objects/ActionSupport';
import { Resolution } from '../../display/stage/Resolution';
import { showElements } from '../../framework/components/showElements';
import { NetworkCall, TournamentNetworkCall } from '../../net/connection/NetworkCall';
import { request } from '../../net/connection/request';
import { PokerInteraction as Ui } from '../../net/dialogs/PokerInteraction';
import type { ErrorRecord } from '../../net/parsers/ErrorDataParser';
import { NetworkDataParser } from '../../net/parsers/records/NetworkDataParser';
import type { TournamentRow } from '../../net/parsers/records/NetworkDataParser.tournaments';
import { DataKeyTournament } from '../../net/vocabulary/keys/DataKeyTournament';
import { TargetBalanceType } from '../../net/vocabulary/players/TargetBalanceType';
import { TableTypes } from '../../net/vocabulary/tables/TableTypes';
import { TournamentRegistrationTypes } from '../../net/vocabulary/tournaments/TournamentRegistrationTypes';
import { MessageState } from '../../net/vocabulary/views/MessageState';
import { TIME_MAJOR, TIME_SHORT } from '../../net/vocabulary/views/toastTimes';
import { UiReferrer } from '../../net/vocabulary/views/UiReferrer';
import { NetworkServices } from '../../services/NetworkServices';
import { baseId, withEntry } from '../../sessions/games/tableIds';
import type { Answers } from '../../sessions/lobby/Lobby';
import { entryAt } from '../../sessions/tournament/playerEntries';
import type { OpenedTable } from '../../sessions/tournament/TournamentDataParser';
import type { TableItem, TournamentNetwork } from '../../sessions/tournament/TournamentNetwork';
import { MobileScreens } from '../../shell/pages/MobileScreens';
import type { DialogActionsMap } from '../../shell/pages/ShellView';
import type { ViewParams } from '../../shell/pages/SwitchRequest';
import { hasEntryLeft, inRegistration } from './barButtons';
import { noWayToPay, RegistrationScreen, type RegistrationAction } from './RegistrationScreen';

/**
 * The order must match the panels of the switcher, because `leaveHiddenTab` finds a tab's button
 * by the selected index. The names also form the ids of buttons and icons.
 */
const TABS = ['Description', 'Info', 'Levels', 'Players', 'Tables', 'Satellites'];
const TYPING_MS = 500;

/**
 * Lobby of one tournament, with its details, levels, players, tables and satellites. The player can register
 * and unregister here.
 */
export class TourneyLobbyScreen extends RegistrationScreen<TournamentNetwork> {
  /** Set by the caller that opens the screen. */
  tournamentId = '';

  /**
   * Set when the server confirms a registration or its end, and cleared at each start.
   * `backParams` reads it when the player leaves.
   */
  private _registrationChanged = false;

  get id(): string {
    return MobileScreens.TOURNEY_LOBBY;
  }

  protected get gameId(): string {
    return this.tournamentId;
  }

  /** Reload the list below after a registration or its end. */
  override get backParams(): ViewParams | undefined {
    return this._registrationChanged ? { lastTablesResponse: 0 } : undefined;
  }

  override start(): void {
    super.start();
    this._registrationChanged = false;
    this.interaction?.hideMessages();
    const { networks } = NetworkServices;
    const network = networks.openTournament(this.tournamentId);
    // Without a connection nothing is attached, so the other methods have to cope with an
    // undefined `_network`.
    if (!network) return;
    network.addQueueHandler(this);
    this.connect(network, 0);
    // Set the data root now. If the connection fails before it opens, the screen shows the data that has
    // arrived.
    this.setDataRoot(network.dataRoot);
    // The bar may still have buttons for the previous tournament.
    this.bar.updateTournament(network);
    const listen = this._whileStarted;
    listen.add(() => network.removeQueueHandler(this));
    listen.on(network, {
      [NetworkCall.SYNCH_DATA]: () => network.processQueue(),
      [TournamentNetworkCall.RESTORABLE_SHUTDOWN]: () => this.showConnection(true),
      [NetworkCall.OPEN]: this.eventListenerOpen,
      // An interruption closes the page only if there is nothing to show. Otherwise the data that
      // has arrived stays visible.
      [NetworkCall.INTERRUPTED]: () => this.isEmpty && this.leaveEmpty('network interrupted'),
    });
    // New rows of tables are not highlighted yet.
    listen.on(network.tables, {
      [SimpleCall.COMPLETE]: () => (this.refreshTablesHighlights(), this.leaveHiddenTab()),
    });
    const tables = this.grid('gridTables');
    listen.on(tables, {
      [SimpleCall.SELECT]: () => this.openTable(tables?.selectedItem as TableItem | null),
    });
    const search = this.element('inputSearch', TextInput);
    // Clear the field before listening to it, so that the text of an earlier visit can't start a
    // search.
    if (search) search.text = '';
    listen.on(search, { [SimpleCall.CHANGE]: () => this.searchPlayers(search!.text) });
    // An open connection won't raise its open event for this screen, so do that work now and don't
    // enter again.
    if (network.opened) return this.eventListenerOpen();
    network.enter();
    // Until its own connection has opened once, only the lobby's connection reports a loss.
    const { lobby } = networks;
    // Does nothing once the screen is created, because from then on the tournament's connection
    // reports its own losses.
    const tellLost = () => this._created || this.showConnection(!!lobby?.restorableDisconnect);
    listen.on(lobby, { [NetworkCall.CONNECTION_LOST]: tellLost });
    // The lobby may have lost its connection before the listener was attached, and that event
    // would not come again.
    if (lobby?.inited && !lobby.connected) tellLost();
  }

  override stop(clean = false): void {
    const network = this._network;
    // Stop the tournament first. Otherwise the removal of the queue handler would process all answers that
    // arrived during a pause.
    if (network) NetworkServices.networks.stopTournament(network.tournamentId);
    super.stop(clean);
  }

  override pause(): void {
    super.pause();
    this._network?.pause();
  }

  override resume(): void {
    super.resume();
    this._network?.resume();
  }

  protected override eventListenerOrientation(): void {
    super.eventListenerOrientation();
    // The number of visible rows has changed.
    this.refreshRows(this.grid('gridPlayers')?.parent?.visible ? 'gridPlayers' : 'gridTables');
  }

  protected override refreshOrientationDependent(): void {
    const upright = Resolution.isPortrait();
    if (upright) this.switcher.refresh();
    showElements(this, {
      'tablesSeparator|portraitTablesSelectorBg': upright,
      landscapeRegistrationInfoSeparator: !upright,
    });
    for (const tab of TABS) {
      const button = this.element(`btn${tab}`, TButton);
      // For the tab "Info", this gives "iconTLobbyInfoPortrait" in portrait and "iconTLobbyInfo"
      // in landscape.
      if (button) button.icon = `iconTLobby${tab}${upright ? 'Portrait' : ''}`;
    }
    for (const name of ['mainInfo', 'tourneyInfo'])
      Interfaces.cast(this._elements.get(name), 'IEventCaller')?.callEvent(SimpleCall.ENABLER);
  }

  protected override eventListenerAction(type: string, target: unknown, data: ActionData): void {
    super.eventListenerAction(type, target, data);
    // An action may carry a target after a bar, so "redirect|page" gives the action "redirect" and
    // the link "page". Without that part, the address comes from `data.url`.
    const [action, link] = data.action.split('|');
    const network = this._network;
    // Going back must work without a connection too, so handle it before the check.
    if (action === 'back') return this.goBack();
    if (!network) return;
    switch (action) {
      case 'redirect':
        return void UrlNavigator.open(link ?? String(data['url']));
      case 'refreshGrid':
        return network.updateInfo();
      case 'register':
        return this.register(network);
      case 'unregister':
        return this.unregister(network);
      case 'openMyTables':
        return this.openMyTables(network);
      case 'openSatellite':
        return this.openSatellite(
          network,
          Interfaces.cast(target, 'IDataGrid')?.selectedItem as TournamentRow | null,
        );
      case 'Players':
      case 'Tables':
        // The action of the tab's button is also the ending of its grid's name, so "Players"
        // refreshes "gridPlayers". Rows are requested only for the visible range, so a newly
        // opened tab has to ask for its own.
        return this.refreshRows(`grid${action}`);
      case 'openJackpotInfo':
        // The dialog opens later, when the answer `BountyJackpotInformation` arrives.
        if (network.details.bountyJpId)
          network.send(request('GetBountyJackpotInformation', { id: network.details.bountyJpId }));
    }
  }

  protected goBack(afterError = false): void {
    // After an error, the list below is reloaded even if no registration has changed.
    this._owner.back(afterError ? { lastTablesResponse: 0 } : undefined);
  }

  protected override createActionsDialogsMap(): DialogActionsMap {
    return {
      ...super.createActionsDialogsMap(),
      [Ui.DIALOG_JACKPOT_INFO]: ({ action }) =>
        action === 'back' && this.interaction?.hideDialog(Ui.DIALOG_JACKPOT_INFO),
    };
  }

  // ---------------------------------------------------------------- answers of the server

  /** False until a new connection has loaded the current state. */
  protected override get ready(): boolean {
    return super.ready && !!this._network?.opened;
  }

  protected override getHashResponseObject(): Answers {
    const refresh = () => {
      // Answers that arrive while the connection is loading are not shown one by one.
      // `eventListenerOpen` refreshes everything once.
      if (!this._network?.opened) return;
      this.refreshActivePanel();
      this.refreshTablesHighlights();
    };
    return {
      ...super.getHashResponseObject(),
      TournamentDetails: this.onTournamentDetails,
      Schedule: refresh,
      PlayerInfo: refresh,
      OpenTable: this.onOpenTable,
      OpenTournamentTable: this.onOpenTable,
      ConnectionReplaced: this.onConnectionReplaced,
      BountyJackpot: (element: INode) => {
        const data = NetworkDataParser.parseJackpot(element);
        // If the layout has no indicator, the values go to a temporary object and are dropped.
        Object.assign(this._elements.get('indicator') ?? {}, { data, value: data.amount });
      },
      BountyJackpotInformation: (element: INode) => {
        const information = NetworkDataParser.parseBountyJackpotInformation(element, 'BountyJackpot');
        this.interaction?.showDialog(Ui.jackpotInfo('{locale|STR_JACKPOT_INFORMATION}', information));
      },
    };
  }

  protected override onTournamentPlayerRegistered(): void {
    this._registrationChanged = true;
    super.onTournamentPlayerRegistered();
  }

  protected override onTournamentPlayerUnRegistered(): void {
    this._registrationChanged = true;
    super.onTournamentPlayerUnRegistered();
  }

  protected override eventListenerClose(): void {
    // Update the bar first, because the base class ends by completing the screen, which should
    // then appear with the right buttons.
    this.refreshActivePanel();
    super.eventListenerClose();
  }

  /** A replaced connection is closed for good, so open a new one. */
  protected override enterAgain(): void {
    if (this._network?.closed) this.switchToTLobby(this.tournamentId);
    else super.enterAgain();
  }

  protected takeError({ code, adminMessage }: ErrorRecord, message: string): boolean {
    // Returning true from `takeError` ends the handling in `onError`, while false leaves the code
    // to the general lists of the base class. Without a time, `toast` uses its short default. A
    // time of 0 is different: that toast stays until the player closes it.
    const tell = (text: string, time?: number) => this.toast(code, MessageState.ERROR, text, time);
    switch (code) {
      case '023':
        this.interaction?.updateDialog(Ui.DIALOG_REGISTRATION, Ui.DIALOG_UPDATE_ENABLED);
        break;
      case '029':
        this.bar.visible = false;
        // Close the dialog even if an order is pending, because the server refuses it.
        this.interaction?.hideDialog(Ui.DIALOG_REGISTRATION);
        // The connection returned only to report this error, and will not return again.
        this.hideConnection();
        tell(message, 0);
        if (!this.isEmpty) break;
        // This screen is not visible yet, so show the message on the page.
        this._owner.interaction?.showSimpleMessage(code, MessageState.WARNING, message, TIME_SHORT);
        this.leaveEmpty('gone');
        break;
      case '053':
        tell(`${message}\n{locale|STR_TLOBBY_EXCHANGE_LIMIT|${this._network?.details.cpExchangeLimit ?? 0}}`);
        // The exchange limit in the message comes from the details loaded so far, so request them
        // again for the next attempt.
        this._network?.updateInfo();
        break;
      case '054':
        tell(Screening.convertRawString(adminMessage, true) || '{locale|STR_BAN_MESSAGE_TOURNAMENT}');
        break;
      case '039':
        this.interaction?.hideDialog(Ui.DIALOG_REGISTRATION);
        tell(message);
        break;
      case '004':
        tell(message);
        break;
      default:
        return false;
    }
    return true;
  }

  /**
   * True if there is nothing to show, for example because the connection was lost before the data arrived.
   */
  private get isEmpty(): boolean {
    // A screen that isn't created yet counts as empty even if details have arrived, because the
    // player can't see it.
    return !this._created || !this.getServiceData(`${DataKeyTournament.DETAILS}.exists`);
  }

  private leaveEmpty(reason: string): void {
    // A created screen can go back like any other. One that is still opening has to report a
    // failed start instead.
    if (this._created) this.goBack();
    else this.initializeFailed(reason);
  }

  private eventListenerOpen(): void {
    if (!this._network) return;
    // A new connection doesn't load the rows itself.
    this.hideConnection();
    // This also runs after a reconnection. Complete the screen last, when rows, highlights and bar
    // show the current state.
    this.refreshRows('gridTables');
    this.refreshTablesHighlights();
    this.refreshActivePanel();
    this.completeCreation();
  }

  private onTournamentDetails(element: INode): void {
    const network = this._network!;
    const { tournamentType, bountyJpId } = network.details;
    if (!XPath.exists(element, '*/RegistrationTypes/RegistrationType')) {
      // Only sit-and-go tournaments get their own text here. Any other type passes an empty
      // string, for which `noWayToPay` returns the general text for tournaments.
      const kind = tournamentType === TableTypes.SITANDGO_TOURNAMENT ? tournamentType : '';
      this.toast(Ui.MESSAGE_ANY, MessageState.ERROR, noWayToPay(kind), TIME_MAJOR);
    }
    // When the status arrives and registration is over, an order no longer has to hold the screen.
    // This stands before the check for `opened`, so it also works while a connection is still
    // loading.
    if (XPath.exists(element, '*/Schedule/@status') && !inRegistration(network) && this._created)
      this._ordering.unlock();
    if (!network.opened) return;
    if (bountyJpId) network.send(request('GetBountyJackpot', { id: bountyJpId }));
    // Refresh before unlocking, so that the player can't press a button that belongs to the
    // previous state.
    this.refreshActivePanel();
    this._ordering.unlock();
  }

  private onConnectionReplaced(): void {
    const text =
      '{locale|STR_NETWORK_CONNECTION_REPLACED|{locale|STR_NETWORK_CONNECTION_REPLACED_TOURNAMENT}}';
    // The answers go to `eventDialogMessage` in the base class. The first button leads to
    // `enterAgain`, the other one to the login.
    const buttons = [
      { labelFormat: '{locale|STR_REENTER}', action: Ui.ACTION_OK, positive: true },
      { labelFormat: '{locale|STR_CLOSE}', action: Ui.ACTION_CLOSE },
    ];
    this.interaction?.showDialog(Ui.error('toConnection', text, '', buttons), 'toConnection');
  }

  // ---------------------------------------------------------------- registration

  protected refreshActivePanel(): void {
    const network = this._network;
    if (!network) return;
    this.bar.updateTournament(network);
    this.leaveHiddenTab();
    if (!inRegistration(network)) this.interaction?.hideDialog(Ui.DIALOG_REGISTRATION);
    // While the page slides, `mayOffer` is false and `_offered` stays unset, so a later refresh
    // can still open the dialog. The same holds until the player's info has arrived.
    if (!network.playerInfo || !this.mayOffer) return;
    // Counts as offered even if the conditions below fail. The dialog then won't open by itself
    // later in this visit, for example after the player unregisters.
    this._offered = true;
    if (network.details.registrationActive && hasEntryLeft(network) && network.registrationList.length)
      this.offerRegistration(network);
  }

  /** The tabs for tables and satellites are hidden if there are none. Then selects the first tab. */
  private leaveHiddenTab(): void {
    // The index selects the name, so index 4 checks "btnTables". A layout without that button
    // leaves the selection alone.
    const tab = this.element(`btn${TABS[this.switcher.selectedIndex]}`, TButton);
    if (tab && !tab.visible) this.switcher.selectedIndex = 0;
  }

  protected showRegistration({ registrationList, details, balance, playerInfo }: TournamentNetwork): void {
    const [paying, entries] = [balance.getTargetBalance(), playerInfo?.entry?.length];
    const { TICKET } = TournamentRegistrationTypes;
    this.interaction?.showDialog(
      Ui.registration(registrationList, details, paying, entries, TICKET, details.passwordProtected),
    );
  }

  protected eventListenerRegistration(answer: RegistrationAction): void {
    const { action, tournamentId, regType, password, entries, mode } = answer;
    const network = this._network;
    if (action === 'errorRegisterTypes') this.toast(action, MessageState.ERROR, noWayToPay());
    else if (action === 'refreshBalance')
      network?.balance.requestTargetBalance(TargetBalanceType.TOURNAMENT, tournamentId, mode, true);
    else if (action === Ui.ACTION_OK && network && this.placeOrder()) {
      if (!network.details.isMultiEntry) this.refreshActivePanel();
      network.registerTournamentPlayer(
        tournamentId,
        regType,
        network.details.tournamentType,
        password,
        entries,
      );
    }
  }

  private register(network: TournamentNetwork): void {
    // The checks run from the connection to the tournament to the payment methods, and the first
    // failure tells the player why. A full tournament is refused here only while `inRegistration`
    // holds.
    if (!this.canAsk()) return;
    if (network.details.participants?.isFull && inRegistration(network))
      return this.toast('errorLimitTables', MessageState.WARNING, '{locale|STR_DLG_MESSAGEBOX_ERROR_006}');
    if (!network.registrationList.length)
      return this.toast('errorRegisterTypes', MessageState.ERROR, noWayToPay());
    // Ask for the balance before the dialog opens, because `showRegistration` passes the target
    // balance to it.
    network.balance.update();
    this.offerRegistration(network);
  }

  private unregister(network: TournamentNetwork): void {
    const { denyUnregistration, isMultiEntry, tournamentType = '' } = network.details;
    // Refuse here without placing an order, so that no lock or pending order remains.
    if (denyUnregistration)
      return this.toast('038', MessageState.ERROR, '{locale|STR_DLG_MESSAGEBOX_ERROR_038}');
    if (!this.placeOrder()) return;
    if (!isMultiEntry) this.refreshActivePanel();
    network.unRegisterTournamentPlayer(this.tournamentId, tournamentType);
  }

  // ---------------------------------------------------------------- tables and satellites

  private searchPlayers(name: string): void {
    const players = this.grid('gridPlayers');
    if (!this._network || !players) return;
    // Set the filter before requesting rows. The list then starts at the top, because the old
    // position may lie beyond the end of a shorter result.
    this._network.participantsFilter = name.trim();
    if (players.scroller) players.scroller.vPosition = 0;
    this.refreshRows('gridPlayers', TYPING_MS);
  }

  /** Requests the visible rows. With a delay, waits until the player stops typing. */
  private refreshRows(name: string, delay = 0): void {
    const grid = this.grid(name);
    if (!grid || !this._network?.opened) return;
    grid.redraw();
    // Converts cells to rows by dividing by `rowsNum`. With a start cell of 40, a size of 48 and a
    // `rowsNum` of 4, it requests from 10 to 22.
    const first = Math.floor(grid.startCell / grid.rowsNum);
    Interfaces.cast(grid.dataProvider, 'ILoadingList')?.requestUpdate(
      first,
      first + Math.floor(grid.size / grid.rowsNum),
      delay,
    );
  }

  /** Highlights the player's own tables, whose rows have `userData`. */
  private refreshTablesHighlights(): void {
    if (!this._network) return;
    const { tables, playerTables } = this._network;
    const mine = new Set(playerTables.map(baseId));
    tables.toArray().forEach((row, index) => {
      // Replaces only rows whose highlight is wrong, so a repeated call changes nothing. A copy is
      // stored instead of changing the row in place. A table that the player has left gets
      // `userData` false again.
      if (mine.has(row.id) !== !!row.userData) tables.setItemAt({ ...row, userData: !row.userData }, index);
    });
  }

  /** Tables stay open when the tournament's lobby has closed. */
  private openMyTables({ playerTables, closed }: TournamentNetwork): void {
    const [first] = playerTables;
    if (!first) return;
    // A single table is requested from the server, which needs a working connection. Several
    // tables, or those of a closed tournament, are opened directly by their keys.
    if (playerTables.length === 1 && !closed) return this.openTable({ id: first });
    this.awaitTable('Open my tables');
    this.showTables(playerTables, this.uiReferrer);
  }

  private openTable(item: Partial<TableItem> | null | undefined): void {
    const network = this._network;
    if (!item?.id || !network || !this.canAsk()) return;
    const [id, entryId] = entryAt(item.id, network.playerTables);
    // Lock before sending, because `onOpenTable` accepts the answer only while this lock is held.
    this.awaitTable('Open table');
    network.requests.openTable(id, this.uiReferrer, item.tableType || TableTypes.TOURNAMENT_TABLE, entryId);
  }

  /** The hub handles moves to another table, so ignore them here. */
  private onOpenTable({ id, prevId, entryId, uiReferrer }: OpenedTable): void {
    if (id && !prevId && this._opening.held)
      this.showTables([withEntry(id, entryId)], uiReferrer || this.uiReferrer);
  }

  private showTables(keys: readonly string[], uiReferrer: string | undefined): void {
    const { networks } = NetworkServices;
    // Open all tables before selecting the first one. The keys must not be empty, which both
    // callers ensure.
    for (const key of keys) networks.openTable(key, uiReferrer || UiReferrer.UNKNOWN, this.tournamentId);
    networks.selectTableById(keys[0]!, this.tournamentId);
    this.goToTables();
  }

  private openSatellite(network: TournamentNetwork, row: TournamentRow | null | undefined): void {
    // Keep only the tournament's id. The rest of the connection's id is the session's id, which must stay
    // secret.
    const referrer = `${UiReferrer.TLOBBY_SATELLITE}:${network.id.split('|', 1)[0]}`;
    const result = NetworkServices.networks.processDefaultActionMobile(row, referrer);
    // If the default action neither leads to the tables nor reports that it did not work, the
    // player stays here. If it did not work, the satellite's own lobby replaces this one.
    if (result?.switchToTables) this.goToTables();
    else if (result?.defaultActionNotWorked && row) this.switchToTLobby(row.id, row.windfallId);
  }
}
