/*
 * Keeps the selected flags of a group of controls in step with one index or a list of indices. A
 * press updates the index, and with multiSelect also the list; refreshSelection then writes the
 * result to the controls. Setting the selection from code ends in the same refresh but raises no
 * event. An optional data provider gives the controls their entries and decides which of them are
 * visible.
 */
import { EventCaller } from '../../core/events/EventCaller';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import type { IList } from '../../core/lists/IList';
import { MouseCall } from '../../display/objects/MouseCall';
import type { Selectable } from '../../framework/groups/elementMarkers';

let count = 0;

/** Manages a single or multiple selection among existing controls. Raises "select". */
export class SimpleSwitcher extends EventCaller {
  multiSelect = false;
  minSelected = 0;

  private readonly _selectorId = ++count;
  private readonly _touch: string;
  private _visible = true;
  private _dataProvider: IList | null = null;
  private _selectedIndices: number[] | null = null;

  constructor(
    private _items: readonly Selectable[],
    private _selectedIndex = 0,
    selectOnDown = false,
  ) {
    super();
    // The event type is kept so that removeListeners names the same one as addListeners.
    // multiSelect is still false here, so the first refresh selects just the control at the given
    // index.
    this._touch = selectOnDown ? MouseCall.DOWN : MouseCall.CLICK;
    this.addListeners();
    this.refreshSelection();
  }

  override toString(): string {
    return `[SimpleSwitcher: ${this._selectorId}]`;
  }

  override destructor(): void {
    super.destructor();
    // The listeners must be removed before the list of controls is emptied, because
    // removeListeners walks through that list.
    this.removeListeners();
    this._items = [];
    this._dataProvider = this._selectedIndices = null;
  }

  addListeners(): void {
    for (const item of this._items) item.addEvent(this._touch, this.eventListenerClick, this);
  }

  removeListeners(): void {
    for (const item of this._items) item.removeEvent(this._touch, this.eventListenerClick, this);
  }

  get items(): readonly Selectable[] {
    return this._items;
  }

  get visible(): boolean {
    return this._visible;
  }

  set visible(value: boolean) {
    if (value === this._visible) return;
    this._visible = value;
    if (this._dataProvider) this.showItems(this._items.length);
  }

  /** One entry for each control. A control with an empty entry is hidden. */
  get dataProvider(): IList | null {
    return this._dataProvider;
  }

  set dataProvider(value: IList | null) {
    this._dataProvider = value;
    this.showItems(value?.length ?? 0);
  }

  /** If several controls are selected, the one that was pressed last. */
  get selectedIndex(): number {
    return this._selectedIndex;
  }

  set selectedIndex(value: number) {
    if (value === this._selectedIndex) return;
    this._selectedIndex = value;
    this.refreshSelection();
  }

  get selectedIndices(): number[] | null {
    return this._selectedIndices;
  }

  set selectedIndices(value: readonly number[] | null) {
    // multiSelect must be set before this, otherwise the list stays null. addSelected drops
    // duplicates and indices out of range, so with three controls and no data provider [2, 2, 5]
    // becomes [2].
    this._selectedIndices = this.multiSelect && value ? [] : null;
    for (const index of value ?? []) this.addSelected(index);
    this.refreshSelection();
  }

  get selectedItem(): unknown {
    return this.entryAt(this._selectedIndex);
  }

  get selectedItems(): unknown[] | null {
    return this._selectedIndices?.map(index => this.entryAt(index)) ?? null;
  }

  eventListenerClick(_type: string, item: Selectable | null): void {
    if (!item) return;
    const index = this._items.indexOf(item);
    const changed = index !== this._selectedIndex;
    if (this.multiSelect) {
      // If there is no selection list yet, read it from the controls.
      const selected = (this._selectedIndices ??= this._items.flatMap((other, at) =>
        other.selected ? [at] : [],
      ));
      // With minSelected 1 and [0, 2] selected, a press on 2 leaves [0], and a further press on 0
      // keeps it. Both presses still move selectedIndex to the pressed control and raise the
      // event.
      if (!selected.includes(index)) this.addSelected(index);
      else if (selected.length > this.minSelected) this.removeSelected(index);
    }
    this._selectedIndex = index;
    this.refreshSelection();
    if (changed || this.multiSelect) this.callEvent(SimpleCall.SELECT);
  }

  refreshSelection(): void {
    const selected = this.multiSelect ? this._selectedIndices : [this._selectedIndex];
    // With multiSelect and no list yet, the controls keep their flags, from which the first press
    // then builds the list.
    if (!selected) return;
    for (const [index, item] of this._items.entries()) item.selected = selected.includes(index);
  }

  /**
   * Changes only the list, so refreshSelection must follow before the controls show it. Without a
   * list nothing happens.
   */
  addSelected(index: number): void {
    const known = index >= 0 && index < (this._dataProvider ?? this._items).length;
    if (known && !this._selectedIndices?.includes(index)) this._selectedIndices?.push(index);
  }

  removeSelected(index: number): void {
    this._selectedIndices &&= this._selectedIndices.filter(other => other !== index);
  }

  private entryAt(index: number): unknown {
    const entries = this._dataProvider;
    return entries && index >= 0 && index < entries.length ? entries.getItemAt(index) : null;
  }

  private showItems(length: number): void {
    // Controls past the given length are left as they are. With four controls and two entries, a
    // new data provider touches the first two, while a change of visible covers all four and hides
    // the last two, which have no entry.
    for (const [index, item] of this._items.slice(0, length).entries()) {
      if (Interfaces.check(item, 'IVisible')) item.visible = this._visible && this.entryAt(index) != null;
    }
  }
}

Interfaces.mark(SimpleSwitcher, 'IDataSelector', 'IVisible');
