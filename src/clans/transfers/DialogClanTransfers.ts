/*
 * Lets a player choose clan members and an amount of chips, and passes that choice on with the
 * send or claim action. Opening the dialog lists the members that it gets, with all of them
 * selected. After that, a tap on a member, the claim-all toggle or typing changes the same few
 * fields, `affordable` limits the amount where one is needed, and `draw` brings labels, buttons
 * and selection in line. `getActionData` reads these fields for the answer.
 */
import { TButton } from '../../controls/buttons/TButton';
import { TextInput } from '../../controls/inputs/TextInput';
import { List } from '../../controls/lists/List';
import { AppInfo } from '../../core/environment/AppInfo';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import { BigMath } from '../../core/math/BigMath';
import { typedAmount } from '../../core/math/typedAmount';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { Dialog } from '../../dialogs/window/Dialog';
import type { ActionScope } from '../../dialogs/window/Dialog';
import type { OpenRecord } from '../../dialogs/window/IDialog';
import { letTapPass } from '../../display/input/letTapPass';
import type { ActionData } from '../../display/objects/ActionSupport';
import { showElements } from '../../framework/components/showElements';
import { InteractionIds } from '../../net/vocabulary/views/InteractionIds';
import { PokerActions } from '../../net/vocabulary/views/PokerActions';
import { balanceOf, type MemberRow } from '../../sessions/clan/records';
import { fillLabels } from '../parts';
import { affordable, largestClaim } from './amounts';
import { Picks } from './Picks';

const { SEND_OUT, CLAIM_BACK, ACTION_OK } = InteractionIds;

/**
 * Without members the list is empty. Any `typeTransfer` other than `SEND_OUT`, even a missing one,
 * means claiming back.
 */
interface TransferRecord extends OpenRecord {
  memberForTransfer?: readonly MemberRow[];
  clanData?: INode;
  typeTransfer?: string;
}

/** Asks for the amount to send to each selected member, or to claim from them. Returns a `TransferAnswer`. */
export class DialogClanTransfers extends Dialog {
  private _rows: readonly MemberRow[] = [];
  private _picks = new Picks();
  private _sendsOut = true;
  private _claimAll = false;
  /**
   * NaN means unknown: `affordable` then lets the amount through, and the label shows 0.
   */
  private _clanBalance = NaN;
  private _amount = 0;

  override get id(): string {
    return InteractionIds.DIALOG_CLAN_TRANSFERS;
  }

  override configurateDialog(): void {
    this.input?.addEvent(SimpleCall.CHANGE, this.takeAmount, this);
    this.input?.addEvent(SimpleCall.CANCEL, this.writeAmount, this);
    this.input?.addEvent(SimpleCall.COMPLETE, this.pressMain, this);
  }

  override prepareForOpen(record: TransferRecord): void {
    super.prepareForOpen(record);
    this._rows = record.memberForTransfer ?? [];
    this._picks = new Picks(this._rows);
    this._sendsOut = record.typeTransfer === SEND_OUT;
    this._clanBalance = XPath.number(record.clanData, '@balance');
    this.title = this._sendsOut
      ? '{locale|STR_CLAN_DIALOG_TRANSFER_ACTION_SEND_OUT}'
      : '{locale|STR_CLAN_DIALOG_TRANSFER_ACTION_CLAIM_BACK}';
    // Names the button that `draw` enables and labels with the total, so it must be set before
    // `setClaimAll` draws below.
    this.mainActionOwner = this._sendsOut ? 'buttonSendOut' : 'buttonClaimBack';
    const { list } = this;
    // Keeps the order of `_rows`, because `draw` selects list entries by their position there.
    if (list) list.dataProvider = new ArrayCollection([...this._rows]);
    this.setClaimAll(false);
  }

  override getActionData(data: ActionData): ActionData {
    // Other actions get no transfer data. When everything is claimed, `amount` is left out, and
    // `transfersOf` uses each member's balance instead.
    if (data.action === SEND_OUT || data.action === CLAIM_BACK) {
      data['selectedToTransfer'] = this.picked;
      if (data.action === CLAIM_BACK) data['claimAll'] = this._claimAll;
      if (!this._claimAll) data['amount'] = this.amountText;
    }
    return super.getActionData(data);
  }

  override processActionData(data: ActionData): ActionScope | Promise<ActionScope> {
    if (data.action === PokerActions.LOBBY_SELECT_CLAN_MEMBER) this.pick(this.list?.selectedItem);
    else if (data.action === 'claimAll') this.setClaimAll(!this._claimAll);
    else if (data.action === ACTION_OK) this.close();
    return super.processActionData(data);
  }

  private get list(): List | undefined {
    return this.element('membersList', List);
  }

  private get input(): TextInput | undefined {
    return this.element('amountInput', TextInput);
  }

  private get picked(): MemberRow[] {
    return this._picks.keepIn(this._rows);
  }

  /**
   * A lowered amount also replaces the text in the field, so deselecting the member again doesn't
   * bring the higher amount back.
   */
  private pick(row: MemberRow | null): void {
    if (row) this._picks.toggle(row);
    // The amount may be too high for the members that are selected now.
    if (this._claimAll) this.draw();
    else this.takeAmount();
  }

  /**
   * Switching in either direction forgets the typed amount. The field is empty and disabled while
   * everything is claimed, and starts from 0 otherwise.
   */
  private setClaimAll(value: boolean): void {
    this._claimAll = value;
    this._amount = 0;
    if (this.input) Object.assign(this.input, { text: value ? '' : '0', enabled: !value });
    const toggle = Interfaces.cast(this._elements.get('claimAll'), 'ISelectable');
    if (toggle) toggle.selected = value;
    this.draw();
  }

  /** Reads the amount. Keeps unfinished numbers such as "12." or "1,000.5" as typed. */
  private takeAmount(): void {
    const { input } = this;
    if (!input) return;
    const typed = typedAmount(input.text);
    // Sending 40 to each of 3 members from a balance of 100 would need 120, so the amount becomes
    // 33. Claiming 100 from members who have 50 and 80 gives 50, the lowest balance.
    this._amount = affordable(typed, this._sendsOut, this.picked, this._clanBalance);
    // Rewrites the text if the amount was limited, or if the text is empty or has needless leading
    // zeros, such as "007". "0.5" passes the pattern.
    if (this._amount !== typed || !/^(0|[1-9].*|0[.,].*)$/.test(input.text)) this.writeAmount();
    if (typed > this._amount) {
      // Closes a phone's keyboard. On a computer, the player may want to correct the amount.
      if (AppInfo.handheld) input.unfocus();
      // The player may press Enter now, and mean the amount that they typed.
      letTapPass(this);
    }
    this.draw();
  }

  /**
   * Must have no exponent: `transfersOf` accepts only digits and dots, so an amount such as
   * "1e+21" would request nothing.
   */
  private get amountText(): string {
    return BigMath.big(this._amount).toFixed();
  }

  private writeAmount(): void {
    if (this.input && !this._claimAll) this.input.text = this.amountText;
  }

  private draw(): void {
    const { picked, list, _sendsOut: sendsOut, _claimAll: claimAll } = this;
    // The main button shows this total: 25 for each of 3 members gives 75, and claiming everything
    // from balances of 10, 20 and 30 gives 60.
    const total = claimAll
      ? picked.reduce((sum, row) => BigMath.sum(sum, balanceOf(row)), 0)
      : BigMath.multiply(this._amount, picked.length);
    if (list) list.selectedIndices = picked.map(row => this._rows.indexOf(row));
    const button = this.element(this.mainActionOwner, TButton);
    if (button) button.enabled = picked.length > 0 && (claimAll || this._amount > 0);
    fillLabels(this, {
      [this.mainActionOwner]: total,
      countPlayers: picked.length,
      amountSelectedPlayers: largestClaim(picked),
      clanBalance: this._clanBalance || 0,
    });
    showElements(this, {
      buttonSendOut: sendsOut,
      'buttonClaimBack|claimAll': !sendsOut,
      amountSelectedPlayers: !sendsOut && picked.length > 0,
      countPlayers: !claimAll,
    });
  }
}
