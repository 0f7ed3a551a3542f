import { UrlNavigator } from '../../core/addresses/UrlNavigator';
import { QVLog } from '../../core/log/QVLog';
import { AppSettings } from '../../core/settings/AppSettings';
import { Delay } from '../../core/time/Delay';
import { ClientPermissions } from '../../data/ClientPermissions';
import { Permissions } from '../../data/Permissions';
import type { InteractionNode } from '../../dialogs/layer/InteractionNode';
import { Await } from '../../display/stage/Await';
import { ANSWER_LIMIT, ORDER_OPEN } from '../../lobby/OpeningLock';
import { PokerInteraction } from '../../net/dialogs/PokerInteraction';
import { TargetBalanceType } from '../../net/vocabulary/players/TargetBalanceType';
import { InteractionIds } from '../../net/vocabulary/views/InteractionIds';
import { MessageState } from '../../net/vocabulary/views/MessageState';
import { PokerActions } from '../../net/vocabulary/views/PokerActions';
import { TIME_SHORT } from '../../net/vocabulary/views/toastTimes';
import { NetworkServices } from '../../services/NetworkServices';
import { baseId } from '../../sessions/games/tableIds';
import { reportRefusal } from '../../sessions/lobby/Lobby';
import type { LobbyNetwork } from '../../sessions/lobby/LobbyNetwork';
import { answersSeats } from '../../sessions/PaidOrders';
import { refreshLimits } from '../../table/game/subjects/limits';
import type { PageTable } from './TableController';

const { DIALOG_BUY_CHIPS, MESSAGE_ANY, MESSAGE_ENTRIES } = InteractionIds;
const { EX_JOIN_OBSERVE_STATE, EX_RESET_OBSERVE_STATE } = PokerActions;
const DEFAULT_ENTRIES = 4;

/** Result of the dialog to buy chips. */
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

/** The table's group. A player who may not choose a table gets a seat at any table of the group. */
const groupOf = ({ network: { details } }: PageTable) =>
  ClientPermissions.checkPermission(Permissions.USER_PERMISSION_DIRECT_ACCESS_TO_TABLES)
    ? undefined
    : details.groupId;
/** The id of the group or table where seats are ordered. */
const poolOf = ({ tableId, groupId }: { tableId: string; groupId?: string | null | undefined }) =>
  groupId || baseId(tableId);
const nameOf = (poolId: string) => `seats ${poolId}`;
const isSeated = ({ network }: PageTable) => network.status.mySeat > -1;

/** Buy-in at fast-fold tables. It goes through the lobby, because a player may have several entries at a table. */
export class BoostBuyIn {
  /** The table whose buy-in is open. */
  private _owner: PageTable | undefined;
  /** The table's id when the buy-in opened, if the player only watched then. A seat changes the id. */
  private _watchedId: string | undefined;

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
    const pool = poolOf({ tableId, groupId: groupOf(table) });
    const isOrdered = NetworkServices.networks.orders.isOpen(nameOf(pool));
    if (entries > 0 && !isOrdered) return this.openBuyChips(table, entries);
    this.showEntries(isOrdered ? ORDER_OPEN : '{locale|STR_BOOST_MESSAGE_ENTRIES_MAX}');
    await Await.stop();
    this.tell(table, EX_RESET_OBSERVE_STATE);
  }

  get owner(): PageTable | undefined {
    return this._owner;
  }

  /** Closes the buy-in when the player has moved on to something else. */
  cancel(): void {
    this._interaction.hideMessage(MESSAGE_ENTRIES);
    this.end(EX_RESET_OBSERVE_STATE);
  }

  takeResult(result: BuyChipsResult): void {
    const { selectedTable, lobby } = NetworkServices.networks;
    if (result.action === InteractionIds.ACTION_OK) {
      // If an earlier order has brought a seat meanwhile, don't pay for a second one.
      const joins = this.gotSeat() || this.join(lobby, result, selectedTable?.uiReferrer);
      this.end(joins ? EX_JOIN_OBSERVE_STATE : EX_RESET_OBSERVE_STATE);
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

  /** Shows the join button again if no answer comes. A table whose buy-in is still open keeps its dialog. */
  offerJoinAgain(): void {
    this.offerJoin(this._tables.filter(table => table !== this._owner));
  }

  /** Orders the seats. Returns false if that isn't possible. */
  private join(
    lobby: LobbyNetwork | undefined,
    result: BuyChipsResult,
    uiReferrer: string | undefined,
  ): boolean {
    const { tableId, groupId, value, entries, password, preferredKey } = result;
    const pool = poolOf(result);
    const isConnected = !!lobby?.connected;
    if (!isConnected || !NetworkServices.networks.orders.place(nameOf(pool), lobby, answersSeats(pool))) {
      this.showEntries(isConnected ? ORDER_OPEN : '{locale|STR_NETWORK_ERROR}');
      return false;
    }
    // The lobby reports a refusal as "requestError".
    if (groupId)
      lobby.requests
        .putPlayerAtTablesGroup(entries, value, groupId, uiReferrer, password)
        .catch((reason: unknown) => reportRefusal(lobby, reason));
    else lobby.requests.joinGame(tableId, value, entries, uiReferrer, password);
    if (preferredKey && result.savePreferredBuyIn && AppSettings.string(preferredKey) !== String(value)) {
      AppSettings.setRecord(preferredKey, String(value));
    }
    Delay.wait(ANSWER_LIMIT, () => this.offerJoinAgain());
    return true;
  }

  private showEntries(message: string): void {
    this._interaction.showSimpleMessage(MESSAGE_ENTRIES, MessageState.INFO, message, TIME_SHORT);
  }

  private offerJoin(tables: readonly PageTable[]): void {
    for (const table of tables)
      if (table.network.details.boostPoker && !isSeated(table)) this.tell(table, EX_RESET_OBSERVE_STATE);
  }

  private async openBuyChips(table: PageTable, entries: number): Promise<void> {
    const { details, status, tableId, uiReferrer } = table.network;
    this._watchedId = isSeated(table) ? undefined : tableId;
    if (this._watchedId) NetworkServices.networks.waitForSwap(tableId);
    this._owner = table;
    const balance = table.network.balance.getTargetBalance();
    const known = balance
      .waitForInit()
      .catch((error: unknown) => QVLog.info(`openBuyChips error: ${String(error)}`, this));
    // The player may have lost chips since the last request for the session limit. A player who only watches has
    // never requested it.
    await Promise.all([known, refreshLimits(table.network)]);
    if (this._owner !== table || !this._tables.includes(table)) return;
    const groupId = groupOf(table);
    this._interaction.showDialog(
      PokerInteraction.buyChips({
        details,
        status,
        balance,
        min: details.minBuyIn,
        // 0 means that the table has no maximum buy-in.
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

  private gotSeat(): boolean {
    const { _owner: owner, _watchedId: id } = this;
    return !!owner && !!id && (isSeated(owner) || owner.network.tableId !== id);
  }

  private end(action: string): void {
    const owner = this._owner;
    this._owner = undefined;
    this._interaction.hideDialog(DIALOG_BUY_CHIPS);
    if (owner) this.tell(owner, action);
  }

  private tell(table: PageTable, action: string): void {
    if (this._tables.includes(table)) table.game.externalAction(action);
  }
}
