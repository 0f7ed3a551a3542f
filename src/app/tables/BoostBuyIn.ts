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

/** A player who may not choose a table is seated at any one of its group. */
const groupOf = ({ network: { details } }: PageTable) =>
  ClientPermissions.checkPermission(Permissions.USER_PERMISSION_DIRECT_ACCESS_TO_TABLES)
    ? undefined
    : details.groupId;
/** The table or group in which seats are ordered. */
const poolOf = ({ tableId, groupId }: { tableId: string; groupId?: string | null | undefined }) =>
  groupId || baseId(tableId);
const nameOf = (poolId: string) => `seats ${poolId}`;
const isSeated = ({ network }: PageTable) => network.status.mySeat > -1;

/** The buy-in at fast-fold tables, which goes through the lobby: one player may hold several entries of a table. */
export class BoostBuyIn {
  /** The table whose buy-in is open. */
  private _owner: PageTable | undefined;
  /** The id under which its player only watched when the buy-in opened. With a seat comes another. */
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

  /** The player has turned to something else. */
  cancel(): void {
    this._interaction.hideMessage(MESSAGE_ENTRIES);
    this.end(EX_RESET_OBSERVE_STATE);
  }

  takeResult(result: BuyChipsResult): void {
    const { selectedTable, lobby } = NetworkServices.networks;
    if (result.action === InteractionIds.ACTION_OK) {
      // An earlier order may have brought the seat by now, and this one would pay for a second.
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

  /** Gives the tables their button back if no answer comes. A buy-in that is still open can go on. */
  offerJoinAgain(): void {
    this.offerJoin(this._tables.filter(table => table !== this._owner));
  }

  /** Orders the seats, and answers whether that was possible. */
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
    // A refusal comes as the lobby's "requestError".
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
    // Chips may have been lost since the limit of the session was asked for, and who only watches has never asked.
    await Promise.all([known, refreshLimits(table.network)]);
    if (this._owner !== table || !this._tables.includes(table)) return;
    const groupId = groupOf(table);
    this._interaction.showDialog(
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
