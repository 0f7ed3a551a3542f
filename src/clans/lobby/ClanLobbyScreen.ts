/*
 * Shows one clan's lobby and keeps its tables up to date. `ClanTables` holds the rows, filters and
 * sort order, while this screen decides when to request tables, passes the answers on and opens
 * the chosen table. `connect` compares the current filters with the last request to choose between
 * new rows, a quiet refresh and no request. Every request restarts the timer, and a lost
 * connection or a stop halts it. What a manager and a member see is set apart in `drawClan`.
 */
import { TButton } from '../../controls/buttons/TButton';
import { TextInput } from '../../controls/inputs/TextInput';
import { List } from '../../controls/lists/List';
import { SimpleCall } from '../../core/events/SimpleCall';
import { InGameSettings } from '../../core/settings/InGameSettings';
import { UpdateTimer } from '../../core/time/UpdateTimer';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import type { ActionData } from '../../display/objects/ActionSupport';
import { showElements } from '../../framework/components/showElements';
import { FiltersCall } from '../../lobby/filters/FiltersCall';
import { Network } from '../../net/connection/Network';
import { PokerInteraction } from '../../net/dialogs/PokerInteraction';
import { PokerActions } from '../../net/vocabulary/views/PokerActions';
import { UiReferrer } from '../../net/vocabulary/views/UiReferrer';
import { NetworkServices } from '../../services/NetworkServices';
import { ClanNetwork } from '../../sessions/clan/ClanNetwork';
import type { TableOrder } from '../../sessions/clan/ClanTableTemplate';
import { MobileScreens } from '../../shell/pages/MobileScreens';
import type { DialogAction, DialogActionsMap } from '../../shell/pages/ShellView';
import { WaitingType } from '../../shell/pages/WaitingType';
import type { Handlers } from '../ClansAreaScreen';
import { ClanScreen } from '../ClanScreen';
import { fillLabels, setTemplate } from '../parts';
import { ClanTables } from './ClanTables';

const { DIALOG_CREATE_TABLE } = PokerInteraction;
/** In milliseconds. A screen that opens again within this time doesn't request the tables that it has. */
const TABLES_PAUSE = 17_000;

/** Lobby of one clan, with its tables and with links to its members, its chips and its details. */
export class ClanLobbyScreen extends ClanScreen {
  static readonly UPDATE_INTERVAL = 30_000;

  private readonly _tables = new ClanTables(this);
  /**
   * The next tick is counted from the latest request, since `getTables` resets the timer. A
   * request after a filter change therefore delays the periodic one.
   */
  private readonly _timer = new UpdateTimer(ClanLobbyScreen.UPDATE_INTERVAL, 0, () => this.getTables());
  /** Filters of the shown tables. */
  private _asked = '';

  protected override readonly _answers: Handlers<INode> = {
    Error: item => this.responseError(item),
    SingleTables: answer => this.takeTables(answer),
    NewTables: answer => this.takeTables(answer),
    // The answer to `requestOpenTable`. The table is selected first, and then the view switches to
    // the tables.
    OpenTable: answer => {
      NetworkServices.networks.selectTableById(XPath.string(answer, '@id'));
      this.goToTables();
    },
  };

  protected readonly _actions: Handlers<ActionData> = {
    [PokerActions.LOBBY_CLAN_CREATE_TABLE]: () =>
      this.interaction?.showDialog({
        id: DIALOG_CREATE_TABLE,
        templates: this._network?.tableTemplates,
        key: 'clans',
      }),
    // A new order puts other rows on top, so the list goes back to its start.
    [PokerActions.LOBBY_SORT_GRID]: () => {
      this._tables.scrollToTop();
      this._tables.sort.takeChosen();
    },
    [PokerActions.LOBBY_CLAN_MEMBERS]: () => this.open(MobileScreens.CLAN_MEMBERS),
    [PokerActions.LOBBY_SHOW_FILTERS]: () => this.open(MobileScreens.FILTERS_CORE_CLAN),
    [PokerActions.LOBBY_EDIT_CLAN]: () => this.open(MobileScreens.CLAN_EDIT),
    // The history and the members are requested here, before the transfers screen opens.
    [PokerActions.TRANSFER_CLAN]: () => {
      this._network?.requestClanTransfersHistory();
      this._network?.requestGetMembers();
      this.open(MobileScreens.CLAN_TRANSFERS);
    },
  };

  get id(): string {
    return MobileScreens.CLAN_LOBBY;
  }

  override configurate(): void {
    super.configurate();
    const { filters } = this._tables;
    // The path contains the clan id, so each clan has its own filters. `ClanTables.show` builds
    // the same path, and the two must stay equal. It is set before the controller is attached to
    // the elements.
    filters.saveRoot = `${InGameSettings.CLAN_FILTERS}${this.clanId}/`;
    filters.attach(this, this._layout);
  }

  /** The switch to a table has started, and ends the lock itself. */
  override pause(): void {
    super.pause();
    this._opening.handOver();
  }

  override stop(clean = false): void {
    super.stop(clean);
    this._timer.stop();
    // The scroll position survives an ordinary stop and is reset by a clean one. The name filter
    // below is emptied in both cases.
    if (clean) this._tables.scrollToTop();
    const input = this.element('inputNameFilter', TextInput);
    if (!input?.text) return;
    input.text = '';
    // Raise the change, too. Otherwise the stored name returns at the next start.
    input.callEvent(SimpleCall.CHANGE);
  }

  override destructor(): void {
    if (this.destroyed) return;
    super.destructor();
    this._timer.destructor();
    this._tables.destructor();
  }

  /**
   * Runs with the filters of this clan loaded first, because the comparison below needs the
   * current request. The subscriptions belong to the started state of the screen.
   */
  protected connect(network: ClanNetwork): void {
    const tables = this._tables;
    tables.show(this.clanId);
    this._whileStarted.on(tables.filters, {
      // A local filter works on the rows that are already here, so no request is needed. A server
      // filter changes the request, so the old rows are cleared and new ones are asked for.
      [FiltersCall.CHANGE_LOCAL]: () => {
        tables.takeFilters();
        tables.scrollToTop();
      },
      [FiltersCall.CHANGE_SERVER]: () => {
        tables.takeFilters();
        this.getTablesWithClear();
      },
    });
    this._whileStarted.on(tables.grid, { [SimpleCall.SELECT]: this.eventListenerSelect });
    // Without an open connection the list is cleared, and `onOpen` requests the tables later. A
    // first start or changed filters also begin with an empty list. With the same filters, a
    // return after 10 seconds just restarts the timer, so the next request follows 30 seconds
    // later. A return after 20 seconds exceeds the pause of 17 and refreshes at once, with the old
    // rows staying visible until the answer. An answer still awaited is requested again.
    if (!network.opened) tables.clear();
    else if (!this.stopTime || this._asked !== JSON.stringify(tables.request)) this.getTablesWithClear();
    else if (tables.loading || this.stoppedLongerThan(TABLES_PAUSE)) this.getTables();
    else this._timer.reset();
  }

  protected override onOpen(): void {
    super.onOpen();
    // Refreshes the filters before the request is built from them.
    this._tables.filters.refreshTree();
    this.getTablesWithClear();
  }

  protected override onConnectionEstablished(): void {
    super.onConnectionEstablished();
    // The rows stay visible here and are not cleared first, unlike in `onOpen`.
    this.getTables();
  }

  protected override onConnectionLost(network: Network): void {
    // No ticks are wanted without a connection. The next `getTables` starts the timer again.
    this._timer.stop();
    super.onConnectionLost(network);
  }

  protected override drawClan(network: ClanNetwork): void {
    super.drawClan(network);
    const { manages } = this;
    // A manager sees the clan's chips, a member their own.
    const holder = manages ? network.details : network.memberInfo;
    const whose = manages ? '{locale|STR_CLANS_BALANCE}' : '{locale|STR_CLANS_MY_CHIPS}';
    setTemplate(this, 'balanceName', whose);
    // A missing or unreadable balance counts as 0. The elements are also hidden below if there is
    // no role or no balance attribute, so that 0 isn't shown as a real amount.
    fillLabels(this, { balance: XPath.number(holder, '@balance') || 0 });
    showElements(this, {
      'balanceName|balance': !!network.role && XPath.exists(holder, '@balance'),
      'buttonMembers|buttonTransfer': manages,
      buttonAddTable: manages && !!network.tableTemplates,
    });
    const note = `{locale|STR_CLANS_NO_TABLES_${manages ? 'CREATE' : 'NOTE'}}`;
    Object.assign(this.elements.get('listEmpty') ?? {}, { text: note });
    // Members can only read the details.
    Object.assign(this.element('buttonEdit', TButton) ?? {}, { icon: manages ? 'squareEdit' : 'squareInfo' });
    // The player's role can change while the dialog is open. Someone who no longer manages the
    // clan must not go on creating a table.
    if (!manages) this.interaction?.hideDialog(DIALOG_CREATE_TABLE);
  }

  protected override recreateLayout(): void {
    super.recreateLayout();
    this._tables.filters.setLayout(this._layout);
  }

  protected override createActionsDialogsMap(): DialogActionsMap {
    return {
      ...super.createActionsDialogsMap(),
      // The table is requested on OK alone, but the dialog closes after any answer.
      [DIALOG_CREATE_TABLE]: answer => {
        if (answer.action === PokerInteraction.ACTION_OK)
          this._network?.requestCreateTable(answer as DialogAction & TableOrder);
        this.interaction?.hideDialog(DIALOG_CREATE_TABLE);
      },
    };
  }

  /**
   * Does nothing, and doesn't restart the timer, as long as there is no request or no network.
   * Otherwise it remembers the request as text, which `connect` later compares with the current
   * filters.
   */
  private getTables(): void {
    const { request } = this._tables;
    if (!request || !this._network) return;
    this._asked = JSON.stringify(request);
    this._network.requestTables(request);
    this._timer.reset();
  }

  private getTablesWithClear(): void {
    // Clearing comes first, so the loading note is visible while the answer is on its way.
    this._tables.clear();
    this.getTables();
  }

  private takeTables(answer: INode): void {
    // An answer without a network is dropped, because the rows need the server's time offset.
    if (this._network) this._tables.fill(answer, this._network.serverTime.runtimeOffset);
  }

  /**
   * A cleared selection also arrives here and has no row. The lock starts before the request and
   * blocks further input until the switch, where `pause` hands it over.
   */
  private eventListenerSelect(_type: string, { selectedItem: row }: List): void {
    if (!row || !this._network?.connected) return;
    this._opening.lock(WaitingType.WAITING_TYPE_PAGE_SWITCHING, 'Open table request');
    this._network.requestOpenTable(String(row.id), UiReferrer.CLANS);
  }
}
