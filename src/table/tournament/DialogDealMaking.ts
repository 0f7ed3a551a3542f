/*
 * Shows the state of a prize deal and turns the player's taps into requests for the server.
 * prepareForOpen and update store the newest DealInfo, and refreshData derives the caption, the
 * grid and the button states from it and the player's seat. A tap passes through getActionData,
 * which builds the request, and processActionData, which locks the dialog after an acceptance. The
 * selected type lives both in _dealInfo and in _selectedDealType, and comparing the two reveals a
 * change that did not come from a tap.
 */
import { DataGrid } from '../../controls/grid/DataGrid';
import { FieldTimer } from '../../controls/labels/FieldTimer';
import { Label } from '../../controls/labels/Label';
import { ButtonsBar } from '../../controls/selectors/ButtonsBar';
import { Interfaces } from '../../core/events/Interfaces';
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import { QVLog } from '../../core/log/QVLog';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { type ActionScope, Dialog } from '../../dialogs/window/Dialog';
import { letTapPass } from '../../display/input/letTapPass';
import type { ActionData } from '../../display/objects/ActionSupport';
import { FormatService } from '../../format/FormatService';
import { request } from '../../net/connection/request';
import { ServerTime } from '../../net/connection/ServerTime';
import { InteractionIds } from '../../net/vocabulary/views/InteractionIds';
import { PokerActions } from '../../net/vocabulary/views/PokerActions';
import { nameOf } from '../../sessions/table/state/records';
import { TableDialog, type TableRecord } from '../dialogs/TableDialog';
import { DEAL_COLUMNS_ORDER, type DealInfo, dealRows } from './dealRows';
import { DialogChat, type DialogChatLine } from './DialogChat';

/**
 * The key 'action' tells the two shapes apart in update, so DealInfo must never get a field of
 * that name.
 */
type Update = DealInfo | { action: string; message: DialogChatLine };

/**
 * Dialog for a deal about the prizes: the possible amounts, the proposal of the chip leader, and the votes.
 */
export class DialogDealMaking extends TableDialog {
  private _dealInfo: DealInfo | undefined;
  /**
   * The type last drawn or tapped. Requests send this value, and refreshData overwrites it with
   * deal.dealType on each full pass.
   */
  private _selectedDealType: string | null = null;
  /** True if the player has accepted and the server has not sent a new state yet. */
  private _answered = false;
  /** Original configuration of the grid, with the columns for all kinds of deals. */
  private _gridConfig: INode | null = null;

  override get id(): string {
    return InteractionIds.DIALOG_DEAL_MAKING;
  }

  /** True if the player can't simply close the dialog. Spectators can. */
  override get answersForGood(): boolean {
    return this.observerClose?.visible === false;
  }

  /**
   * Copies the configuration before the base class works with it. refreshGrid removes columns, so
   * without this untouched copy a removed column could not come back for another type.
   */
  override configurateDialog(): void {
    this._gridConfig = structuredClone(this.element('gridDeal', DataGrid)?.config ?? null);
    super.configurateDialog();
  }

  /**
   * May also run while the dialog is open. A record without dealInfo keeps the former deal, but a
   * missing `answered` counts as false and unlocks the dialog.
   */
  override prepareForOpen(
    record: TableRecord & { dealInfo?: DealInfo | null; runtimeOffset?: number; answered?: boolean },
  ): void {
    super.prepareForOpen(record);
    this._dealInfo = record.dealInfo ?? this._dealInfo;
    this._answered = !!record.answered;
    // Only a fresh opening empties the chat. A second call on an open dialog keeps the lines
    // already shown.
    if (!this.opened) this.element('chat', DialogChat)?.renew();
    const timer = this.element('timer', FieldTimer);
    const { time = 0, startTime = 0 } = this._dealInfo ?? {};
    // Stops the former countdown first, so a deal without a time leaves the timer at rest instead
    // of running on with old values.
    timer?.stopDelay();
    if (time > 0) timer?.setDelay(time, startTime, ServerTime.getTime(record.runtimeOffset ?? 0));
    this.refreshData();
  }

  override prepareForClose(): void {
    this.element('timer', FieldTimer)?.stopDelay();
    super.prepareForClose();
  }

  /**
   * A chat line returns early and leaves deal and grid alone. Undefined data redraws the stored
   * deal.
   */
  override update(data: Update | undefined): void {
    if (data && 'action' in data) return this.element('chat', DialogChat)?.addMessages([data.message]);
    this._dealInfo = data ?? this._dealInfo;
    this.refreshData();
  }

  override getActionData(raised: ActionData): ActionData {
    const data = super.getActionData(raised);
    // The action can carry a deal type after a bar: "NAME|TYPE" gives the action NAME and the type
    // TYPE. Without a bar, type is undefined.
    const [action, type] = data.action.split('|');
    // Reads _selectedDealType when it is called, so a new selection must be stored before the
    // request is built.
    const asking = (name: string) => request(name, { dealType: this._selectedDealType, leftTo1stPlace: 0 });
    if (action === PokerActions.DM_SELECT_DEAL) {
      this._selectedDealType = type ?? null;
      const recountInfo = asking('RecountDeal');
      // A proposal counts as accepted. The dialog already has the amounts and doesn't need to wait for the
      // server.
      if (this._dealInfo && type) this._dealInfo = { ...this._dealInfo, dealType: type };
      this.refreshData();
      return { ...data, action, recountInfo };
    }
    if (action !== PokerActions.DM_ACCEPT_DEAL) return data;
    // voteMode is true once the deal is in its acceptance phase, and false for a proposal by the
    // chip leader.
    return { ...data, voteMode: !!this._dealInfo?.acceptance, submitInfo: asking('SubmitDeal') };
  }

  override processActionData(data: ActionData): ActionScope | Promise<ActionScope> {
    if (data.action === PokerActions.DM_ACCEPT_DEAL) {
      // Without a selected type there is nothing to submit, so the action ends here and the base
      // class never sees it.
      if (!this._selectedDealType) return 'internal';
      // Locks before the base class handles the action. refreshData then disables the accept
      // button and the type bar, which keeps a second tap from submitting again.
      this._answered = true;
      this.refreshData();
    }
    // Players can't simply close the dialog. The table asks whether they want to cancel the deal.
    if (data.action === Dialog.ACTION_CLOSE && this.observerClose?.visible === false)
      data.action = PokerActions.DM_REJECT_DEAL;
    return super.processActionData(data);
  }

  private get observerClose() {
    return Interfaces.cast(this._elements.get('observerClose'), 'IDisplayObject');
  }

  private refreshData(): void {
    const { _dealInfo: deal, _details: details, _status: status } = this;
    // Deal, table details and status can be missing at first. Nothing is drawn until all three are
    // present.
    if (!deal || !details || !status) return;
    const { mySeat } = status;
    const { acceptance: voting } = deal;
    QVLog.info(`Set deal acceptance: ${voting}, my seat: ${mySeat}`, this);
    const seated = mySeat > -1;
    // The chip leader proposes only before voting starts, and seated players vote only after it,
    // so `proposes` and `votes` are never both true. With mySeat 2 and chipLeader 2, the player
    // proposes while acceptance is unset, and votes afterwards until the entry of seat 2 is
    // accepted.
    const proposes = seated && deal.chipLeader === mySeat && !voting;
    const votes =
      seated && voting && !deal.currentGameInfo.some(each => each.seat === mySeat && each.accepted);
    const rows = dealRows(deal, {
      nickAt: seat => nameOf(details.seats?.[seat]?.playerInfo) ?? '',
      money: amount => FormatService.format('currency', amount, details.mode, `pocket=${details.pocket}`),
    });
    // Must be compared before the next line makes both equal. A tap on a type has already set
    // both, so it does not count as turned.
    const turned = deal.dealType !== this._selectedDealType;
    this._selectedDealType = deal.dealType;
    this.refreshGrid(deal, rows, proposes && !this._answered);

    // A seated player needs at least one row here, because the nick of the first row is read even
    // if a later branch replaces the caption.
    let caption = seated ? `PLAYER_CAPTION|${rows[0]!.nick}` : 'OBSERVER_CAPTION';
    if (voting) caption = votes ? 'VOTING_CAPTION' : 'VOTING_WAITING_CAPTION';
    else if (proposes) caption = 'LEADER_CAPTION';
    const label = this.element('dealmakingCaption', Label);
    if (label) label.labelFormat = `{locale|STR_DEALMAKING_${caption}}`;
    // Don't move the buttons. Otherwise a double tap could press two opposite buttons.
    const shown = { buttonAccept: seated, buttonClose: seated, observerClose: !seated };
    for (const [name, visible] of Object.entries(shown))
      Object.assign(this._elements.get(name) ?? {}, { visible });
    const { buttonAccept } = this;
    // The button needs a task for this player, a deal type to act on, and no answer given yet.
    const asks = (proposes || votes) && !!deal.dealType && !this._answered;
    // The server's answer to an earlier selection may replace a newer one.
    if (this.opened && asks && (turned || !buttonAccept?.enabled)) letTapPass(this);
    // Assigned after the check above, which needs the old state to notice that the button is about
    // to become active.
    if (buttonAccept) buttonAccept.enabled = asks;
    this.drawLayout();
  }

  /** Shows the prizes for one kind of deal in the grid. The bar selects the kind. */
  private refreshGrid(deal: DealInfo, rows: object[], enabled: boolean): void {
    const grid = this.element('gridDeal', DataGrid);
    // Works on a fresh copy, because deleteNode below changes the configuration in place.
    const config = structuredClone(this._gridConfig);
    if (!grid || !config) return;
    const columns = XPath.list(config, 'column') as INode[];
    const typeOf = (column: INode) => XPath.string(column, '@name');
    // A type gets a button only if the grid has a column for it and the server offers it. The
    // order comes from DEAL_COLUMNS_ORDER, not from the server.
    const types = DEAL_COLUMNS_ORDER.filter(
      type =>
        columns.some(column => typeOf(column) === type) &&
        deal.dealMakingInfo.some(offer => offer.dealType === type),
    );
    // The names are collected before the first deletion, so removing nodes can't disturb the loop.
    // Columns without a name stay. If no type is set, each named column goes.
    for (const type of columns.map(typeOf)) {
      if (type && type !== deal.dealType) XPath.deleteNode(config, 'column', 'name', type);
    }
    grid.config = config;
    grid.dataProvider = new ArrayCollection(rows);
    const bar = this.element('dealTypeButtonsBar', ButtonsBar);
    if (!bar) return;
    bar.dataProvider = new ArrayCollection(
      types.map(action => ({ action, enabled, labelFormat: `{locale|STR_${action}}` })),
    );
    // The index refers to the filtered list: with types [A, B] and dealType B it is 1. It is -1,
    // no selection, if the type is not among them.
    bar.selectedIndex = types.indexOf(deal.dealType ?? '');
  }
}
