import { EventCaller } from '../events/EventCaller';
import { Interfaces } from '../events/Interfaces';
import { SimpleCall } from '../events/SimpleCall';
import { ObjectUtils } from '../utils/ObjectUtils';
import type { IList } from './IList';
import { Sort } from './Sort';

/**
 * Observable list for lists and grids. It shows its source or, after a refresh with a filter or a sort, a
 * view of it. All indexes refer to what it shows. Raises "change" after every change, without details.
 */
export class ArrayCollection<T = any> extends EventCaller implements IList<T> {
  protected _source: T[] | null = null;
  protected _localIndex: T[] | null = null;
  protected _filterFunction: ((item: T) => boolean) | null = null;
  protected _sort: Sort | null = null;
  private _lockedExternal = false;
  private _lockedInternal = false;
  /** True if a "change" is waiting for the list to be unlocked. */
  private _changed = false;
  /** Below 0 during a batch. */
  private _dispatchEvents = 0;

  constructor(source: T[] | null = null) {
    super();
    this.disableEvents();
    this.source = source ?? [];
    this.enableEvents();
  }

  override toString(): string {
    return '[- ArrayCollection -]';
  }

  override destructor(): void {
    this._source = this._localIndex = null;
    super.destructor();
  }

  get length(): number {
    return this.shown.length;
  }

  /** The list itself, not a copy. Direct changes to it may stay invisible until the next refresh. */
  get source(): T[] | null {
    return this._source;
  }

  set source(value: T[] | null) {
    const old = this._source;
    if (value === old) return;
    this._source = value;
    if (old?.length || value?.length) this.reset();
    this.callEvent(SimpleCall.CHANGE);
  }

  get locked(): boolean {
    return this._lockedExternal || this._lockedInternal;
  }

  /** Applied at the next refresh, like the sort. */
  get filterFunction(): ((item: T) => boolean) | null {
    return this._filterFunction;
  }

  set filterFunction(value: ((item: T) => boolean) | null) {
    this._filterFunction = value;
    this.callEvent('filterFunctionChanged');
  }

  get sort(): Sort | null {
    return this._sort;
  }

  set sort(value: Sort | null) {
    this._sort = value;
    this.callEvent('sortChanged');
  }

  /** While the list is locked, "change" waits for `unlock` and other events are dropped. */
  override callEvent(type: string, data: unknown = null): void {
    if (!this.locked) super.callEvent(type, data);
    else if (type === SimpleCall.CHANGE) this._changed = true;
  }

  lock(): void {
    this._lockedExternal = true;
  }

  unlock(): void {
    this._lockedExternal = false;
    this.refreshIfChanged();
  }

  enableEvents(): void {
    this._dispatchEvents = Math.min(this._dispatchEvents + 1, 0);
  }

  disableEvents(): void {
    this._dispatchEvents--;
  }

  reset(): void {
    this.internalRefresh(false);
    this.callEvent(SimpleCall.RESET);
  }

  refresh(): boolean {
    this.internalRefresh(true);
    return true;
  }

  toArray(): T[] {
    return this.shown.slice();
  }

  getItemAt(index: number): T {
    if (index < 0 || index >= this.length) throw new Error('Out of bounds');
    return this.shown[index]!;
  }

  /** Replaces an item, unless the new one has the same value. Returns the source. */
  setItemAt(item: T, index: number): T[] {
    if (index < 0 || !this._source || index >= this.length) throw new Error('out of bounds');
    const old = this.shown[index]!;
    let position = this._localIndex ? this._source.indexOf(old) : index;
    if (position < 0) position = this._source.findIndex(other => ObjectUtils.isEqual(other, old));
    if (position < 0) {
      throw new Error(`ArrayCollection, setItemAt: the element at localIndex[${index}] is not in the source`);
    }
    if (!ObjectUtils.isEqual(this._source[position], item)) {
      this._source[position] = item;
      this._changed = true;
      this.internalRefresh(false);
      this.callEvent(SimpleCall.CHANGE);
    }
    return this._source;
  }

  /** Replaces an item in the source without any event. Returns the removed items. */
  replaceItemAt(item: T, index: number): T[] {
    if (index < 0 || !this._source || index >= this.length) throw new Error('out of bounds');
    const position = this._localIndex ? this._source.indexOf(this._localIndex[index]!) : index;
    return position < 0 ? [] : this._source.splice(position, 1, item);
  }

  addItem(item: T): void {
    this.addItemAt(item, this.length);
  }

  addItemAt(item: T, index: number): void {
    const { _source: source, _localIndex: view } = this;
    if (index < 0 || !source || index > this.length) throw new Error('Out of bounds');
    let position = index;
    if (view) {
      const next =
        this._filterFunction && !this._sort && index < view.length ? source.indexOf(view[index]!) : -1;
      position = next < 0 ? source.length : next;
    }
    source.splice(position, 0, item);
    this.addItemsToView([item], position);
  }

  addAll(other: IList<T>): void {
    this.addAllAt(other, this.length);
  }

  addAllAt(other: IList<T>, index: number): void {
    const { length } = other;
    if (!length) return;
    this.disableEvents();
    try {
      for (let i = 0; i < length; i++) {
        const before = this.length;
        this.addItemAt(other.getItemAt(i), index);
        // Items that the filter rejects take no position.
        if (this.length > before) index++;
      }
    } finally {
      this.enableEvents();
    }
    this.callEvent(SimpleCall.CHANGE);
  }

  getItemIndex(item: T): number {
    const view = this._localIndex;
    if (!view || !this._sort || this._filterFunction) return this.shown.indexOf(item);
    const first = this.findItem(item, Sort.FIRST_INDEX_MODE);
    if (first < 0) return -1;
    const last = this.findItem(item, Sort.LAST_INDEX_MODE);
    for (let i = first; i <= last; i++) if (view[i] === item) return i;
    return -1;
  }

  /** Finds an item, or values of the first sort fields, in the sorted view. */
  findItem(values: unknown, mode: string, insertionIndex = false): number {
    if (!this._sort || !this._localIndex) throw new Error('Not found');
    try {
      return this._sort.findItem(this._localIndex, values, mode, insertionIndex);
    } catch {
      return -1;
    }
  }

  removeItem(item: T): boolean {
    const index = this.getItemIndex(item);
    if (index < 0) return false;
    this.removeItemAt(index);
    return true;
  }

  /** Removes an item. Raises "change" twice: while the view still has the item, and afterwards. */
  removeItemAt(index: number): T {
    if (index < 0 || index >= this.length) throw new Error('Range error');
    const item = this.shown[index]!;
    const position = this._localIndex ? this._source!.indexOf(item) : index;
    if (position >= 0) this._source!.splice(position, 1);
    this.internalDispatchEvent();
    this.removeItemsFromView([item], index);
    return item;
  }

  removeAll(): void {
    this._lockedInternal = true;
    if (this._source?.length) {
      this._source.length = 0;
      if (this._localIndex) this._localIndex.length = 0;
      this.internalDispatchEvent();
    }
    this._lockedInternal = false;
    this.refreshIfChanged();
  }

  protected get shown(): readonly T[] {
    return this._localIndex ?? this._source ?? [];
  }

  protected internalDispatchEvent(): void {
    if (this._dispatchEvents >= 0) this.callEvent(SimpleCall.CHANGE);
  }

  protected internalRefresh(notify: boolean): void {
    if (this._sort || this._filterFunction) {
      this.populateLocalIndex();
      if (this._filterFunction) this._localIndex = this._localIndex!.filter(this._filterFunction);
      if (this._sort) {
        this._sort.sort(this._localIndex!);
        notify = true;
      }
    } else this._localIndex = null;
    if (notify) this.callEvent(SimpleCall.CHANGE);
  }

  protected populateLocalIndex(): void {
    this._localIndex = this._source?.slice() ?? [];
  }

  /** Returns the position of the item in the view, or -1 if there were several items. */
  protected addItemsToView(items: readonly T[], position: number, notify = true): number {
    const view = this._localIndex;
    let place = view ? -1 : position;
    let added = view ? 0 : items.length;
    for (const item of view ? items : []) {
      if (this._filterFunction && !this._filterFunction(item)) continue;
      if (this._sort) place = this.findItem(item, Sort.ANY_INDEX_MODE, true);
      else place = this._filterFunction ? this.getFilteredItemIndex(item) : view!.length;
      if (place < 0) continue;
      view!.splice(place, 0, item);
      added++;
    }
    if (notify && added) this.callEvent(SimpleCall.CHANGE);
    return view && items.length > 1 ? -1 : place;
  }

  protected removeItemsFromView(items: readonly T[], index: number): void {
    const view = this._localIndex;
    let removed = !view;
    for (const item of view ? items : []) {
      // A listener may have changed the view in the meantime.
      const place = view![index] === item ? index : view!.indexOf(item);
      if (place < 0) continue;
      view!.splice(place, 1);
      removed = true;
    }
    if (removed) this.callEvent(SimpleCall.CHANGE);
  }

  /** Returns the position in the unsorted view that keeps the order of the source. */
  protected getFilteredItemIndex(item: T): number {
    const source = this._source!;
    const position = source.indexOf(item);
    if (!this._filterFunction) return position;
    for (let i = position - 1; i >= 0; i--) {
      if (!this._filterFunction(source[i]!)) continue;
      const place = this._localIndex!.indexOf(source[i]!);
      if (place >= 0) return place + 1;
    }
    return 0;
  }

  private refreshIfChanged(): void {
    if (!this._changed) return;
    this._changed = false;
    this.refresh();
  }
}

Interfaces.mark(ArrayCollection, 'IComplexData', 'IList');
