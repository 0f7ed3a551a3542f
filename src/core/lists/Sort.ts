import { EventCaller } from '../events/EventCaller';
import { Interfaces } from '../events/Interfaces';
import { ArrayUtils, type Comparison } from './ArrayUtils';
import { SortField } from './SortField';

declare module '../events/Interfaces' {
  interface Markers {
    ISort: Sort;
  }
}

/** Compares two items by the first `count` fields. */
type Order = (a: unknown, b: unknown, count?: number) => number;

interface Plan {
  readonly order: Order;
  /** Flags for `sortArrayOn`, if it can do the sorting. */
  readonly options?: readonly number[];
  /** False while a field has no value in any item, because its type is still unknown. */
  readonly settled: boolean;
}

type CustomComparison = (a: any, b: any, fields?: readonly SortField[] | null) => number;

/** Sorts a list by fields or by a custom comparison, and finds positions in the sorted list. */
export class Sort extends EventCaller {
  static readonly ANY_INDEX_MODE = 'any';
  static readonly FIRST_INDEX_MODE = 'first';
  static readonly LAST_INDEX_MODE = 'last';

  /** Reverses the comparison that is used when there are no fields. */
  noFieldsDescending = false;

  private _fields: readonly SortField[] | null = null;
  private _custom: CustomComparison | null = null;
  private _defaultField: SortField | undefined;
  /** The order of each sorted list. A list can only be searched in the order in which it was sorted. */
  private readonly _orders = new WeakMap<readonly unknown[], Order>();

  get fields(): readonly SortField[] | null {
    return this._fields;
  }

  set fields(value: readonly SortField[] | null) {
    this._fields = value;
    this.callEvent('fieldsChanged');
  }

  get fieldList(): readonly string[] {
    return this._fields?.map(field => field.name) ?? [];
  }

  get compareFunction(): CustomComparison {
    return this._custom ?? ((a, b) => this.plan([a]).order(a, b));
  }

  set compareFunction(value: CustomComparison | null) {
    this._custom = value;
  }

  sort(items: unknown[]): void {
    if (items.length < 2) return;
    const { order, options, settled } = this.plan(items);
    if (settled) this._orders.set(items, order);
    else this._orders.delete(items);
    if (options) ArrayUtils.sortArrayOn(items, this.fieldList, options);
    else items.sort((a, b) => order(a, b));
  }

  /**
   * Finds the position of an item, or of values of the first fields, by binary search. Returns -1 if there is
   * none. With `insertionIndex`, returns the position where the item belongs.
   */
  findItem(
    items: readonly unknown[] | null | undefined,
    values: unknown,
    mode: string,
    insertionIndex = false,
    comparison?: Comparison | null,
  ): number {
    if (!items) throw new Error('No items to sort');
    if (!items.length) return insertionIndex ? 0 : -1;
    const compare = comparison ?? this.searchOrder(items, values);
    let lower = 0;
    let upper = items.length - 1;
    let middle = 0;
    let result = 0;
    while (lower <= upper) {
      middle = Math.ceil((lower + upper) / 2);
      result = compare(values, items[middle]);
      if (result < 0) upper = middle - 1;
      else if (result > 0) lower = middle + 1;
      else {
        if (mode === Sort.FIRST_INDEX_MODE) {
          while (middle > lower && compare(values, items[middle - 1]) === 0) middle--;
        } else if (mode === Sort.LAST_INDEX_MODE) {
          while (middle < upper && compare(values, items[middle + 1]) === 0) middle++;
        } else if (mode !== Sort.ANY_INDEX_MODE) throw new Error('Unknown sort error');
        return middle;
      }
    }
    if (!insertionIndex) return -1;
    return result > 0 ? middle + 1 : middle;
  }

  propertyAffectsSort(name: string): boolean {
    if (this._custom || !this._fields) return true;
    return this._fields.some(field => field.name === name || field.usingCustomCompareFunction);
  }

  reverse(): void {
    for (const field of this._fields ?? []) field.reverse();
    this.noFieldsDescending = !this.noFieldsDescending;
  }

  override toString(): string {
    return 'sort';
  }

  private searchOrder(items: readonly unknown[], values: unknown): Comparison {
    let order = this._orders.get(items);
    if (!order) {
      const plan = this.plan([...items, values]);
      ({ order } = plan);
      if (plan.settled) this._orders.set(items, order);
    }
    const count = this.countSearchFields(values);
    return (a, b) => order(a, b, count);
  }

  /** Returns how many fields the values name. They must name the first fields without a gap. */
  private countSearchFields(values: unknown): number | undefined {
    if (!values || !this._fields?.some(field => field.name)) return undefined;
    let count = 0;
    let gap = false;
    for (const field of this._fields) {
      if (field.name && field.read(values) === undefined) gap = true;
      else if (field.name && gap) throw new Error('find condition error');
      else count++;
    }
    if (!count) throw new Error('No field to compare');
    return count;
  }

  /** Chooses how these items are compared. */
  private plan(items: readonly unknown[]): Plan {
    const fields = this._fields;
    const custom = this._custom;
    if (custom) return { order: (a, b) => custom(a, b, fields), settled: true };
    if (!fields) {
      if (!this._defaultField) {
        this._defaultField = new SortField();
        this._defaultField.initializeDefaultCompareFunction(items[0]);
      }
      const { compareFunction } = this._defaultField;
      const sign = this.noFieldsDescending ? -1 : 1;
      return { order: (a, b) => sign * compareFunction(a, b), settled: true };
    }
    let settled = true;
    for (const field of fields) {
      // The first item with a value shows the type of the field.
      const item = items.find(item => field.read(item) != null);
      settled &&= item !== undefined;
      field.initializeDefaultCompareFunction(item ?? items[0]);
    }
    const options = fields.map(field => field.arraySortOnOptions);
    if (fields.length && !options.includes(-1)) {
      return { order: ArrayUtils.fieldComparison(this.fieldList, options), options, settled };
    }
    const signs = fields.map(field => (field.descending ? -1 : 1));
    const order: Order = (a, b, count = fields.length) => {
      for (let i = 0; i < count; i++) {
        const result = fields[i]!.compareFunction(a, b);
        if (result) return signs[i]! * result;
      }
      return 0;
    };
    return { order, settled };
  }
}

Interfaces.mark(Sort, 'ISort');
