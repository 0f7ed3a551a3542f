/*
 * Links a two-state control to a list index in both directions. Writing selectedIndex sets the
 * toggle, and a SELECT from the toggle updates the index and is passed on as this object's own
 * event. selectedItem then looks the index up in the list.
 */
import { EventCaller } from '../../../core/events/EventCaller';
import { Interfaces, type IEventCaller } from '../../../core/events/Interfaces';
import { SimpleCall } from '../../../core/events/SimpleCall';
import type { IList } from '../../../core/lists/IList';
import { itemsOf } from '../../../sessions/games/Filtration.providers';

interface Toggle extends IEventCaller {
  selected: boolean;
  visible: boolean;
}

/** Turns a toggle into a filter. The first item of its list means off, the second means on. */
export class SimpleDataSelector extends EventCaller {
  dataProvider: IList | null = null;
  private _selectedIndex = 0;
  private _visible = true;

  constructor(
    private readonly _item: Toggle,
    index = 0,
  ) {
    super();
    _item.addEvent(SimpleCall.SELECT, this.eventListenerSelect, this);
    this.selectedIndex = index;
  }

  override destructor(): void {
    super.destructor();
    this._item.removeEvent(SimpleCall.SELECT, this.eventListenerSelect, this);
    this.dataProvider = null;
  }

  get selectedIndex(): number {
    return this._selectedIndex;
  }

  set selectedIndex(value: number) {
    this._selectedIndex = value;
    // The index is stored first, so if the toggle answers with SELECT, the listener can compare it
    // with the new value.
    this._item.selected = value > 0;
  }

  get selectedItem(): unknown {
    return itemsOf(this.dataProvider)[this._selectedIndex];
  }

  get visible(): boolean {
    return this._visible;
  }

  set visible(value: boolean) {
    if (value !== this._visible) this._item.visible = this._visible = value;
  }

  private eventListenerSelect(): void {
    const index = Number(this._item.selected);
    // Turning the toggle on from index 0 gives Number(true) = 1 and raises SELECT; an unchanged
    // index stays silent.
    if (index === this._selectedIndex) return;
    this._selectedIndex = index;
    this.callEvent(SimpleCall.SELECT);
  }
}

Interfaces.mark(SimpleDataSelector, 'IDataSelector', 'IVisible');
