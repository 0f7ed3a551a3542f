/*
 * Asks for confirmation before the player leaves a table, and adapts the text, the accept button
 * and a check box to the record. The box is visible only if the player is on at least one waiting
 * list. On "ok", getActionData adds its state to the action and processActionData stores it for
 * the next opening.
 */
import { CheckBox } from '../../controls/buttons/CheckBox';
import { Interfaces } from '../../core/events/Interfaces';
import { AppSettings } from '../../core/settings/AppSettings';
import { InGameSettings } from '../../core/settings/InGameSettings';
import { ClientPermissions } from '../../data/ClientPermissions';
import { Permissions } from '../../data/Permissions';
import { Dialog, type ActionScope } from '../../dialogs/window/Dialog';
import type { OpenRecord } from '../../dialogs/window/IDialog';
import type { ActionData } from '../../display/objects/ActionSupport';
import { InteractionIds } from '../../net/vocabulary/views/InteractionIds';

interface LeaveRecord extends OpenRecord {
  waitingListEntries?: number;
  showRematchWarn?: boolean;
  /** Warning about what the player loses after leaving the seat. */
  loss?: string;
}

/**
 * One name for three things that must agree: the element of the check box, the action it raises
 * and the key in the data of "ok".
 */
const LEAVE_LISTS = 'leaveWaitingList';
const QUESTION = '{locale|STR_QST_CONFIRM_LEAVE_TABLE}';

/**
 * Puts the loss first, if there is one. With 2 lists and the permission, the question follows and
 * then a line with the number 2. Without the permission, a text about the lists replaces the
 * question, and the rematch warning may come before it.
 */
function messageOf({ waitingListEntries: lists = 0, showRematchWarn, loss }: LeaveRecord): string {
  const warning = loss ? `${loss}\n` : '';
  if (lists > 0 && ClientPermissions.checkPermission(Permissions.ORVANE_FEATURES_CLIENT_TABLE_GROUP_VIEW)) {
    const waiting = `{locale|{numString|STR_WARN_LEAVE_TABLE_WAITING_LIST_GROUP|${lists}}|${lists}}`;
    return `${warning}${QUESTION}\n${waiting}`;
  }
  const rematch = showRematchWarn ? '{locale|STR_WARN_REMATCH}\n' : '';
  return warning + rematch + (lists > 0 ? '{locale|STR_WARN_LEAVE_TABLE_WAITING_LIST}' : QUESTION);
}

/** Confirms that the player wants to leave the table, and asks whether to leave the waiting lists, too. */
export class DialogLeaveTable extends Dialog {
  override get id(): string {
    return InteractionIds.DIALOG_LEAVE_TABLE;
  }

  override prepareForOpen(record: LeaveRecord): void {
    super.prepareForOpen(record);
    const { box } = this;
    if (box) {
      // A missing count is taken as 0. The methods for actions read this visibility later instead
      // of the record.
      box.visible = (record.waitingListEntries ?? 0) > 0;
      box.selected = AppSettings.boolean(InGameSettings.LEAVE_WAITING_LIST_LAST_CHOICE, true);
    }
    const accept = Interfaces.cast(this.buttonAccept, 'ISkinned');
    if (accept) accept.skin = record.loss ? 'buttonDanger' : 'buttonPrimary';
    const message = Interfaces.cast(this._elements.get('message'), 'IComplexLabel');
    if (message) message.labelFormat = messageOf(record);
  }

  override getActionData(data: ActionData): ActionData {
    // The result is a boolean in each case: false if the box is hidden or absent, whatever its
    // selection.
    if (data.action === 'ok') data[LEAVE_LISTS] = !!this.box?.visible && this.box.selected;
    return super.getActionData(data);
  }

  override processActionData(data: ActionData): ActionScope | Promise<ActionScope> {
    // A hidden box must not overwrite the stored choice, because the player had no chance to
    // change it.
    if (data.action === 'ok' && this.box?.visible)
      AppSettings.setRecord(InGameSettings.LEAVE_WAITING_LIST_LAST_CHOICE, this.box.selected);
    return data.action === LEAVE_LISTS ? 'internal' : super.processActionData(data);
  }

  private get box(): CheckBox | undefined {
    return this.element(LEAVE_LISTS, CheckBox);
  }
}
