/*
 * Holds the name and settings of one sort key and chooses a matching comparison. `Sort` first
 * passes a sample item to `initializeDefaultCompareFunction`, which stores its choice in
 * `_chosen`. Then `Sort` either collects the flags of its fields for `sortArrayOn` or calls
 * `compareFunction` for each pair. The comparisons get their values through `read`, so the name
 * decides whether a member or the item itself counts. A custom comparison takes precedence over
 * the stored choice.
 */
import { EventCaller } from '../events/EventCaller';
import { Interfaces } from '../events/Interfaces';
import { ObjectUtils } from '../utils/ObjectUtils';
import { ArrayUtils, readField, type Comparison } from './ArrayUtils';

declare module '../events/Interfaces' {
  interface Markers {
    ISortField: SortField;
  }
}

/** One key of a sort: the field to compare and how to compare it. */
export class SortField extends EventCaller {
  private _field: string;
  private _caseInsensitive: boolean;
  private _descending: boolean;
  private _numeric: boolean | null;
  private _custom: Comparison | null = null;
  /**
   * Used while there is no custom comparison. Both `initializeDefaultCompareFunction` and
   * `nullCompare` replace it, so it can change during a sort.
   */
  private _chosen: Comparison;

  constructor(
    name: string | null = null,
    caseInsensitive = false,
    descending = false,
    numeric: boolean | null = null,
  ) {
    super();
    this._field = name ?? '';
    this._caseInsensitive = caseInsensitive;
    this._descending = descending;
    this._numeric = numeric;
    // The comparisons below are instance fields, which are set as soon as `super()` returns, so
    // `stringCompare` already exists here.
    this._chosen = this.stringCompare;
  }

  /**
   * An arrow function keeps `this` when the comparison is passed on alone, as `Sort` does with its
   * default field.
   */
  readonly numericCompare: Comparison = (a, b) =>
    ObjectUtils.numericCompare(this.numberOf(a), this.numberOf(b));

  readonly dateCompare: Comparison = (a, b) =>
    ObjectUtils.dateCompare(this.read(a) as Date | null, this.read(b) as Date | null);

  readonly stringCompare: Comparison = (a, b) =>
    ObjectUtils.stringCompare(this.textOf(a), this.textOf(b), this._caseInsensitive);

  /** Compares until a value shows the type of the field, then chooses the comparison for that type. */
  readonly nullCompare: Comparison = (a, b) => {
    const values = [this.read(a), this.read(b)];
    const present = values.filter(value => value != null);
    // Two missing values count as equal and leave the choice open for a later pair.
    if (!present.length) return 0;
    const has = (...types: string[]) => present.some(value => types.includes(typeof value));
    // One text is enough: 5 and "a" are compared as texts.
    if (has('string')) this._chosen = this.stringCompare;
    else if (present.some(value => value instanceof Date)) this._chosen = this.dateCompare;
    else if (!has('object') && has('number', 'boolean')) this._chosen = this.numericCompare;
    else throw new Error('No comparator sortfield');
    return this._chosen(a, b);
  };

  /** Name or dotted path of the field. If empty, the items themselves are compared. */
  override get name(): string {
    return this._field;
  }

  override set name(value: string | null) {
    // Null and an empty name mean the same, so changing one into the other raises no event.
    if ((value ?? '') === this._field) return;
    this._field = value ?? '';
    this.callEvent('nameChanged');
  }

  get caseInsensitive(): boolean {
    return this._caseInsensitive;
  }

  set caseInsensitive(value: boolean) {
    if (value === this._caseInsensitive) return;
    this._caseInsensitive = value;
    this.callEvent('caseInsensitiveChanged');
  }

  get descending(): boolean {
    return this._descending;
  }

  set descending(value: boolean) {
    if (value === this._descending) return;
    this._descending = value;
    this.callEvent('descendingChanged');
  }

  /** If unset, the data decides. */
  get numeric(): boolean | null {
    return this._numeric;
  }

  set numeric(value: boolean | null) {
    if (value === this._numeric) return;
    this._numeric = value;
    this.callEvent('numericChanged');
  }

  get compareFunction(): Comparison {
    return this._custom ?? this._chosen;
  }

  /** Sets a custom comparison. It is never replaced automatically. */
  set compareFunction(value: Comparison | null) {
    this._custom = value;
  }

  get usingCustomCompareFunction(): boolean {
    return this._custom !== null;
  }

  /** Flags with which `sortArrayOn` can sort by this field, or -1 if it can't. */
  get arraySortOnOptions(): number {
    // A single -1 makes `Sort` compare all its fields with their own functions instead of using
    // `sortArrayOn`.
    if (this._custom || !this._field || this._chosen === this.dateCompare) return -1;
    const numeric = this._numeric === true || this._chosen === this.numericCompare;
    return (
      (this._caseInsensitive ? ArrayUtils.CASEINSENSITIVE : 0) |
      (this._descending ? ArrayUtils.DESCENDING : 0) |
      (numeric ? ArrayUtils.NUMERIC : 0)
    );
  }

  /** Chooses the comparison by the settings of the field, or by the value of an item. */
  initializeDefaultCompareFunction(item: unknown): void {
    if (this._custom) return;
    // An explicit numeric setting wins over `caseInsensitive`, which in turn wins over the type of
    // the value.
    if (this._numeric) this._chosen = this.numericCompare;
    else if (this._caseInsensitive || this._numeric === false) this._chosen = this.stringCompare;
    else {
      // If no item has a value, `Sort` passes the first item. For { n: null } and the field "n",
      // the item itself is then examined, and as a plain object it leads to `nullCompare`.
      const value: unknown = this.read(item) ?? item;
      if (typeof value === 'string') this._chosen = this.stringCompare;
      else if (typeof value === 'number' || typeof value === 'boolean') this._chosen = this.numericCompare;
      else if (value instanceof Date) this._chosen = this.dateCompare;
      else if (typeof value === 'object' && value !== null) {
        // An object with its own `toString` can be sorted by its text. The inherited one gives the
        // same text for all plain objects, which would say nothing about their order.
        const hasText = value.toString !== Object.prototype.toString;
        this._chosen = hasText ? this.stringCompare : this.nullCompare;
      }
    }
  }

  reverse(): void {
    // Uses the setter, so that "descendingChanged" is raised.
    this.descending = !this.descending;
  }

  /** Returns the value that this field compares. */
  read(item: unknown): any {
    return this._field ? readField(item, this._field) : item;
  }

  override toString(): string {
    return '';
  }

  private numberOf(item: unknown): number {
    const value: unknown = this.read(item);
    // `Number(null)` would be 0 and would mix missing values with real zeros.
    return value == null ? NaN : Number(value);
  }

  private textOf(item: unknown): string | null {
    const value: unknown = this.read(item);
    // Keeps a missing value as null, because `String` would turn it into the word "null".
    return value == null ? null : String(value);
  }
}

Interfaces.mark(SortField, 'ISortField');
