import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import type { SortField } from '../../core/lists/SortField';
import { QVLog } from '../../core/log/QVLog';
import { ActionSupport } from '../../display/objects/ActionSupport';
import type { ClickData } from '../../display/objects/ClickData';
import { TButton } from '../buttons/TButton';
import { entriesOf, sortFieldsOf, sortKeys, type Entries, type SortKey } from './columnSort';

declare module '../../core/events/Interfaces' {
  interface Markers {
    IColumnHeader: DataGridColumnHeader;
  }
}

/** Default values. They are restored before a header is used for another column. */
const CLEARED = {
  labelFormat: '',
  icon: '',
  minWidth: 15,
  maxWidth: 10000,
  toggle: true,
  index: -1,
  percentWidth: 0,
  dataFields: '',
  cellTextAlign: '',
  cellFormat: '',
  sortFields: '',
  descending: '',
  ascending: '',
  comparator: '',
  caseInsensitive: '',
  defaultSelected: '',
  arrowSortFieldIndex: 0,
} satisfies Partial<DataGridColumnHeader>;

/**
 * Header of a grid column. Also holds the settings of the column. Each click on a sortable header reverses
 * the order.
 */
export class DataGridColumnHeader extends TButton {
  static readonly ACTION_SORT = 'sortGrid';

  /** Index among the visible columns. */
  index = -1;
  /** If 0, the column has a fixed width. */
  percentWidth = 0;
  resizable = false;
  dataFields = '';
  cellTextAlign = '';
  cellFormat = '';
  cellPlugSize: string | number = '';
  specialSkin = '';
  separatorSkin = '';
  sortFields: Entries = '';
  descending: Entries = '';
  ascending: Entries = '';
  comparator: Entries = '';
  caseInsensitive: Entries = '';
  /** The sort order of the grid if none is stored: "descending", or any other text for the reverse order. */
  defaultSelected: string | boolean = '';
  /** Index of the sort field whose direction is stored. */
  arrowSortFieldIndex = 0;

  private _sortable = true;
  private _descendingMode = true;
  private _coreIconSkin = '';
  private _sortIconSkin = '';
  private _keys: SortKey[] = [];
  private _sortFieldsArray: SortField[] = [];
  private _offsetXTextDataField: Record<string, unknown> = {};

  override updateConfigurator(): void {
    super.updateConfigurator();
    this._offsetXTextDataField = this._configurator!.object('offsetTextXDataFields', {});
  }

  clear(): void {
    Object.assign(this, CLEARED);
    this._descendingMode = true;
    this._keys = [];
    this._sortFieldsArray = [];
  }

  get sorts(): boolean {
    return this._action === DataGridColumnHeader.ACTION_SORT;
  }

  /** Must be called after the attributes of the column are set. */
  setDefaultSortVars(): void {
    this.sortFields ||= this.dataFields;
    this._keys = sortKeys(this);
    this._sortFieldsArray = sortFieldsOf(this._keys, true);
  }

  /** Returns a new list after each selection, so that the grid knows that it must sort again. */
  getSortFieldsArray(): SortField[] {
    return this._sortFieldsArray;
  }

  applyDefaultSort(): boolean {
    if (!this.sorts || !this.defaultSelected) return false;
    this.selectInMode(this.defaultSelected === 'descending');
    return true;
  }

  selectInMode(descendingMode: boolean): void {
    this.selected = true;
    if (!descendingMode) this.selected = true;
  }

  /** Returns the text to store for sorting by this column. */
  getSortRecord(): string {
    let index = this.arrowSortFieldIndex;
    const count = this._keys.length;
    if (index >= count) {
      QVLog.warn(`Sort error. Index ${index} of ${count} fields`, this);
      index = 0;
    }
    return `${this.dataFields}|${count > 0 && this._keys[index]?.declared === this._sortFieldsArray[index]?.descending}`;
  }

  override get selected(): boolean {
    return super.selected;
  }

  /** Selecting a sortable header again reverses the order. */
  override set selected(value: boolean) {
    const again = value && super.selected;
    super.selected = value;
    if (!this.sorts) return;
    this._descendingMode = !again || !this._descendingMode;
    if (value) this._sortFieldsArray = sortFieldsOf(this._keys, this._descendingMode);
    this.drawIconSkin();
  }

  override get icon(): string {
    return super.icon;
  }

  /** Shown instead of the sort arrow. */
  override set icon(value: string | null | undefined) {
    this._coreIconSkin = value ?? '';
    this.drawIconSkin();
  }

  get sortIconSkin(): string {
    return this._sortIconSkin;
  }

  set sortIconSkin(value: string) {
    this._sortIconSkin = value;
    this.drawIconSkin();
  }

  get sortable(): boolean {
    return this._sortable;
  }

  set sortable(value: boolean) {
    this.enabled = this._sortable = value;
  }

  override eventListenerActionClick(_type?: string, _target?: unknown, data?: ClickData): void {
    if (!this.responsive) return;
    this.selected = !data?.ctrlKey;
    this.callEvent(SimpleCall.SELECT);
    if (this._action) this.callEvent(SimpleCall.ACTION, ActionSupport.createAction(this._action));
  }

  override drawLayoutFieldInArea(left: number, right: number, offset: number): void {
    const fields = entriesOf(this.dataFields);
    const shift = Object.entries(this._offsetXTextDataField).find(([field]) => fields.includes(field));
    super.drawLayoutFieldInArea(left + Number(shift?.[1] ?? 0), right, offset);
  }

  private drawIconSkin(): void {
    const arrow = this._sortIconSkin + (this._descendingMode ? '_sortdown' : '_sortup');
    super.icon = this._coreIconSkin || (this.sorts && this._selected && this._sortIconSkin ? arrow : '');
  }
}

Interfaces.mark(DataGridColumnHeader, 'IColumnHeader');
