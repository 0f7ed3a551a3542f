import { UrlNavigator } from '../../core/addresses/UrlNavigator';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Subscriptions } from '../../core/events/Subscriptions';
import { QVLog } from '../../core/log/QVLog';
import { AppSettings } from '../../core/settings/AppSettings';
import { ClientPermissions } from '../../data/ClientPermissions';
import { Permissions } from '../../data/Permissions';
import { InteractionNode } from '../../dialogs/layer/InteractionNode';
import { Await } from '../../display/stage/Await';
import { PokerInteraction } from '../../net/dialogs/PokerInteraction';
import { TargetBalanceType } from '../../net/vocabulary/players/TargetBalanceType';
import { InteractionIds } from '../../net/vocabulary/views/InteractionIds';
import { MessageState } from '../../net/vocabulary/views/MessageState';
import { PokerActions } from '../../net/vocabulary/views/PokerActions';
import { TIME_LONG, TIME_SHORT } from '../../net/vocabulary/views/toastTimes';
import { NetworkServices } from '../../services/NetworkServices';
import { baseId } from '../../sessions/games/tableIds';
import { ORDER_TEXTS, standingOf, type OrderNews } from '../../sessions/LineOrders';
import { reportRefusal } from '../../sessions/lobby/Lobby';
import type { LobbyNetwork } from '../../sessions/lobby/LobbyNetwork';
import { seatOrder, seatsIn } from '../../sessions/lobby/tableOrders';
import { refreshLimits } from '../../table/game/subjects/limits';
import type { PageTable } from './TableController';

const { DIALOG_BUY_CHIPS, MESSAGE_ANY, MESSAGE_ENTRIES } = InteractionIds;
const { EX_JOIN_OBSERVE_STATE, EX_RESET_OBSERVE_STATE } = PokerActions;
const DEFAULT_ENTRIES = 4;

/** What the dialog to buy chips reports. */
export interface BuyChipsResult {
  readonly action: string;
  readonly value: number;
  readonly entries: number;
  readonly tableId: string;
  readonly mode: string;
  readonly groupId?: string;
  readonly password?: string;
  readonly preferredKey?: string;
  readonly savePreferredBuyIn?: boolean;
  readonly url?: string;
}

/** What the player reads of an entry: that he has all, or how his order stands. */
const NEWS: Readonly<Record<string, string>> = {
  ...ORDER_TEXTS,
  full: '{locale|STR_BOOST_MESSAGE_ENTRIES_MAX}',
  open: '{locale|STR_BOOST_MESSAGE_ENTRY_ORDERED}',
};

/** Who may not choose a table is seated at any of its group. */
const groupOf = ({ network: { details } }: PageTable) =>
  ClientPermissions.checkPermission(Permissions.USER_PERMISSION_DIRECT_ACCESS_TO_TABLES)
    ? undefined
    : details.groupId;
const poolOf = ({ tableId, groupId }: { tableId: string; groupId?: string | null | undefined }) =>
  groupId || baseId(tableId);
const isSeated = ({ network }: PageTable) => network.status.mySeat > -1;

/** The buy-in at fast-fold tables, which goes through the lobby: one player may hold several entries of a table. */
export class BoostBuyIn {
  /** The table whose buy-in is open. */
  private _owner: PageTable | undefined;
  /** The id under which its player only watched when the buy-in opened. With a seat comes another. */
  private _watchedId: string | undefined;
  /** It lies on the table, so that the dialog stays there while another one is in front. */
  private _layer: InteractionNode | undefined;
  private readonly _ofLayer = new Subscriptions(this);

  constructor(
    private readonly _tables: readonly PageTable[],
    private readonly _interaction: InteractionNode,
  ) {}

  async open(table: PageTable): Promise<void> {
    const { details, tableId } = table.network;
    const held = this._tables.filter(
      other => baseId(other.network.tableId) === baseId(tableId) && isSeated(other),
    );
    const allowed = details.maxEntriesPerPlayer ?? NaN;
    const entries = (Number.isNaN(allowed) ? DEFAULT_ENTRIES : allowed) - held.length;
    const pool = seatsIn(poolOf({ tableId, groupId: groupOf(table) }));
    const order = NetworkServices.networks.lobby?.orders.find(pool);
    if (entries > 0 && !order) return this.openBuyChips(table, entries);
    // It may have been placed on a page that is gone.
    if (order) order.tell = this.tellOrder;
    this._interaction.showSimpleMessage(
      MESSAGE_ENTRIES,
      MessageState.INFO,
      NEWS[order ? standingOf(order) : 'full']!,
      TIME_SHORT,
    );
    await Await.stop();
    this.tell(table, EX_RESET_OBSERVE_STATE);
  }

  get owner(): PageTable | undefined {
    return this._owner;
  }

  /** The player has turned to something else. */
  cancel(): void {
    this._interaction.hideMessage(MESSAGE_ENTRIES);
    this.end(EX_RESET_OBSERVE_STATE);
  }

  takeResult(result: BuyChipsResult): void {
    const { selectedTable, lobby } = NetworkServices.networks;
    if (result.action === InteractionIds.ACTION_OK) {
      // An order whose answer went with the line may have brought the seat by now: this one would pay for a second.
      if (!this.gotSeat()) {
        if (lobby?.connected) this.join(lobby, result, selectedTable?.uiReferrer);
        else this.tellOrder('missing');
      }
      // Without a line no answer would ever end the joining.
      this.end(lobby?.connected ? EX_JOIN_OBSERVE_STATE : EX_RESET_OBSERVE_STATE);
    } else if (result.action === InteractionIds.ACTION_CLOSE) this.end(EX_RESET_OBSERVE_STATE);
    else if (result.action === 'redirect' && result.url) void UrlNavigator.open(result.url);
    else if (result.action === 'refreshBalance') {
      selectedTable?.balance.requestTargetBalance(
        TargetBalanceType.SINGLE_TABLE,
        result.tableId,
        result.mode,
        true,
      );
    }
  }

  showRequestError({ code, message }: { code: string; message: string }): void {
    if (code === '056') {
      NetworkServices.networks.clearWaitForSwap();
      this._owner = undefined;
    }
    this.offerJoin(this._tables);
    if (code === '034') this._interaction.showSimpleMessage(code, MessageState.WARNING, message, TIME_SHORT);
    else this._interaction.showSimpleMessage(MESSAGE_ANY, MessageState.ERROR, message, TIME_SHORT);
  }

  /** Whether an order went with the line shows once that is back. A buy-in that is still open can go on. */
  loseLine(): void {
    this.offerJoinAgain();
  }

  private join(lobby: LobbyNetwork, result: BuyChipsResult, uiReferrer: string | undefined): void {
    const { tableId, groupId, value, entries, password, preferredKey } = result;
    if (!lobby.orders.place({ ...seatOrder(lobby, poolOf(result)), tell: this.tellOrder })) return;
    // A refusal comes as the lobby's "requestError".
    if (groupId)
      lobby.requests
        .putPlayerAtTablesGroup(entries, value, groupId, uiReferrer, password)
        .catch((reason: unknown) => reportRefusal(lobby, reason));
    else lobby.requests.joinGame(tableId, value, entries, uiReferrer, password);
    if (preferredKey && result.savePreferredBuyIn && AppSettings.string(preferredKey) !== String(value)) {
      AppSettings.setRecord(preferredKey, String(value));
    }
  }

  private readonly tellOrder = (news: OrderNews): void => {
    const interaction = this._interaction;
    if (interaction.destroyed) return;
    interaction.hideMessage(MESSAGE_ENTRIES);
    // A box tells of a lost line, and a list what became of the order when that is back.
    if (news === 'lost' && !NetworkServices.networks.lobby?.connected) return;
    if (news === 'missing' || news === 'unanswered') this.offerJoinAgain();
    const text = NEWS[news];
    if (text) interaction.showSimpleMessage(MESSAGE_ENTRIES, MessageState.WARNING, text, TIME_LONG);
  };

  private offerJoinAgain(): void {
    this.offerJoin(this._tables.filter(table => table !== this._owner));
  }

  private offerJoin(tables: readonly PageTable[]): void {
    for (const table of tables)
      if (table.network.details.boostPoker && !isSeated(table)) this.tell(table, EX_RESET_OBSERVE_STATE);
  }

  private async openBuyChips(table: PageTable, entries: number): Promise<void> {
    const { details, status, tableId, uiReferrer } = table.network;
    // The player was called away from another one.
    if (this._owner !== table) this.end(EX_RESET_OBSERVE_STATE);
    this._watchedId = isSeated(table) ? undefined : tableId;
    if (this._watchedId) NetworkServices.networks.waitForSwap(tableId);
    this._owner = table;
    const balance = table.network.balance.getTargetBalance();
    const known = balance
      .waitForInit()
      .catch((error: unknown) => QVLog.info(`openBuyChips error: ${String(error)}`, this));
    // Chips may have been lost since the limit of the session was asked for, and who only watches has never asked.
    await Promise.all([known, refreshLimits(table.network)]);
    if (this._owner !== table || !this._tables.includes(table) || !table.game.interaction) return;
    const groupId = groupOf(table);
    this.createLayer(table.game.interaction).showDialog(
      PokerInteraction.buyChips({
        details,
        status,
        balance,
        min: details.minBuyIn,
        // 0 stands for a table without an upper bound.
        max: details.maxBuyIn || -1,
        lossAmountLeft: details.lossAmountLeft,
        step: String(details.stacksHigh),
        preferredValue: AppSettings.number(details.preferredKey, 0),
        groupId,
        entries,
        needPassword: details.password,
        message: groupId ? '{locale|STR_DLG_BUYCHIPS_TXT_TABLE_FULL_SIMILAR}' : '',
        uiReferrer,
      }),
    );
  }

  private createLayer(table: InteractionNode): InteractionNode {
    this._ofLayer.clear();
    this._layer?.destructor();
    const layer = (this._layer = table.addChild(new InteractionNode()));
    const fit = () => layer.setSize(table.width, table.height);
    this._ofLayer.on(table, { [SimpleCall.RESIZE]: fit });
    this._ofLayer.on(layer, {
      [SimpleCall.ACTION]: (type, _layer, data) => this._interaction.callEvent(type, data),
    });
    fit();
    return layer;
  }

  private gotSeat(): boolean {
    const { _owner: owner, _watchedId: id } = this;
    return !!owner && !!id && (isSeated(owner) || owner.network.tableId !== id);
  }

  private end(action: string): void {
    const owner = this._owner;
    this._owner = undefined;
    this._layer?.hideDialog(DIALOG_BUY_CHIPS);
    if (owner) this.tell(owner, action);
  }

  private tell(table: PageTable, action: string): void {
    if (this._tables.includes(table)) table.game.externalAction(action);
  }
}
