/*
 * Connects the columns, cells, selection, sorting and column sizes of a grid with its data
 * provider and the stored settings. A change of the provider leads to sorting, then to a new
 * lookup of the selection, then to invalidation, so the drawing itself is left to later passes. A
 * click on a header arrives as an action of the columns, and either sorts the rows and stores the
 * order or is passed on to the owner. Data events have no effect until the grid is configured and
 * has a configuration.
 */
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Subscriptions } from '../../core/events/Subscriptions';
import type { ArrayCollection } from '../../core/lists/ArrayCollection';
import type { RowRange } from '../../core/lists/LoadingArrayCollection';
import type { SortField } from '../../core/lists/SortField';
import { QVLog } from '../../core/log/QVLog';
import { AppSettings } from '../../core/settings/AppSettings';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { ActionSupport } from '../../display/objects/ActionSupport';
import { DataGridColumnHeader } from './DataGridColumnHeader';
import { GridAppearance } from './GridAppearance';
import { GridBody } from './GridBody';
import { GridColumns, permittedColumns, type HeaderAction } from './GridColumns';
import { getIndexOf, GridSelection } from './GridSelection';
import { GridSorting, sortRows } from './GridSorting';
import { ResizeController } from './ResizeController';

/** Part of the grid that doesn't depend on sizes: columns, rows, sorting, selection and stored settings. */
export abstract class GridBase extends GridAppearance {
  static readonly getIndexOf = getIndexOf;

  /** Free for use by owners. The grid doesn't raise this action. */
  action = '';
  /** Raised by a double click and by the main hotkey. */
  mainAction = '';
  /** Raised by a double click with Shift and by the minor hotkey. */
  minorAction = '';
  /** The field that identifies a row after a change of the data. */
  idField = 'id';
  selectable = false;
  /** If false, headers still show their arrows, but the rows keep their order. */
  sortable = true;

  /**
   * Must be declared before the body, the resize controller and the sorting. Fields are
   * initialised in the order of declaration, and those three receive this object or its headers in
   * their constructors.
   */
  protected readonly _columns: GridColumns = new GridColumns(this);
  protected readonly _body: GridBody = new GridBody(this, this._columns);
  protected readonly _resizeController: ResizeController = new ResizeController(this, this._columns);
  protected readonly _selection: GridSelection = new GridSelection(this, () =>
    this.callEvent(SimpleCall.ACTION, ActionSupport.createAction(SimpleCall.SELECT)),
  );
  /** True if the next layout must not request rows, because they have just arrived. */
  protected _disableDataUpdate = false;
  /**
   * Receives the `headers` array itself, which includes hidden columns, and not the list of
   * visible ones.
   */
  private readonly _sorting = new GridSorting(this._columns.headers);
  private readonly _providerEvents = new Subscriptions(this);
  private _dataProvider: ArrayCollection | null = null;
  private _config: INode | null = null;
  private _storeId = '';

  constructor() {
    super();
    this._columns.addEvent(SimpleCall.ACTION, this.headerClickEventHandler, this);
    this._resizeController.addEvent(SimpleCall.CHANGE, this.saveSizeState, this);
  }

  override destructor(): void {
    if (this.destroyed) return;
    // Unsubscribing comes first, so that the provider can't call a grid whose parts are already
    // destroyed. The provider itself is only released, because others may still use it. The
    // columns go last, since the body and the resize controller refer to them.
    this._providerEvents.clear();
    this._dataProvider = null;
    for (const part of [this._resizeController, this._body, this._columns]) part.destructor();
    super.destructor();
  }

  // Columns

  /** The grid's copy of the configuration, without the columns that the player has no permission to see. */
  get config(): INode | null {
    return this._config;
  }

  set config(value: INode | null | undefined) {
    // An empty value is logged and ignored, so the former configuration and its columns stay in
    // use.
    if (!value) {
      QVLog.error('in DataGrid arrived empty config', this);
      return;
    }
    this._config = permittedColumns(value);
    this.configurateHeadersAndResizers();
  }

  getVisibleHeaders(): readonly DataGridColumnHeader[] {
    return this._columns.visible;
  }

  /** The index includes hidden columns. */
  renameHeader(index: number, labelFormat: string): void {
    const header = this._columns.headers[index];
    if (header) header.labelFormat = labelFormat;
    else QVLog.warn('Invalid column for rename!', this);
  }

  setHeaderSelection(index: number, value: boolean): void {
    const header = this._columns.headers[index];
    if (!header) QVLog.warn('Invalid column for select!', this);
    else if (value) header.selectInMode(false);
    else header.selected = false;
  }

  setRefreshButtonEnabled(value: boolean): void {
    this._columns.button.enabled = value;
  }

  // Rows

  get dataProvider(): ArrayCollection | null {
    return this._dataProvider;
  }

  /** Removing the provider also removes all its rows. */
  set dataProvider(value: ArrayCollection | null) {
    if (value === this._dataProvider) return;
    // Happens while the grid is still subscribed, so a change event raised by the removal still
    // reaches it. After the next line it would not.
    if (!value) this._dataProvider?.removeAll();
    this._providerEvents.clear();
    this._dataProvider = value;
    this._providerEvents.on(value, {
      [SimpleCall.CHANGE]: this.eventListenerDataChange,
      [SimpleCall.START]: this.eventListenerLoading,
      [SimpleCall.COMPLETE]: this.eventListenerLoading,
    });
    // Must stay before the call of `eventListenerDataChange`, which looks up the selection among
    // the new rows.
    this._selection.carryOver();
    // Rows that are already in the provider raise no event on assignment, so the listener is
    // called by hand. Without a provider there is nothing to sort, and the two calls below are
    // enough to refresh the grid.
    if (value) this.eventListenerDataChange();
    this.invalidateProperties();
    this.invalidateSize();
  }

  sort(fields: readonly SortField[]): void {
    if (this._dataProvider && this.sortable) sortRows(this._dataProvider, fields);
  }

  resetSort(): void {
    // The kept header is dropped first, because the listener called next reads the sort fields
    // again.
    this._sorting.keep(undefined);
    this.eventListenerDataChange();
  }

  // Stored settings

  /** If `reload` is true, the headers are updated immediately. The rows are sorted when they next change. */
  setStoreId(id: string, reload = false): void {
    this._storeId = id;
    // Before the grid is configured, or without `reload`, only the id is remembered. Later loads
    // and saves then use it.
    if (!this._configured || !reload) return;
    this.loadSorting();
    this.loadSizeState();
  }

  getSettingWay(type: string): string {
    // The id set by `setStoreId` wins over the one in the configuration. With the name "list" and
    // the id "a", the sorting is stored under "list/a/sorting". With no id at all it is
    // "list/sorting".
    const id = this._storeId || XPath.string(this._config, '@id');
    return `${this.name}/${id && `${id}/`}${type}`;
  }

  saveSorting(): void {
    AppSettings.setRecord(this.getSettingWay('sorting'), this._sorting.record);
  }

  loadSorting(): void {
    this._sorting.record = AppSettings.string(this.getSettingWay('sorting'));
  }

  saveSizeState(): void {
    const percents = this._resizeController.sizeState;
    // The number of columns is part of the key. Percentages 50, 30 and 20 are stored as "50|30|20"
    // under "size3", so they are never applied to a grid with two visible columns. Unlike sorting,
    // sizes need an id from `setStoreId`; the id in the configuration isn't enough.
    if (this._storeId)
      AppSettings.setRecord(this.getSettingWay(`size${percents.length}`), percents.join('|'));
  }

  loadSizeState(): void {
    if (!this._storeId) return;
    const record = AppSettings.string(this.getSettingWay(`size${this._columns.visible.length}`));
    // Without a record, the columns return to the widths declared in the configuration. This also
    // undoes sizes left from a previous store id.
    this._resizeController.sizeState = record
      ? record.split('|').map(Number)
      : this._columns.declaredPercents;
  }

  // Selection

  get selectedIndex(): number {
    return this._selection.index;
  }

  set selectedIndex(value: number) {
    this._selection.select(value);
    this.invalidateProperties();
  }

  get selectedItem(): any {
    return this._selection.item;
  }

  get multiSelect(): boolean {
    return this._selection.multi;
  }

  set multiSelect(value: boolean) {
    this._selection.multi = value;
  }

  get selectedIndices(): number[] {
    return this._selection.several.indices;
  }

  set selectedIndices(value: readonly number[] | null) {
    // Null works like an empty list and removes the whole selection.
    this._selection.replace(value ?? []);
    this.invalidateProperties();
  }

  get selectedItems(): any[] {
    return this._selection.several.items;
  }

  get minSelected(): number {
    // Limits on the number of selected rows aren't supported here: both read as -1, and assigned
    // values are ignored.
    return -1;
  }

  set minSelected(_value: number) {}

  get maxSelected(): number {
    return -1;
  }

  set maxSelected(_value: number) {}

  addSelected(row: number): void {
    this._selection.add(row);
  }

  removeSelected(row: number): void {
    this._selection.several.remove(row);
  }

  // Listeners

  protected eventListenerDataChange(): void {
    if (!this._configured || !this._config) return;
    // Sorting comes before the lookup, because it can move the selected row to another index.
    this.sort(this._sorting.fields);
    this._selection.lookUp();
    this.invalidateProperties();
    if (!this.isAutoSize) return;
    // The height of an automatically sized grid can depend on the number of rows, so a layout must
    // follow. The flag keeps that layout from requesting the same rows again.
    this._disableDataUpdate = true;
    this.invalidateSize();
  }

  private eventListenerLoading(type: string, _provider: unknown, range: RowRange): void {
    this._body.markLoading(range, type === SimpleCall.START);
  }

  private headerClickEventHandler(_type: string, _columns: unknown, { source, data }: HeaderAction): void {
    const sorts = data.action === DataGridColumnHeader.ACTION_SORT;
    // The header has already updated its own direction when this action arrives, so the sort
    // fields read below are current. In a grid that isn't sortable, a header with another action
    // is kept too, although no rows move.
    if (sorts || !this.sortable) this._sorting.keep(Interfaces.cast(source, 'IColumnHeader') ?? undefined);
    // Other actions belong to the owner of the grid. They neither sort nor change the stored
    // order.
    if (!sorts) return this.callEvent(SimpleCall.ACTION, data);
    this.sort(this._sorting.fields);
    this.saveSorting();
  }
}

Interfaces.mark(GridBase, 'IActionElement', 'IDataSelector', 'IMultiSelector', 'ISortable', 'ISkinned');
