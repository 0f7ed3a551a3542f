/*
 * Keeps a list's data provider, its pool of cells and the selection in step, and leaves sizes and
 * scrolling distance to subclasses. A new provider is subscribed to and then announced through
 * dataReplaced. A later drawPropertiesRange binds items to the visible cells, and clicks or
 * hotkeys turn a cell back into a data index to update the selection and raise events. Cells are
 * reused while scrolling, so the index is worked out from the cell's row each time, and the item
 * comes from a map rather than from the cell's own data.
 */
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import type { ArrayCollection } from '../../core/lists/ArrayCollection';
import type { RowRange } from '../../core/lists/LoadingArrayCollection';
import { HotkeyCoreAction } from '../../display/input/HotkeyCore';
import type { HotkeyData } from '../../display/input/Hotkeys';
import { ActionSupport, type ActionData } from '../../display/objects/ActionSupport';
import { Resolution } from '../../display/stage/Resolution';
import { autoSizing } from '../../framework/components/autoSizing';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import type { IListCell } from '../contracts/listMarkers';
import type { IScroller } from '../contracts/scrollMarkers';
import { LIST_HOTKEYS, ListKeyboard } from './ListKeyboard';
import { MultiSelection } from './MultiSelection';
import { RowWindow } from './RowWindow';

/**
 * Part of the list that doesn't depend on sizes: the items of the cells and the selection. Raises "select"
 * with the cell, and "action".
 */
export abstract class ListBase<Cell extends IListCell> extends autoSizing(ComplexQVComponent) {
  static readonly HOTKEYS_BINDS = LIST_HOTKEYS;

  /** Raised by each click on an item. */
  action = '';
  /** True if the selected item is highlighted. The selection is stored in any case. */
  selectable = false;
  /** True if a click on the selected item deselects it. */
  unselectable = false;

  protected readonly _window = new RowWindow<Cell>();
  protected _dataProvider: ArrayCollection | null = null;
  protected _scroller: IScroller | undefined;
  protected _hideEmpty = false;
  private readonly _keyboard = new ListKeyboard(this);
  /**
   * Original item of each bound cell, written by bindCell and read by itemOf. Being weak, the map
   * doesn't keep discarded cells alive.
   */
  private readonly _items = new WeakMap<Cell, unknown>();
  private _multi: MultiSelection | undefined;
  private _selectedIndex = -1;
  /**
   * Item found when the index was last set. It is stored separately, so it outlives the provider
   * that it came from.
   */
  private _selectedItem: any = null;
  /** The pressed item. A refresh may give its cell another item before the click. */
  private _pressed: { index: number; item: unknown } | undefined;
  private _minSelected = 0;
  private _maxSelected = -1;
  private _enabled = true;
  private _scrollActive = false;
  private _cellsInRow = 1;
  private _dataField = 'label';
  private _cellDataSource = '';

  abstract scrollToIndex(index: number): void;

  abstract eventListenerDataChange(): void;

  get cells(): Cell[] {
    return this._window.cells;
  }

  get scroller(): IScroller | undefined {
    return this._scroller;
  }

  get cellsInRow(): number {
    return this._cellsInRow;
  }

  /**
   * Must be at least 1, because dataIndex multiplies by this number and also takes a remainder by
   * it.
   */
  set cellsInRow(value: number) {
    if (value === this._cellsInRow) return;
    this._cellsInRow = value;
    this.invalidateSize();
  }

  // Common interface of grids and lists

  /** The number of cells. */
  get size(): number {
    return this.cells.length;
  }

  get rowsNum(): number {
    return 1;
  }

  get startCell(): number {
    return Math.max(0, this._window.startRow);
  }

  /**
   * A plain list has no such settings: reading gives null, and the setter and the three methods
   * below do nothing unless a subclass overrides them.
   */
  get config(): null {
    return null;
  }

  set config(_value: unknown) {}

  sort(_fields: unknown): void {}

  setHeaderSelection(_index: number, _value: unknown): void {}

  setRefreshButtonEnabled(_value: boolean): void {}

  // Data

  get dataProvider(): ArrayCollection | null {
    return this._dataProvider;
  }

  /** If the provider is removed, the cells keep their content. The selection always stays. */
  set dataProvider(value: ArrayCollection | null) {
    if (value === this._dataProvider) return;
    // Has to run before the field changes, because listenToProvider works on the current provider.
    // The matching "addEvent" call comes after the assignment for the same reason.
    this.listenToProvider('removeEvent');
    this.clearKeyboardFocus();
    this._dataProvider = value;
    if (!value) {
      this.dataDropped();
      return;
    }
    this.listenToProvider('addEvent');
    // New data starts at the top. The position is reset before dataReplaced, so that the redraw it
    // requests starts from there.
    if (this._scroller) this._scroller.vPosition = 0;
    this.dataReplaced();
  }

  /** Names of the fields that cells show, separated by "|". */
  get dataField(): string {
    return this._dataField;
  }

  set dataField(value: string) {
    if (value === this._dataField) return;
    this._dataField = value;
    this.invalidateProperties();
  }

  get cellDataSource(): string {
    return this._cellDataSource;
  }

  set cellDataSource(value: string) {
    if (value === this._cellDataSource) return;
    this._cellDataSource = value;
    this.invalidateProperties();
  }

  /**
   * Looks for the cell by its item, not by its place. Gives null if the index is out of range or
   * no current cell holds the item. If two cells hold the same item, the first one is returned.
   */
  getCellByDataIndex(index: number): Cell | null {
    const item = this.itemAt(index);
    return (item !== null && this.cells.find(cell => this.itemOf(cell) === item)) || null;
  }

  override invalidateComplexLabel(): void {
    for (const cell of this.cells) {
      if (Interfaces.check(cell, 'IComplexLabelContainer')) cell.invalidateComplexLabel();
    }
  }

  // Selection

  get enabled(): boolean {
    return this._enabled;
  }

  set enabled(value: boolean) {
    this._enabled = value;
    this.drawCellsEnable();
  }

  /** If several items are selected, the one that was clicked last. */
  get selectedIndex(): number {
    return this._selectedIndex;
  }

  /**
   * The item is looked up at once. An index outside the data, or one set before the provider, is
   * stored with a null item. No event is raised, and the highlight changes when properties are
   * drawn.
   */
  set selectedIndex(value: number) {
    this._selectedIndex = value;
    this._selectedItem = this.itemAt(value);
    this.invalidateProperties();
  }

  get selectedItem(): any {
    return this._selectedItem;
  }

  get multiSelect(): boolean {
    return this._multi !== undefined;
  }

  set multiSelect(value: boolean) {
    if (value === this.multiSelect) return;
    // Turning the mode on starts with the current single selection. Turning it off drops the set,
    // and addSelected then does nothing, while the last clicked index stays.
    this._multi = value ? new MultiSelection(this) : undefined;
    this.addSelected(this._selectedIndex);
    this.drawCellsEnable();
  }

  get selectedIndices(): number[] | null {
    return this._multi?.indices ?? null;
  }

  /**
   * Ignored outside multiple selection. Replaces the whole set, so null or an empty array clears
   * it. Indices outside the current data are skipped, which means that the provider has to be set
   * first. The last clicked index isn't touched.
   */
  set selectedIndices(value: readonly number[] | null) {
    if (!this._multi) return;
    this._multi = new MultiSelection(this);
    for (const index of value ?? []) this.addSelected(index);
    this.invalidateProperties();
    this.drawCellsEnable();
  }

  get selectedItems(): any[] | null {
    return this._multi?.items ?? null;
  }

  get minSelected(): number {
    return this._minSelected;
  }

  set minSelected(value: number) {
    this._minSelected = value;
    this.drawCellsEnable();
  }

  /** -1 means no limit. */
  get maxSelected(): number {
    return this._maxSelected;
  }

  set maxSelected(value: number) {
    this._maxSelected = value;
    this.drawCellsEnable();
  }

  /**
   * Changes only the stored set. Callers refresh the cells themselves. Without a provider the
   * length is 0, so nothing is added.
   */
  addSelected(index: number): void {
    if (index >= 0 && index < this.length) this._multi?.add(index, this.itemAt(index));
  }

  removeSelected(index: number): void {
    this._multi?.remove(index);
  }

  getSelectedCell(): Cell | null {
    // An explicit check, because a cell without a row can also give an index of -1 in dataIndex.
    if (this._selectedIndex === -1) return null;
    return this.cells.find((_cell, place) => this.dataIndex(place) === this._selectedIndex) ?? null;
  }

  scrollToSelected(): void {
    this.scrollToIndex(this._selectedIndex);
  }

  clearKeyboardFocus(): void {
    this._keyboard.clear();
  }

  // Scrolling

  startScrolling(): void {
    // While this flag is set, eventListenerCellsClick ignores clicks, so letting go after a drag
    // doesn't select an item.
    this._scrollActive = true;
    for (const cell of this.cells) cell.startScrolling();
  }

  stopScrolling(): void {
    this._scrollActive = false;
    for (const cell of this.cells) cell.stopScrolling();
  }

  isScrollingNow(): boolean {
    return this._scrollActive;
  }

  interruptScrolling(): void {
    this._scroller?.interruptScrolling();
  }

  // Listeners

  eventListenerCellsDown(_type: string, cell: Cell): void {
    // Remembers what was under the pointer at the press, for comparison in the click handler.
    this._pressed = { index: this.dataIndex(this.cells.indexOf(cell)), item: this.itemOf(cell) };
  }

  eventListenerCellsClick(_type: string, cell: Cell | null): void {
    const { _pressed: pressed } = this;
    // Cleared before the checks, so that an ignored click can't leave an old press for the next
    // one.
    this._pressed = undefined;
    if (!cell || this._scrollActive || cell.data == null || !cell.enabled) return;
    const index = this.dataIndex(this.cells.indexOf(cell));
    // If the cell still shows the same index, the item pressed wins, even if a refresh has put
    // another one there. If the index has changed, for example from 4 to 7, the item that the cell
    // holds now is taken.
    const item = pressed?.index === index ? pressed.item : this.itemOf(cell);
    if (item === null) return;
    const multi = this._multi;
    let chosen: Cell | null = cell;
    if (multi) {
      // If the selection is at a limit, the set stays as it is, but the events below are still
      // raised for the clicked cell.
      if (multi.canToggle(index)) {
        if (multi.has(index)) this.removeSelected(index);
        else this.addSelected(index);
      }
      cell.selected = multi.has(index);
      this.drawCellsEnable();
    } else if (index !== this._selectedIndex) {
      // The previous cell is found through _selectedIndex, so this has to happen before the index
      // is overwritten below.
      const before = this.getSelectedCell();
      if (before) before.selected = false;
      if (this.selectable) cell.selected = true;
    } else if (this.unselectable) {
      cell.selected = false;
      chosen = null;
    }
    // Index and item are stored before the events, so listeners read the new selection. After a
    // deselection they are -1 and null, and listeners get null instead of a cell. In multiple
    // selection the clicked index is stored even if the click removed it from the set.
    this._selectedIndex = chosen ? index : -1;
    this._selectedItem = chosen && item;
    this.callEvent(SimpleCall.SELECT, chosen);
    this.callAction(this.action, chosen);
  }

  eventListenerAction(_type: string, cell: Cell, data: ActionData): void {
    this.callEvent(SimpleCall.ACTION, ActionSupport.recallAction(data, cell));
  }

  /** Sets the loading state of the cells from the top to the first cell outside the range. */
  eventListenerLoading(type: string, _provider: unknown, { from, to }: RowRange): void {
    for (const cell of this.cells) {
      // Both ends belong to the range: for rows 0 to 9, row 9 still changes and row 10 ends the
      // loop.
      if (cell.rowIndex < from || cell.rowIndex > to || !Interfaces.check(cell, 'ILoadingCell')) return;
      cell.isLoading = type === SimpleCall.START;
    }
  }

  eventListenerHotkey(_type: string, _target: unknown, data: HotkeyData): void {
    if (!this.visible || !this._dataProvider || !LIST_HOTKEYS.includes(data.action)) return;
    if (!Resolution.focus.isHighPriority(this)) return;
    data.preventDefault?.();
    data.stopPropagation?.();
    const { focus } = this._keyboard;
    // Without a focused item the main action can't choose anything, so it moves the focus forward,
    // just like the down key.
    if (data.action !== HotkeyCoreAction.MAIN_ACTION || focus === -1) {
      return this._keyboard.step(data.action === HotkeyCoreAction.UP ? -1 : 1, this.length);
    }
    // Scrolls before the lookup, because only items that are bound to a cell can be found. The
    // cell may still be null.
    this.scrollToIndex(focus);
    const cell = this.getCellByDataIndex(focus);
    // "select" is raised only if the selection changes, while the action below is raised in both
    // cases. The list's own action goes before that of the cell.
    if (this._selectedIndex !== focus) {
      this.selectedIndex = focus;
      this.callEvent(SimpleCall.SELECT, cell);
    }
    this.clearKeyboardFocus();
    this.callAction(this.action || Interfaces.cast(cell, 'IActionElement')?.action, cell);
  }

  override eventListenerRemovedFromStage(event?: unknown): void {
    super.eventListenerRemovedFromStage(event);
    this.clearKeyboardFocus();
  }

  override drawVisibility(visible: boolean): void {
    super.drawVisibility(visible);
    // Otherwise the focused cell would keep its hovered look when the list is shown again.
    if (!visible) this.clearKeyboardFocus();
  }

  /** The number of items. */
  protected get length(): number {
    return this._dataProvider?.length ?? 0;
  }

  /**
   * Hook for a removed provider. Empty here, which is why the cells keep their content.
   */
  protected dataDropped(): void {}

  protected dataReplaced(): void {
    this.invalidateProperties();
    this.invalidateSize();
  }

  /** Updates the cells from `first` to `end` (not included) with the items of their rows. */
  protected drawPropertiesRange(first: number, end: number): void {
    const { cells, separators } = this._window;
    for (let place = first; place < end && place < cells.length; place++) {
      const cell = cells[place]!;
      if (this._dataProvider) {
        const index = this.dataIndex(place);
        // Binds before the highlight is set, because a cell may reset "selected" when it gets an
        // empty item, as ListCell does.
        this.bindCell(cell, this.itemAt(index));
        cell.selected =
          this.selectable && (this._multi ? this._multi.has(index) : index === this._selectedIndex);
      }
      cell.visible = !this._hideEmpty || this.itemOf(cell) !== null;
      if (place < separators.length) separators[place]!.visible = cell.visible;
    }
    // The cells may now stand for other indices, so whether each one can be toggled has to be
    // worked out again.
    if (this.selectable && this._multi) this.drawCellsEnable();
  }

  /** Returns the provider's original item for a cell. In a composite cell, `data` is a copy. */
  protected itemOf(cell: Cell | undefined): any {
    return (cell && this._items.get(cell)) ?? null;
  }

  protected bindCell(cell: Cell, item: unknown): void {
    // The fields go first, because setting the data may already read them: ListCell picks the icon
    // and the text format by its first field.
    if (Interfaces.check(cell, 'IDataFields')) cell.dataFields = this._dataField;
    this._items.set(cell, item);
    cell.data = item;
    if (!Interfaces.check(cell, 'IDataSource')) return;
    // An empty row clears the source. A filled one gets the list's source only if there is one,
    // and otherwise keeps that of the cell.
    if (item === null) cell.dataSource = '';
    else if (this._cellDataSource) cell.dataSource = this._cellDataSource;
  }

  /** Enables the cells. If a multiple selection is at a limit, disables the cells that would exceed it. */
  protected drawCellsEnable(): void {
    const { cells } = this;
    for (let place = 0; place < cells.length; place++) {
      const cell = Interfaces.cast(cells[place], 'IEnableElement');
      if (cell) cell.enabled = this._enabled && (this._multi?.canToggle(this.dataIndex(place)) ?? true);
    }
  }

  protected tearDown(): void {
    // Listeners are removed while the provider is still known. The multiple selection is emptied,
    // but its mode stays on.
    this.listenToProvider('removeEvent');
    this.clearKeyboardFocus();
    this._dataProvider = null;
    this._multi &&= new MultiSelection(this);
    this._scrollActive = false;
  }

  private itemAt(index: number): any {
    return index >= 0 && index < this.length ? this._dataProvider!.getItemAt(index) : null;
  }

  /**
   * Turns a place among the cells into an index in the data. With 3 cells in a row, place 4 in row
   * 6 gives 6 * 3 + 4 % 3 = 19. A missing cell counts as row -1, so the result is negative and
   * itemAt returns null for it.
   */
  private dataIndex(place: number): number {
    return (this.cells[place]?.rowIndex ?? -1) * this._cellsInRow + (place % this._cellsInRow);
  }

  private callAction(action: string | undefined, cell: Cell | null): void {
    if (action) this.callEvent(SimpleCall.ACTION, ActionSupport.createAction(action, cell));
  }

  /**
   * Adding and removing go through the same three lines, so the event, the method and the context
   * match and no listener is left behind.
   */
  private listenToProvider(operation: 'addEvent' | 'removeEvent'): void {
    const provider = this._dataProvider;
    provider?.[operation](SimpleCall.CHANGE, this.eventListenerDataChange, this);
    provider?.[operation](SimpleCall.START, this.eventListenerLoading, this);
    provider?.[operation](SimpleCall.COMPLETE, this.eventListenerLoading, this);
  }
}

// Types don't exist at run time, so the names are registered here for Interfaces.check and
// Interfaces.cast.
Interfaces.mark(
  ListBase,
  'IFocusTarget',
  'IDataSelector',
  'IMultiSelector',
  'ISortable',
  'IEnableElement',
  'IActionElement',
);
