import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import type { ArrayCollection } from '../../core/lists/ArrayCollection';
import type { BarCell } from './barItems';
import { ButtonsBar } from './ButtonsBar';

/** Page dots below a paged view. */
export class ListButtonsPanel extends ButtonsBar {
  positions = 0;

  get size(): number {
    return this._buttons.length;
  }

  override get selectedIndex(): number {
    return this._selectedIndex;
  }

  override set selectedIndex(value: number) {
    if (value === this._selectedIndex) return;
    this.positions = value;
    super.selectedIndex = value;
  }

  override get dataProvider(): ArrayCollection | null {
    return super.dataProvider;
  }

  override set dataProvider(value: ArrayCollection | null) {
    super.dataProvider = value;
    this.callEvent(SimpleCall.ADDED);
  }

  override configurate(): void {
    super.configurate();
    // If the list was set earlier, its dots exist only from now on.
    if (this.size) this.callEvent(SimpleCall.ADDED);
  }

  /** Highlights the dot of the current page, even if the bar isn't selectable. */
  override drawSelection(): void {
    for (const [index, cell] of this._buttons.entries()) cell.selected = index === this._selectedIndex;
  }

  override eventListenerTouch(type: string, cell: BarCell): void {
    super.eventListenerTouch(type, cell);
    if (this.positions === this._selectedIndex) return;
    this.positions = this._selectedIndex;
    this.callEvent(SimpleCall.SELECT);
  }
}

Interfaces.mark(ListButtonsPanel, 'IListSelector');
