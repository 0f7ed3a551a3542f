/*
 * Offers the hours by which a private table can be extended, and turns the selected position back
 * into hours for "ok". prepareForOpen keeps the hours in _hours in the same order as in the
 * selector, because getActionData looks them up by index.
 */
import { Interfaces } from '../../core/events/Interfaces';
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import { Dialog } from '../../dialogs/window/Dialog';
import type { OpenRecord } from '../../dialogs/window/IDialog';
import type { ActionData } from '../../display/objects/ActionSupport';
import { InteractionIds } from '../../net/vocabulary/views/InteractionIds';
import type { Change } from '../../sessions/table/state/records';

/** Lets the owner of a private table extend it ("ok") or close it ("delete"). */
export class DialogManageTable extends Dialog {
  private _hours: readonly number[] = [];

  override get id(): string {
    return InteractionIds.DIALOG_MANAGE_TABLE;
  }

  override prepareForOpen(record: OpenRecord & { config?: Change<'getTableConfig'> }): void {
    super.prepareForOpen(record);
    const { selector } = this;
    const hours = (this._hours = record.config?.expirationValues ?? []);
    const extend = Interfaces.cast(this._elements.get('buttonExtend'), 'IButton');
    // With an empty list there is no value that "ok" could send.
    if (extend) extend.enabled = hours.length > 0;
    if (!selector) return;
    selector.dataProvider = new ArrayCollection(
      hours.map(value => ({ labelFormat: `${value} {locale|STR_HOURS}`, value })),
    );
    // A value that isn't listed, or NaN for a missing one, gives -1 and so selects the first
    // entry. With hours 1, 2, 4 and 4 selected, the index is 2.
    selector.selectedIndex = Math.max(hours.lastIndexOf(record.config?.expirationSelected ?? NaN), 0);
  }

  override getActionData(data: ActionData): ActionData {
    if (data.action === 'ok') data['value'] = this._hours[this.selector?.selectedIndex ?? 0];
    return super.getActionData(data);
  }

  private get selector() {
    return Interfaces.cast(this._elements.get('selector'), 'IDataSelector');
  }
}
