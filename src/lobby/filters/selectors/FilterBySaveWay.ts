/*
 * Holds a selection over a list, with no control behind it, so changes come from outside code
 * alone. Single mode reads the item through selectedIndex, while multiple mode goes through
 * selectedIndices. No setter here raises an event. Set multiSelect and dataProvider before
 * selectedIndices, because its setter reads both.
 */
import { EventCaller } from '../../../core/events/EventCaller';
import { Interfaces } from '../../../core/events/Interfaces';
import type { IList } from '../../../core/lists/IList';
import { itemsOf } from '../../../sessions/games/Filtration.providers';

/** Selector without a control. It contains the value that another screen has stored. */
export class FilterBySaveWay extends EventCaller {
  dataProvider: IList | null = null;
  selectedIndex = 0;
  minSelected = 0;
  visible = true;
  private _multiSelect = false;
  private _selectedIndices: number[] | null = [0];

  override destructor(): void {
    super.destructor();
    this.dataProvider = null;
  }

  get multiSelect(): boolean {
    return this._multiSelect;
  }

  set multiSelect(value: boolean) {
    if (value === this._multiSelect) return;
    this._multiSelect = value;
    this._selectedIndices = null;
  }

  get selectedIndices(): number[] | null {
    return this._selectedIndices;
  }

  set selectedIndices(value: readonly number[] | null) {
    const count = this.dataProvider?.length ?? 0;
    // Null stands for no multiple selection, in single mode or for an empty value. Duplicates and
    // indices outside the list are dropped: [2, 2, 7] with three items becomes [2].
    this._selectedIndices =
      this._multiSelect && value?.length
        ? [...new Set(value)].filter(index => index >= 0 && index < count)
        : null;
  }

  get selectedItem(): unknown {
    return itemsOf(this.dataProvider)[this.selectedIndex];
  }

  get selectedItems(): unknown[] {
    const items = itemsOf(this.dataProvider);
    return (this._selectedIndices ?? []).flatMap(index => items[index] ?? []);
  }
}

Interfaces.mark(FilterBySaveWay, 'IMultiSelector', 'IDataSelector', 'IVisible');
