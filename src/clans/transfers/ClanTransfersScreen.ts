/*
 * Sends chips to picked members or claims them back, and lists earlier transfers on a second tab.
 * Taps collect members in the picks, and a button hands them to the amount dialog and empties the
 * selection. The dialog's answer becomes a list of transfers, which goes out as one order while
 * the screen is locked. The answer to the last transfer unlocks it. Both lists show the network's
 * shared collections, so the name filter set here must be removed on leaving.
 */
import { TextInput } from '../../controls/inputs/TextInput';
import { List } from '../../controls/lists/List';
import { SimpleSwitcher } from '../../controls/selectors/SimpleSwitcher';
import { SimpleCall } from '../../core/events/SimpleCall';
import type { INode } from '../../core/xml/INode';
import type { ActionData } from '../../display/objects/ActionSupport';
import { BuilderQVComponent } from '../../framework/components/BuilderQVComponent';
import { showElements } from '../../framework/components/showElements';
import { PokerInteraction } from '../../net/dialogs/PokerInteraction';
import { ProtocolData } from '../../net/vocabulary/protocol/ProtocolData';
import { MessageState } from '../../net/vocabulary/views/MessageState';
import { PokerActions } from '../../net/vocabulary/views/PokerActions';
import { NetworkServices } from '../../services/NetworkServices';
import { ClanNetwork } from '../../sessions/clan/ClanNetwork';
import type { MemberRow, TransferRow } from '../../sessions/clan/records';
import { answersTransfers } from '../../sessions/PaidOrders';
import { MobileScreens } from '../../shell/pages/MobileScreens';
import type { DialogAction, DialogActionsMap } from '../../shell/pages/ShellView';
import { WaitingType } from '../../shell/pages/WaitingType';
import { ORDER_OPEN } from '../../lobby/OpeningLock';
import type { Handlers } from '../ClansAreaScreen';
import { ClanScreen } from '../ClanScreen';
import { createTabs, fillLabels, setTexts, textOf } from '../parts';
import { transfersOf, type TransferAnswer } from './amounts';
import { Picks } from './Picks';

const { DIALOG_CLAN_TRANSFERS, SEND_OUT, CLAIM_BACK } = PokerInteraction;

/** Lets managers select members to send chips to or to claim chips from. Also shows earlier transfers. */
export class ClanTransfersScreen extends ClanScreen {
  private _tabs: SimpleSwitcher | undefined;
  /**
   * Replaced by a new object, not emptied, wherever the selection is dropped.
   */
  private _picks = new Picks();
  /** True for the answer to the last transfer of a group that was sent together. */
  private _isLastTransfer = answersTransfers(0);

  protected override readonly _answers: Handlers<INode> = {
    Error: item => this.responseError(item),
    // Earlier answers of the group leave the lock in place, so no new transfer starts halfway.
    MoneyTransferred: item => this._isLastTransfer(item) && this._opening.unlock(),
  };

  protected readonly _actions: Handlers<ActionData> = {
    [PokerActions.LOBBY_SELECT_CLAN_MEMBER]: () => {
      // An open dialog was made for the previous selection, so a change of the selection closes
      // it.
      this.interaction?.hideDialog(DIALOG_CLAN_TRANSFERS);
      if (this.members?.selectedItem) this._picks.toggle(this.members.selectedItem);
      this.refresh();
      // Comes after the refresh, which decides whether the bar is visible.
      this.revealPicked();
    },
    [PokerActions.TRANSFER_CLAN_SEND_OUT]: () => this.askAmount(SEND_OUT),
    [PokerActions.TRANSFER_CLAN_CLAIM_BACK]: () => this.askAmount(CLAIM_BACK),
  };

  get id(): string {
    return MobileScreens.CLAN_TRANSFERS;
  }

  override configurate(): void {
    super.configurate();
    this._tabs = createTabs(this, 'buttonTransfers', 'buttonTransfersHistory');
  }

  /**
   * Unlike the tab, which goes back to the members at any stop, clean is just passed on.
   */
  override stop(clean = false): void {
    if (this._tabs) this._tabs.selectedIndex = 0;
    // Remove the filter, because other screens use the same lists.
    this.clearFilter();
    for (const list of [this.members, this.history])
      if (list) list.dataProvider = BuilderQVComponent.EMPTY_PROVIDER;
    super.stop(clean);
  }

  override destructor(): void {
    if (this.destroyed) return;
    super.destructor();
    this._tabs?.destructor();
  }

  protected connect(network: ClanNetwork): void {
    // Picks from an earlier start don't carry over.
    this._picks = new Picks();
    if (this.members) this.members.dataProvider = network.membersList;
    if (this.history) this.history.dataProvider = network.clanTransferHistory;
    this._whileStarted.on(this._tabs, {
      [SimpleCall.SELECT]: () => {
        this.interaction?.hideDialog(DIALOG_CLAN_TRANSFERS);
        // The text was typed for the other tab's names, so each switch starts without a filter.
        this.clearFilter();
        this.refresh();
      },
    });
    this._whileStarted.on(this.element('inputNameFilter', TextInput), {
      [SimpleCall.CHANGE]: () => {
        this.filter(textOf(this, 'inputNameFilter'));
        this.refresh();
      },
    });
  }

  protected override drawClan(network: ClanNetwork): void {
    super.drawClan(network);
    const { members, manages } = this;
    // The viewer may lose the manager's rights while the screen is open. Their picks and the open
    // dialog go then.
    if (!manages) {
      this._picks = new Picks();
      this.interaction?.hideDialog(DIALOG_CLAN_TRANSFERS);
    }
    const rows = network.membersList.toArray();
    // Takes the picks from the current rows and drops members who are gone, so indexOf() below
    // finds each of them.
    const picked = this._picks.keepIn(rows);
    const history = this._tabs?.selectedIndex === 1;
    // Keeps the order of picking: C, then A, in the rows A, B, C gives the indices 2 and 0.
    if (members) members.selectedIndices = picked.map(row => rows.indexOf(row));
    fillLabels(this, {
      totalBalance: network.balanceAllMembers,
      buttonSendOut: picked.length,
      buttonClaimBack: picked.length,
    });
    // The bar and its buttons need at least one pick and the members' tab. The empty hint belongs
    // to the history alone, and needs a count of exactly 0.
    showElements(this, {
      membersList: !history,
      transferHistoryList: history,
      'clanEditPanel|buttonSendOut|buttonClaimBack': !history && picked.length > 0,
      listEmpty: history && this.getServiceData(ProtocolData.CLAN_TRANSFERS_HISTORY) === 0,
    });
  }

  protected override createActionsDialogsMap(): DialogActionsMap {
    return { ...super.createActionsDialogsMap(), [DIALOG_CLAN_TRANSFERS]: this.eventDialogTransferClan };
  }

  private get members(): List | undefined {
    return this.element('membersList', List);
  }

  private get history(): List | undefined {
    return this.element('transferHistoryList', List);
  }

  private clearFilter(): void {
    setTexts(this, { inputNameFilter: '' });
    this.filter('');
  }

  /** Filters the visible list by a part of the name. */
  private filter(part: string): void {
    // Member rows have a nickname and transfers a recipient. A row with neither falls back to the
    // searched part itself, and so passes. Case matters.
    const passes = (row: Partial<MemberRow & TransferRow>) =>
      (row.nickname || row.recipientNick || part).includes(part);
    // The order of the two collections matches the tabs: 0 for the members, 1 for the history.
    // Only the visible one is filtered, and the other loses its filter.
    [this._network?.membersList, this._network?.clanTransferHistory].forEach((rows, tab) => {
      if (!rows) return;
      rows.filterFunction = part && tab === this._tabs?.selectedIndex ? passes : null;
      rows.refresh();
    });
  }

  /**
   * Scrolls to the selected row. The bar that appears with the first selection makes the list smaller, and
   * may hide the row.
   */
  private revealPicked(): void {
    // Lays out the bar and the smaller list now, as the measurements below need the new sizes.
    this.redraw();
    const cell = this.members?.getSelectedCell();
    const scroller = this.members?.scroller;
    if (!cell || !scroller) return;
    // Height of the row's part below the visible area; vPosition is negative when scrolled down. A
    // row at 500 with a height of 60, scrolled by -100 in a view of 400, gives 60, so vPosition
    // becomes -160. Zero or less means that its lower edge is visible.
    const hidden = cell.y + cell.height + scroller.vPosition - scroller.height;
    if (hidden > 0) scroller.vPosition -= hidden;
  }

  private askAmount(kind: string): void {
    const network = this._network;
    if (!network) return;
    // Read before the picks are replaced, because the dialog needs them. The refresh then clears
    // the selection and hides the bar.
    const picked = this._picks.keepIn(network.membersList.toArray());
    this._picks = new Picks();
    this.refresh();
    this.interaction?.showDialog(PokerInteraction.clanTransfer(picked, network.details, kind));
  }

  private eventDialogTransferClan(answer: DialogAction): void {
    const network = this._network;
    // Other actions of the dialog, such as closing it, transfer nothing.
    if (!network || (answer.action !== SEND_OUT && answer.action !== CLAIM_BACK)) return;
    // The members may have changed while the dialog was open, so the answer is matched with the
    // current ones.
    const transfers = transfersOf(answer as DialogAction & TransferAnswer, network.membersList.source ?? []);
    // An amount of 0, for example, gives no transfers, and the dialog just closes.
    if (transfers.length) this.transfer(network, transfers);
    else this.interaction?.hideDialog(DIALOG_CLAN_TRANSFERS);
  }

  /**
   * Places the order before anything is sent. If it is refused, a warning appears, no request goes
   * out and the dialog stays open.
   */
  private transfer(network: ClanNetwork, transfers: ReturnType<typeof transfersOf>): void {
    const isAnswer = answersTransfers(transfers.length);
    if (!NetworkServices.networks.orders.place(`transfer ${this.clanId}`, network, isAnswer))
      return this.toast('order', MessageState.WARNING, ORDER_OPEN);
    // A second predicate, separate from the one given to the order, so that neither depends on how
    // often the other is called. It is set, like the lock, before the first request, so that the
    // answers find both ready.
    this._isLastTransfer = answersTransfers(transfers.length);
    this._opening.lock(WaitingType.WAITING_TYPE_FOR_ANSWER, 'Transfer');
    for (const [memberId, amount] of transfers) network.requestTransferMoney(memberId, amount);
    // Get the clan's new balance, which limits the next transfer.
    network.requestGetClanDetails();
    this.interaction?.hideDialog(DIALOG_CLAN_TRANSFERS);
  }
}
