/*
 * Keeps a list of selected cell indices between a minimum and a maximum, and draws connectors that
 * light up between selected neighbours. A click reaches `sectAndDispatch`, which passes a new list
 * to `select`; that refreshes the cells and raises the events. The `selectedIndex` and
 * `selectedIndices` setters change the same list without events. `refreshButtons` brings cells and
 * connectors in line with the list, so it must run after a change, and `drawProperties` calls it
 * once the connectors are rebuilt.
 */
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import { ActionSupport } from '../../display/objects/ActionSupport';
import { VariableIcon } from '../states/VariableIcon';
import { isOn, type BarCell, type BarItem } from './barItems';
import { ButtonsBar } from './ButtonsBar';

/**
 * Bar in which several cells can be selected. The connector between two selected neighbours is highlighted.
 */
export class MultiSelectionButtonsBar extends ButtonsBar {
  static readonly CS_JUMPER_HEIGHT = 'jumperHeight';
  static readonly CS_DYNAMIC_GAP = 'dynamicGap';
  static readonly CS_ENLARGE_GAP = 'enlargeGap';
  static readonly CS_USE_JUMPERS = 'useJumpers';
  static readonly SKIN_JUMPER = 'Jumper';
  static readonly JUMPER_STATES = 'true|false';

  /** Only stored here. Used by the filters. */
  multiSelect = false;
  /** "all", or indices separated by "|". */
  selectByDefault = '';
  /**
   * If there are fewer items than this, the bar has open ends: a connector before the first cell and after
   * the last one.
   */
  maxItems = 0;

  /** In the order of selection. */
  private _selectedIndices: number[] = [];
  private _minSelected = 0;
  private _maxSelected = Number.MAX_VALUE;
  private _jumpers: VariableIcon[] = [];
  private _jumperHeight = 3;
  private _dynamicGap = false;
  private _enlargeGap = 0;
  private _useJumpers = true;

  override destructor(): void {
    super.destructor();
    this._jumpers = [];
  }

  override updateConfigurator(): void {
    super.updateConfigurator();
    const configurator = this._configurator!;
    this._jumperHeight = configurator.number(MultiSelectionButtonsBar.CS_JUMPER_HEIGHT, 3);
    this._dynamicGap = configurator.boolean(MultiSelectionButtonsBar.CS_DYNAMIC_GAP);
    this._enlargeGap = configurator.number(MultiSelectionButtonsBar.CS_ENLARGE_GAP);
    this._useJumpers = configurator.boolean(MultiSelectionButtonsBar.CS_USE_JUMPERS, true);
  }

  override get selectedIndex(): number {
    return -1;
  }

  /** Adds a cell to the selection. */
  override set selectedIndex(value: number) {
    // Calls before configuration are dropped, not stored for later. No event is raised.
    if (!this._configured || value === -1 || this._selectedIndices.includes(value)) return;
    this.selectedIndices = [...this._selectedIndices, value];
  }

  /**
   * Returns the live list, not a copy. Changing it in place and assigning it back redraws nothing,
   * because the setter ignores the same array.
   */
  get selectedIndices(): number[] {
    return this._selectedIndices;
  }

  /**
   * Null clears the list, but `refreshButtons` then fills it up to the minimum again if there are
   * cells.
   */
  set selectedIndices(value: number[] | null) {
    if (value === this._selectedIndices) return;
    this._selectedIndices = [...(value ?? [])];
    this.validateSelectedIndexes();
    this.refreshButtons();
  }

  override get selectedItem(): BarItem | null {
    return this._maxSelected === 1 ? this.itemAt(this._selectedIndices[0] ?? -1) : null;
  }

  get selectedItems(): BarItem[] {
    return this._selectedIndices.map(index => this.itemAt(index)).filter(item => item !== null);
  }

  get minSelected(): number {
    return this._minSelected;
  }

  set minSelected(value: number) {
    if (value === this._minSelected) return;
    this._minSelected = value;
    if (!this.fillToMinimum()) return;
    this.refreshButtons();
    this.dispatch();
  }

  get maxSelected(): number {
    return this._maxSelected;
  }

  /** If too many cells are selected, deselects those with the lowest indices. */
  set maxSelected(value: number) {
    if (value === this._maxSelected) return;
    this._maxSelected = value;
    const surplus = this._selectedIndices.length - value;
    if (surplus <= 0 || !this._buttons.length) return;
    // Example: with [4, 0, 2] and a new maximum of 1, the surplus is 2, so 0 and 2 are released
    // and [4] stays.
    const released = new Set(this._selectedIndices.toSorted((a, b) => a - b).slice(0, surplus));
    this.select(this._selectedIndices.filter(index => !released.has(index)));
  }

  resetToDefault(): void {
    const text = String(this.selectByDefault ?? '');
    if (!text) return;
    // Empty parts are removed first, because `Number('')` is 0 and would select the first cell:
    // "1||3" gives [1, 3].
    const parts =
      text === 'all' ? (this._dataProvider?.toArray().keys() ?? []) : text.split('|').filter(Boolean);
    this.select(Array.from<unknown, number>(parts, Number).filter(index => !Number.isNaN(index)));
  }

  validateSelectedIndexes(): void {
    // Without data, Infinity keeps all indices, so a selection can be set before the items.
    const length = this._dataProvider?.length ?? Infinity;
    this._selectedIndices = this._selectedIndices.filter(index => index < length);
  }

  /** Changes the selection. If the maximum is reached, the new cell replaces the last selected one. */
  override sectAndDispatch(cell: BarCell | undefined): void {
    const index = cell ? this._buttons.indexOf(cell) : -1;
    // With [4, 1, 2] and a maximum of 3, a click on cell 0 gives [4, 1, 0]. With a maximum of 1
    // the slice is empty, so the cells behave like radio buttons.
    const selected = this._selectedIndices;
    if (index < 0) QVLog.error('Button not found!', this);
    else if (!selected.includes(index))
      this.select([...selected.slice(0, Math.max(this._maxSelected - 1, 0)), index]);
    else if (selected.length > this._minSelected) this.select(selected.filter(other => other !== index));
  }

  /**
   * Empty because `refreshButtons` draws the selection from the whole list.
   */
  override drawSelection(): void {}

  /** Disables the selected cells if the minimum is reached, because they can't be deselected. */
  refreshButtons(): void {
    if (!this._dataProvider) return;
    // Must come before the loop, since it may add indices to the list in place.
    this.fillToMinimum();
    const selected = this._selectedIndices;
    for (const [index, cell] of this._buttons.entries()) {
      cell.selected = selected.includes(index);
      const locked = cell.selected && selected.length <= this._minSelected;
      cell.enabled = this._enabled && !locked && isOn(this.itemAt(index)?.enabled ?? true);
    }
    for (const [index, jumper] of this._jumpers.entries()) {
      // With open ends, connector 0 lies before cell 0, so it links the cells -1 and 0.
      const before = this.openEnds ? index - 1 : index;
      jumper.state = String(selected.includes(before) && selected.includes(before + 1));
    }
  }

  override drawCellStyle(cell: BarCell, side: string): void {
    super.drawCellStyle(cell, this.openEnds ? '' : side);
  }

  override drawProperties(): void {
    super.drawProperties();
    if (!this._dataProvider) return;
    for (const jumper of this._jumpers) {
      this.removeElement(jumper);
      jumper.destructor();
    }
    // Four items give three connectors, or five with open ends. Without items and open ends the
    // length is -1, which `Array.from` treats as 0.
    const length = this._useJumpers ? this._dataProvider.length + (this.openEnds ? 1 : -1) : 0;
    const skin = this._skin + MultiSelectionButtonsBar.SKIN_JUMPER;
    const statesMap = MultiSelectionButtonsBar.JUMPER_STATES;
    this._jumpers = Array.from({ length }, () =>
      this.addChild(Object.assign(new VariableIcon(), { skin, statesMap })),
    );
    this.refreshButtons();
  }

  /** Places all cells, including hidden ones. */
  override drawLayout(): void {
    const { width, height, openEnds } = this;
    const count = this._buttons.length;
    if ((!width && !height) || !count) return;
    const { top, left, right, bottom, gap: styleGap } = this._padding.convert(this.conv, this);
    const fixed = this.conv(this._size?.width);
    const inner = Math.floor(height - top - bottom);
    // Without a configured width the cells share the space: 322 wide with three cells and a gap of
    // 10 gives floor(302 / 3) = 100. The last cell takes the rest, 102 if there is no padding.
    const cellWidth = fixed || Math.floor((width - styleGap * (count - 1)) / count);
    const cellHeight = this.conv(this._size?.height) || inner;
    const gaps = openEnds ? count + 1 : count - 1;
    // Example: width 400 and three cells of 80 leave 160, so each of two gaps is 80, or each of
    // four gaps with open ends is 40. In the second case `start` is 40 without padding, which
    // leaves room for the first connector.
    const shared = gaps ? Math.round((width - count * fixed) / gaps) : 0;
    const gap = this._dynamicGap || (openEnds && count === 1) ? shared : styleGap;
    const start = left + (this._size ? Math.round((width - cellWidth * count - gap * (count - 1)) / 2) : 0);
    const xOf = (index: number) => start + index * (cellWidth + gap);
    for (const [index, cell] of this._buttons.entries()) {
      const fills = !this._size && index === count - 1;
      cell.setSize(fills ? width - xOf(index) - right : cellWidth, cellHeight);
      cell.setPosition(xOf(index), top + Math.round((inner - cellHeight) / 2));
    }
    for (const [index, jumper] of this._jumpers.entries()) {
      jumper.setSize(gap + 2 * this._enlargeGap, this._jumperHeight);
      // Goes back from the next cell over the gap. With cells of 100 from 0, a gap of 10 and an
      // enlargement of 2, connector 0 starts at 98 and is 14 wide, so it overlaps both cells by 2.
      const x = xOf(openEnds ? index : index + 1) - gap - this._enlargeGap;
      jumper.setPosition(Math.round(x), Math.round((inner - this._jumperHeight) / 2));
    }
  }

  private get openEnds(): boolean {
    return (this._dataProvider?.length ?? 0) < this.maxItems;
  }

  /** Selects free cells from the start until the minimum is reached. Returns true if any were added. */
  private fillToMinimum(): boolean {
    const selected = this._selectedIndices;
    const free = [...this._buttons.keys()].filter(index => !selected.includes(index));
    const added = free.slice(0, Math.max(this._minSelected - selected.length, 0));
    // Extends the array in place. A minimum of 2 with [3] selected adds cell 0 and gives [3, 0].
    // Without cells nothing is added.
    selected.push(...added);
    return added.length > 0;
  }

  /**
   * Takes over the given array, so callers must pass a new one. Refreshing comes first, so that
   * listeners see the list already filled to the minimum.
   */
  private select(indices: number[]): void {
    this._selectedIndices = indices;
    this.refreshButtons();
    this.dispatch();
  }

  private dispatch(): void {
    this.callEvent(SimpleCall.SELECT);
    if (this.action) this.callEvent(SimpleCall.ACTION, ActionSupport.createAction(this.action));
  }
}

Interfaces.mark(MultiSelectionButtonsBar, 'IMultiSelector', 'ISelectorWithDefaults');
