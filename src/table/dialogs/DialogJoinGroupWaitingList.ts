/*
 * Takes the details of a group of tables, publishes the number of its tables for the layout and
 * hands the details back with the action for joining. The record flows from prepareForOpen through
 * update into _data, where getActionData reads it until prepareForClose clears it. If the choice
 * to remember is selected, joining or closing also writes the answer to the settings.
 */
import { Interfaces } from '../../core/events/Interfaces';
import { AppSettings } from '../../core/settings/AppSettings';
import { InGameSettings } from '../../core/settings/InGameSettings';
import { DataService } from '../../data/DataService';
import { Dialog, type ActionScope } from '../../dialogs/window/Dialog';
import type { OpenRecord } from '../../dialogs/window/IDialog';
import type { ActionData } from '../../display/objects/ActionSupport';
import { InteractionIds } from '../../net/vocabulary/views/InteractionIds';

interface GroupRecord extends OpenRecord {
  groupId?: string;
  /** Number of tables with a free position on their waiting list. */
  numbers?: number;
  tablePass?: string;
  uiReferrer?: string;
}

const JOIN = 'joinGroupWaitingList';

/** Offers the waiting lists of a group if its tables are full. Can store the answer. */
export class DialogJoinGroupWaitingList extends Dialog {
  static readonly TABLES_TO_JOIN = 'numTables';

  private _data: GroupRecord | undefined;

  override get id(): string {
    return InteractionIds.DIALOG_JOIN_GROUP_WAITING_LIST;
  }

  override prepareForOpen(record: GroupRecord): void {
    super.prepareForOpen(record);
    // Cleared at each opening, so that an answer is stored only if the player asks for it again.
    if (this.remember) this.remember.selected = false;
    this.update(record);
  }

  override prepareForClose(): void {
    super.prepareForClose();
    this._data = undefined;
  }

  override update(data: GroupRecord): void {
    this._data = data;
    // An update without this key leaves the published number as it was, although _data is replaced
    // as a whole.
    if ('numbers' in data)
      DataService.setData(
        DataService.join(this.getDataRoot(), DialogJoinGroupWaitingList.TABLES_TO_JOIN),
        data.numbers,
      );
  }

  override getActionData(data: ActionData): ActionData {
    if (data.action === JOIN && this._data) {
      const { groupId, numbers, tablePass: password, uiReferrer } = this._data;
      // The action calls the field password, the record tablePass.
      Object.assign(data, { groupId, numbers, password, uiReferrer });
    }
    return super.getActionData(data);
  }

  override processActionData(data: ActionData): ActionScope | Promise<ActionScope> {
    const { action } = data;
    // Joining stores true and closing stores false; other actions store nothing.
    if (this.remember?.selected && (action === JOIN || action === Dialog.ACTION_CLOSE))
      AppSettings.setRecord(InGameSettings.AUTO_JOIN_GROUP_WAITING_LIST_TEMPORARY, action === JOIN);
    return action === 'remember' ? 'internal' : super.processActionData(data);
  }

  private get remember() {
    return Interfaces.cast(this._elements.get('rememberChoice'), 'ISelectable');
  }
}
