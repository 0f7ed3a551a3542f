/*
 * Combines several selectors over one shared list into a range whose ends may not cross. A SELECT
 * from an end stores its index and runs checkInterval, which may move one other end. That end's
 * own SELECT then comes back through the same listener, so the range is reported after the last
 * move. selectedItems turns the stored indices into items for the users of the range.
 */
import { EventCaller } from '../../../core/events/EventCaller';
import { Interfaces } from '../../../core/events/Interfaces';
import { SimpleCall } from '../../../core/events/SimpleCall';
import type { IList } from '../../../core/lists/IList';
import { Filtration } from '../../../sessions/games/Filtration';
import { itemsOf } from '../../../sessions/games/Filtration.providers';
import { chosenItem, type Selector } from '../filterControls';

/**
 * An end whose item has ignoreReset takes no part in the ordering: it neither pushes other ends
 * nor is moved by them.
 */
const isFree = (end: Selector) => !!chosenItem(end)?.['ignoreReset'];

/**
 * Keeps the ends of a range in order. Both ends use the same list. It counts as an active filter, but adds
 * nothing to a request.
 */
export class SimpleIntervalSelector extends EventCaller {
  readonly filtrationType = Filtration.DATA_FILTER_INTERVAL;
  readonly multiSelect = false;
  readonly minSelected = 2;
  readonly maxSelected = 2;
  readonly selectedItem = undefined;
  private _selectedIndices: number[] = [];
  private _dataProvider: IList | null = null;
  private _enabled = true;

  constructor(
    private _ends: readonly Selector[],
    indices: readonly number[] = _ends.map(() => 0),
  ) {
    super();
    this.selectedIndices = indices;
    for (const end of _ends) end.addEvent(SimpleCall.SELECT, this.eventListenerSelect, this);
  }

  override destructor(): void {
    super.destructor();
    for (const end of this._ends) end.removeEvent(SimpleCall.SELECT, this.eventListenerSelect, this);
    this._ends = [];
    this._dataProvider = null;
  }

  get filtrationActive(): boolean {
    return this._selectedIndices.some(index => index !== 0);
  }

  getFiltrationValue(): unknown[] {
    return [];
  }

  get selectByDefault(): string {
    return '';
  }

  set selectByDefault(_value: string) {}

  resetToDefault(): void {
    this._selectedIndices = [0, 0];
  }

  get visible(): boolean {
    return this._ends.every(end => end.visible);
  }

  set visible(value: boolean) {
    for (const end of this._ends) end.visible = value;
  }

  get enabled(): boolean {
    return this._enabled;
  }

  set enabled(value: boolean) {
    this._enabled = value;
    if (this.checkInterval(0)) this.callEvent(SimpleCall.SELECT);
  }

  get dataProvider(): IList | null {
    return this._dataProvider;
  }

  set dataProvider(value: IList | null) {
    this._dataProvider = value;
    for (const end of this._ends) end.dataProvider = value;
    this.showIndices();
  }

  /**
   * One index can't describe a range, so this is -1 and writes are ignored. Use selectedIndices
   * instead.
   */
  get selectedIndex(): number {
    return -1;
  }

  set selectedIndex(_value: number) {}

  get selectedIndices(): number[] {
    return this._selectedIndices;
  }

  set selectedIndices(value: readonly number[] | null) {
    // Copied, because eventListenerSelect later writes into this array and must not change the
    // caller's. Null gives an empty list, which showIndices shows as index 0 at each end.
    this._selectedIndices = [...(value ?? [])];
    if (this.checkInterval(0)) this.showIndices();
  }

  /**
   * Returns one item for each end. "all" means the lowest value at the first end, and the highest at the
   * others.
   */
  get selectedItems(): unknown[] | null {
    const items = itemsOf(this._dataProvider);
    if (!items.length) return null;
    return this._selectedIndices.map((index, place) => {
      const item = items[index] ?? items.at(-1)!;
      // An index outside the list falls back to the last item. For an "all" item with min 1 and
      // max 9, the first end gives { value: 1 } and the second { value: 9 }.
      return item.value === Filtration.ALL ? { value: item[place ? 'max' : 'min'] } : item;
    });
  }

  private showIndices(): void {
    for (const [place, end] of this._ends.entries()) end.selectedIndex = this._selectedIndices[place] ?? 0;
  }

  /**
   * If the changed end has passed another one, moves that one, too. The moved end then raises its own event.
   * Returns true if nothing was moved.
   */
  private checkInterval(place: number): boolean {
    const changed = this._ends[place];
    if (!changed || isFree(changed)) return true;
    // The sign turns both directions into one test: ends before the changed one may not be higher,
    // and ends after it may not be lower.
    const sides = [
      [this._ends.slice(0, place), 1],
      [this._ends.slice(place + 1), -1],
    ] as const;
    for (const [ends, sign] of sides) {
      let bound = changed.selectedIndex;
      for (const end of ends) {
        // If the first end goes to 5 while the second is at 3, -1 * (3 - 5) = 2 is positive, so
        // the second is moved to 5. Equal indices give 0 and are allowed.
        if (sign * (end.selectedIndex - bound) > 0 && !isFree(end)) {
          end.selectedIndex = bound;
          end.callEvent(SimpleCall.SELECT);
          return false;
        }
        bound = end.selectedIndex;
      }
    }
    return true;
  }

  private eventListenerSelect(_type: string, end: Selector): void {
    const place = this._ends.indexOf(end);
    if (place < 0) return;
    this._selectedIndices[place] = end.selectedIndex;
    // False means that another end was moved and has raised SELECT itself, so raising it here as
    // well would report one change twice.
    if (this.checkInterval(place) && this._enabled) this.callEvent(SimpleCall.SELECT);
  }
}

Interfaces.mark(
  SimpleIntervalSelector,
  'IDataFilter',
  'ISelectorWithDefaults',
  'IMultiSelector',
  'IVisible',
  'IEnableElement',
  'IDataSelector',
);
