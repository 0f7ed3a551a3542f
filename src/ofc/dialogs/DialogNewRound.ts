/*
 * Holds what the dialog for a new round needs regardless of its look: the countdown, the refresh
 * after a balance change and the data of the answer. `prepareForOpen` starts the countdown, has
 * the subclass fill the elements through `setNewRound`, and then listens to the balance. Closing
 * and destroying both undo this. If the countdown ends first, the dialog sends the action
 * 'timeout' itself.
 */
import { FieldTimer } from '../../controls/labels/FieldTimer';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Subscriptions } from '../../core/events/Subscriptions';
import type { ActionData } from '../../display/objects/ActionSupport';
import { Dialog } from '../../dialogs/window/Dialog';
import { InteractionIds } from '../../net/vocabulary/views/InteractionIds';
import type { TargetBalance } from '../../sessions/balance/TargetBalance';
import type { Change } from '../../sessions/table/state/records';
import { TableDialog, type TableRecord } from '../../table/dialogs/TableDialog';

export interface NewRoundRecord extends TableRecord {
  balance?: TargetBalance;
  roundInfo?: Change<'getRoundInfo'>;
  inGameBalance?: number;
  autoStart?: boolean;
  time?: number;
  startTime?: number;
  currentTime?: number;
}

/**
 * Asks the player to post the cap for the next open-face round. Open while the server waits for the answer.
 */
export abstract class DialogNewRound extends TableDialog {
  private readonly _whileOpen = new Subscriptions(this);

  override get id(): string {
    return InteractionIds.DIALOG_NEW_ROUND;
  }

  /** Always true, because playing costs the cap. */
  override get answersForGood(): boolean {
    return true;
  }

  /** Closes the dialog, which means that the player sits out. They can sit in again. */
  override back(): void {
    if (this.clickable) void this.generateActionEvent(Dialog.ACTION_CLOSE);
    super.back();
  }

  /**
   * Runs on opening and again on each balance change, so it must set every element that an earlier
   * call may have changed.
   */
  protected abstract setNewRound(record: NewRoundRecord): void;

  override destructor(): void {
    this._whileOpen.clear();
    this.stopCountdown();
    super.destructor();
  }

  override prepareForOpen(record: NewRoundRecord): void {
    const { time = 0, startTime = 0, currentTime = 0 } = record;
    super.prepareForOpen(record);
    this.title = `{locale|STR_DLG_NEWROUND_HEADER} - {wallet|${this._details?.mode}|shortName}`;
    // Removes the listener of an earlier opening, so that it is not added twice.
    this.stopCountdown();
    // Without a time there is no countdown, and the dialog sends no 'timeout'.
    if (time > 0) {
      this.timer?.addEvent(SimpleCall.COMPLETE, this.eventListenerTimeOut, this);
      this.timer?.setDelay(time, startTime, currentTime);
    }
    this.setNewRound(record);
    this._whileOpen.clear();
    // Update the dialog after a deposit.
    this._whileOpen.on(record.balance, {
      // The record still has the `autoStart` from the opening. Reading the checkbox here keeps the
      // player's choice, because `setNewRound` writes it back.
      [SimpleCall.CHANGE]: () => this.setNewRound({ ...record, autoStart: !!this.remember?.selected }),
    });
  }

  override prepareForClose(): void {
    super.prepareForClose();
    this._whileOpen.clear();
    this.stopCountdown();
  }

  override getActionData(data: ActionData): ActionData {
    // The choice goes along only with 'play'. Other answers, such as closing, leave
    // `saveAutoNewRound` as it is.
    if (data.action === 'play') data.saveAutoNewRound = !!this.remember?.selected;
    return super.getActionData(data);
  }

  protected get remember() {
    return Interfaces.cast(this._elements.get('remember'), 'ISelectable');
  }

  private get timer(): FieldTimer | undefined {
    return this.element('timer', FieldTimer);
  }

  private stopCountdown(): void {
    // The listener goes first, so that stopping the timer cannot count as a timeout.
    this.timer?.removeEvent(SimpleCall.COMPLETE, this.eventListenerTimeOut, this);
    this.timer?.stopDelay();
  }

  private eventListenerTimeOut(): void {
    // One countdown gives at most one 'timeout'.
    this.timer?.removeEvent(SimpleCall.COMPLETE, this.eventListenerTimeOut, this);
    void this.generateActionEvent('timeout');
  }
}
