/*
 * Turns the items of a collection into a row or column of buttons, with an optional thumb behind
 * the selected one. A change of the collection invalidates styles, properties and size. Drawing
 * then adjusts the number of cells, fills them and places the visible ones. The cells and the
 * items share their index, and everything that looks up an item or the selection relies on this. A
 * touch on a cell updates the selected index, raises the events and moves the thumb to the cell.
 */
import { gsap } from 'gsap';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { PixelPadding } from '../../core/geometry/PixelPadding';
import { PixelSize } from '../../core/geometry/PixelSize';
import type { ArrayCollection } from '../../core/lists/ArrayCollection';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { ActionSupport } from '../../display/objects/ActionSupport';
import { classRegistry } from '../../display/objects/classRegistry';
import { MouseCall } from '../../display/objects/MouseCall';
import { Resolution } from '../../display/stage/Resolution';
import { ControlsConfigurator } from '../../display/style/ControlsConfigurator';
import { QVStyleSheet } from '../../display/style/QVStyleSheet';
import { unboundedAutoSizing } from '../../framework/components/autoSizing';
import { Background } from '../../framework/components/Background';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import { NodeUtils } from '../../net/parsers/NodeUtils';
import { TButton } from '../buttons/TButton';
import { Style } from '../contracts/Style';
import { applyItem, sidedName, type BarCell, type BarItem } from './barItems';
import { spanAcross, spansAlong } from './barLayout';

/**
 * In seconds, as gsap expects.
 */
const THUMB_TIME = 0.2;

/** Row or column with one button for each item of a list, for example tabs or the commands of a popout. */
export class ButtonsBar extends unboundedAutoSizing(ComplexQVComponent) {
  static readonly CS_ANIMATED = 'animated';
  static readonly CS_AUTOSIZE_BUTTONS = 'autosizeButtons';
  static readonly CS_BUTTON_MIN_SIZE = 'buttonMinSize';
  static readonly DIRECTION_HORIZONTAL = 'horizontal';
  static readonly DIRECTION_VERTICAL = 'vertical';
  static readonly SIDE_BUTTON_LEFT = 'Left';
  static readonly SIDE_BUTTON_RIGHT = 'Right';
  static readonly SIDE_BUTTON_SINGLE = 'Single';
  static readonly SKIN_THUMB = 'Thumb';

  action = '';
  /** If true, the selected cell is highlighted, and "action" is only raised when the selection changes. */
  selectable = false;

  protected readonly _buttons: BarCell[] = [];
  protected _dataProvider: ArrayCollection | null = null;
  protected _data: INode | null = null;
  /** The index includes hidden cells. */
  protected _selectedIndex = 0;
  protected _enabled = true;
  protected _skin = '';
  protected _format = '';
  protected _icon = '';
  protected _thumb: Background | undefined;
  protected _cellRenderer: new () => BarCell = TButton;
  protected _size: PixelSize | undefined;
  protected _padding = PixelPadding.ZERO;
  protected _buttonMinSize = PixelSize.ZERO;
  protected _direction: string = ButtonsBar.DIRECTION_HORIZONTAL;
  protected _animated = false;
  protected _selectOnDown = true;
  protected _autosizeButtons = false;
  /**
   * 0 means that there is no limit.
   */
  private _widthLimit = 0;

  override destructor(): void {
    // A running slide would otherwise go on changing the thumb after the bar is gone.
    if (this._thumb) gsap.killTweensOf(this._thumb);
    this._dataProvider?.removeEvent(SimpleCall.CHANGE, this.eventListenerProviderChange, this);
    this._dataProvider = this._data = null;
    this._thumb = undefined;
    this._buttons.length = 0;
    super.destructor();
  }

  override configurate(): void {
    super.configurate();
    if (this._animated) {
      // The thumb is only created here, and before the cells are added. Without it, all thumb
      // methods do nothing.
      this._thumb = new Background();
      this._thumb.skin = this._skin + ButtonsBar.SKIN_THUMB;
      this.addElement(this._thumb);
    }
    // The order matters: cells must exist before they get their data, and they need their texts
    // before an auto-sized layout can measure them.
    this.drawStyles();
    this.drawProperties();
    this.drawLayout();
  }

  override updateConfigurator(): void {
    super.updateConfigurator();
    const configurator = this._configurator!;
    this._size = configurator.size(Style.SIZE);
    this._animated = configurator.boolean(ButtonsBar.CS_ANIMATED);
    this._selectOnDown = configurator.boolean(Style.SELECT_ON_DOWN, true);
    this._padding = configurator.padding(Style.PADDING, PixelPadding.ZERO);
    this._autosizeButtons = configurator.boolean(ButtonsBar.CS_AUTOSIZE_BUTTONS);
    this._direction = configurator.string(Style.DIRECTION, ButtonsBar.DIRECTION_HORIZONTAL);
    this._buttonMinSize = configurator.size(ButtonsBar.CS_BUTTON_MIN_SIZE, PixelSize.ZERO);
    const renderer = configurator.string(Style.CELL_RENDERER);
    // Applies only to cells created from now on, because `drawStyles` keeps the existing ones. The
    // same is true of `_selectOnDown`, which decides on the listener of a new cell.
    this._cellRenderer = renderer ? classRegistry.value.getClass(renderer) : TButton;
  }

  get skin(): string {
    return this._skin;
  }

  set skin(value: string) {
    if (value === this._skin) return;
    this._skin = value;
    if (this._thumb) this._thumb.skin = value + ButtonsBar.SKIN_THUMB;
    this.invalidateStyles();
    this.invalidateSize();
  }

  get format(): string {
    return this._format;
  }

  set format(value: string) {
    if (value === this._format) return;
    this._format = value;
    this.invalidateStyles();
    this.invalidateSize();
  }

  get icon(): string {
    return this._icon;
  }

  set icon(value: string) {
    if (value === this._icon) return;
    this._icon = value;
    this.invalidateStyles();
  }

  /** The items as child elements of a node. */
  get data(): INode | null {
    return this._data;
  }

  set data(value: INode | null) {
    // Setting the same node again has no effect, even if its children have changed meanwhile.
    if (value === this._data) return;
    this._data = value;
    this.dataProvider = NodeUtils.listToCollection(XPath.getChildren(value));
  }

  /** A list of `BarItem`. */
  get dataProvider(): ArrayCollection | null {
    return this._dataProvider;
  }

  set dataProvider(value: ArrayCollection | null) {
    if (value === this._dataProvider) return;
    this._dataProvider?.removeEvent(SimpleCall.CHANGE, this.eventListenerProviderChange, this);
    this._dataProvider = value;
    value?.addEvent(SimpleCall.CHANGE, this.eventListenerProviderChange, this);
    // Called directly, because the new collection raises no event just for being assigned.
    this.eventListenerProviderChange();
  }

  get selectedIndex(): number {
    return this._selectedIndex;
  }

  /**
   * Raises no events, and the thumb jumps instead of sliding. An index without a cell is accepted:
   * `selectedItem` is then null, no cell is highlighted, and the thumb shrinks to nothing.
   */
  set selectedIndex(value: number) {
    if (value === this._selectedIndex) return;
    this._selectedIndex = value;
    this.drawSelection();
    this.drawThumb();
  }

  get selectedItem(): BarItem | null {
    return this.itemAt(this._selectedIndex);
  }

  /** The only size limit that has an effect. Used if the bar is auto-sized. */
  override get maxWidth(): number {
    return this._widthLimit;
  }

  override set maxWidth(value: number) {
    if (value === this._widthLimit) return;
    this._widthLimit = value;
    this.invalidateSize();
  }

  get enabled(): boolean {
    return this._enabled;
  }

  set enabled(value: boolean) {
    if (value === this._enabled) return;
    this._enabled = value;
    for (const cell of this._buttons) cell.enabled = value;
  }

  /** Updates the texts of the cells, and the layout, because the new texts may have other sizes. */
  override invalidateComplexLabel(): void {
    for (const cell of this._buttons)
      Interfaces.cast(cell, 'IComplexLabelContainer')?.invalidateComplexLabel();
    this.invalidateSize();
  }

  // Selection

  eventListenerProviderChange(): void {
    this.invalidateStyles();
    this.invalidateProperties();
    this.invalidateSize();
  }

  eventListenerTouch(_type: string, cell: BarCell): void {
    this.sectAndDispatch(cell, false);
  }

  eventListenerVisible(_type: string, cell: BarCell): void {
    // If the selected cell gets hidden, the selection moves to the first visible one. If none is
    // left, `sectAndDispatch` ignores the undefined cell and the index stays.
    if (!cell.visible && cell.selected) this.sectAndDispatch(this.visibleCells[0], true);
    this.invalidateSize();
  }

  /**
   * Selects a cell as if the user had touched it. Missing, disabled and already selected cells are
   * ignored. In a bar that isn't selectable, `drawSelection` marks no cell, so repeated touches on
   * the same button raise "action" each time.
   */
  sectAndDispatch(cell: BarCell | undefined, instantly = false): void {
    if (!cell?.enabled || Interfaces.cast(cell, 'ISelectable')?.selected) return;
    const previous = this._selectedIndex;
    // Set before the events are raised, so that listeners already read the new index and item.
    this._selectedIndex = this._buttons.indexOf(cell);
    const changed = this._selectedIndex !== previous;
    this.drawSelection();
    // Empty parts are left out: "open" and "chat" give "open|chat", but a cell without an action
    // gives just "open".
    const action = [this.action, cell.action].filter(Boolean).join('|');
    this.callEvent(SimpleCall.SELECT);
    if (!this.selectable || changed)
      this.callEvent(SimpleCall.ACTION, ActionSupport.createAction(action, cell));
    if (instantly) this.drawThumb();
    else if (this._thumb) {
      // Two slides at once would both write the position, so a quick second touch replaces the
      // first slide. The new one starts where the thumb is now.
      gsap.killTweensOf(this._thumb);
      const slide = gsap.to(this._thumb, { ...this.getThumbState(), duration: THUMB_TIME, ease: 'sine.out' });
      Resolution.registerAnimation(slide);
    }
  }

  drawSelection(): void {
    if (!this._configured || !this.selectable) return;
    for (const [index, cell] of this._buttons.entries()) cell.selected = index === this._selectedIndex;
  }

  // Cells

  override drawStyles(): void {
    const cells = this._buttons;
    const count = this._dataProvider?.length ?? 0;
    // Surplus cells are removed from the front: with 5 cells and 3 items, the first 2 go. With 3
    // cells and 5 items, the count is -2, which `splice` treats as 0, and the loop below adds 2.
    // The remaining cells get new indexes, so all of them are styled again.
    for (const cell of cells.splice(0, cells.length - count)) {
      this.removeElement(cell);
      cell.destructor();
    }
    const kept = cells.length;
    while (cells.length < count) cells.push(this.createCell());
    // Determined after the cells are complete, because the sides depend on which visible cell is
    // first and which is last.
    const shown = this.visibleCells;
    for (const cell of cells) this.drawCellStyle(cell, sideOf(cell, shown));
    // Add cells last, because a cell is drawn as soon as it is on the stage.
    for (const cell of cells.slice(kept)) this.addElement(cell);
  }

  /**
   * Sets only what the cell's class is marked to support, so a custom renderer may lack any of
   * these properties.
   */
  drawCellStyle(cell: BarCell, side: string): void {
    const item = this.itemAt(this._buttons.indexOf(cell));
    const skin = this.getSpecialSkin(item, side);
    if (Interfaces.check(cell, 'IStyled')) cell.style = this.getSpecialStyle(item, side, cell.toClassName());
    if (Interfaces.check(cell, 'ISkinned')) cell.skin = skin;
    if (Interfaces.check(cell, 'IFormated')) cell.format = this.getSpecialFormat(item, skin);
    if (this._icon && Interfaces.check(cell, 'IIconElement')) {
      cell.icon = sidedName(undefined, this._icon, side, name => this.hasSource(name));
    }
  }

  getSpecialSkin(item: BarItem | null, side: string): string {
    return sidedName(item?.specialSkin, this._skin, side, name => this.hasSource(name));
  }

  getSpecialStyle(item: BarItem | null, side: string, className: string): string {
    const { theme } = this;
    // A missing style returns the default style of the class. That one must not replace the style of the bar.
    const forAll = ControlsConfigurator.getConfiguratorFromCache(className, '', theme);
    // A name counts as existing only if it leads to a different object than the default style.
    const exists = (name: string) =>
      ControlsConfigurator.getConfiguratorFromCache(className, name, theme) !== forAll;
    return sidedName(item?.specialStyle, this.style, side, exists);
  }

  /**
   * Takes the first format that has a style: that of the item, of the bar, then of the cell's
   * skin. Only the part before the first dot is looked up, so "tab.small" needs the style "tab".
   * If none exists, the bar's skin with "Text" is returned without a check.
   */
  getSpecialFormat(item: BarItem | null, skin: string): string {
    const exists = (format = '') => !!format && QVStyleSheet.hasStyle(this.theme, format.split('.', 1)[0]!);
    return [item?.specialFormat, this._format, `${skin}Text`].find(exists) ?? `${this._skin}Text`;
  }

  override drawProperties(): void {
    for (const [index, cell] of this._buttons.entries()) this.drawCellData(cell, this.itemAt(index));
    // Cells that `drawStyles` has just created aren't marked yet, so the selection is applied
    // again.
    this.drawSelection();
  }

  drawCellData(cell: BarCell, item: BarItem | null): void {
    if (!item) return;
    this.applyDataRoots(cell);
    applyItem(cell, item);
  }

  // Layout

  override drawLayout(): void {
    const { width, height } = this;
    // A bar with a fixed size can't share out space before both sides are known. An auto-sized bar
    // must go on, because its size results from the layout.
    if (!this.isAutoSize && (!width || !height)) return;
    if (this.isAutoSize || this._autosizeButtons) {
      this.drawAutoSizeLayout();
      return;
    }
    const { top, left, right, bottom, gap } = this._padding.convert(this.conv, this);
    // Both axes are described in the same form, so that a column is calculated like a row with the
    // axes swapped.
    const x = { length: width, before: left, after: right, fixed: this.conv(this._size?.width) };
    const y = { length: height, before: top, after: bottom, fixed: this.conv(this._size?.height) };
    const vertical = this._direction === ButtonsBar.DIRECTION_VERTICAL;
    const cells = this.visibleCells;
    const across = spanAcross(vertical ? x : y);
    for (const [index, along] of spansAlong(vertical ? y : x, cells.length, gap).entries()) {
      // In a column, all cells share the horizontal span and each has its own vertical one. In a
      // row it is the other way round.
      const [column, row] = vertical ? [across, along] : [along, across];
      this.layoutIt(cells[index], column.length, row.length);
      this.moveIt(cells[index], column.at, row.at);
    }
    // Comes last, because the thumb copies the bounds of the selected cell.
    this.drawThumb();
  }

  /** Gives each cell the width of its text. Shares the remaining or missing width evenly. */
  drawAutoSizeLayout(): void {
    const { top, left, right, bottom, gap } = this._padding.convert(this.conv, this);
    const height = this.conv(this._size?.height) || this.height - top - bottom;
    const cells = this.visibleCells;
    // Places the cells in a row and returns the width of the whole bar. With paddings of 5, a gap
    // of 10 and cells of 40 and 60, x goes from 5 to 55 and 125. Without the last gap and with the
    // right padding, the result is 120.
    const lineUp = (limits: (cell: BarCell) => { minWidth: number; maxWidth: number }) => {
      let x = left;
      for (const cell of cells) {
        Object.assign(cell, limits(cell), { isAutoSize: true, minHeight: height, maxHeight: height });
        // The cell has to take its new size now, because the position of the next cell depends on
        // its width.
        cell.redraw();
        cell.setPosition(x, top);
        x += cell.width + gap;
      }
      return x - (cells.length ? gap : 0) + right;
    };
    // The first pass only sets a minimum, to find out how much width the cells want.
    let width = lineUp(() => ({ minWidth: this.conv(this._buttonMinSize.width), maxWidth: 0 }));
    const available = this.isAutoSize ? this._widthLimit : this.width;
    // A bar with a fixed width always needs the second pass, an auto-sized one only when it
    // reaches its limit.
    if (!this.isAutoSize || (available && width >= available)) {
      // Rounding down keeps the sum within the available width: 310 in 300 with 3 cells gives -4
      // each, so 298. A surplus of 10 gives 3 each. Without cells the result isn't finite, but
      // then no cell uses it.
      const share = Math.floor((available - width) / cells.length);
      width = lineUp(cell => ({ minWidth: cell.width + share, maxWidth: cell.width + share }));
    }
    this.drawThumb();
    this.resize(width, height + top + bottom);
  }

  resize(width: number, height: number): void {
    // The size of a bar with a fixed size belongs to its owner. An unchanged size raises no event,
    // so that the parent isn't told to lay out again for nothing.
    if (!this.isAutoSize || (width === this.width && height === this.height)) return;
    this.renderSize(width, height);
    this.callEvent(SimpleCall.RESIZE);
  }

  drawThumb(): void {
    if (!this._thumb) return;
    // A slide still in progress would overwrite the values set here.
    gsap.killTweensOf(this._thumb);
    Object.assign(this._thumb, this.getThumbState());
  }

  getThumbState(): { x: number; y: number; width: number; height: number } {
    // Without a cell at the index, all values are 0, and the thumb is invisible.
    const { x = 0, y = 0, width = 0, height = 0 } = this._buttons[this._selectedIndex] ?? {};
    return { x, y, width, height };
  }

  protected itemAt(index: number): BarItem | null {
    const items = this._dataProvider;
    // Protects the collection from invalid indexes, such as -1 for a cell that isn't in the list.
    return items && index >= 0 && index < items.length ? items.getItemAt(index) : null;
  }

  private get visibleCells(): BarCell[] {
    return this._buttons.filter(cell => cell.visible);
  }

  private createCell(): BarCell {
    const cell = new this._cellRenderer();
    if (Interfaces.check(cell, 'IAutoSize')) cell.isAutoSize = this._autosizeButtons || this.isAutoSize;
    // Visibility changes of a cell arrive through this event and cause a new layout.
    cell.addEvent(SimpleCall.ENABLER, this.eventListenerVisible, this);
    cell.addEvent(this._selectOnDown ? MouseCall.DOWN : MouseCall.CLICK, this.eventListenerTouch, this);
    cell.enabled = this._enabled;
    return cell;
  }
}

/**
 * With three visible cells, the sides are "Left", an empty one and "Right". A single visible cell
 * gets "Single". A hidden cell among several visible ones has an empty side.
 */
function sideOf(cell: BarCell, shown: readonly BarCell[]): string {
  if (shown.length === 1) return ButtonsBar.SIDE_BUTTON_SINGLE;
  if (cell === shown[0]) return ButtonsBar.SIDE_BUTTON_LEFT;
  return cell === shown.at(-1) ? ButtonsBar.SIDE_BUTTON_RIGHT : '';
}

// These marks are what `Interfaces.check` and `Interfaces.cast` look at while the program runs.
Interfaces.mark(
  ButtonsBar,
  'ISkinned',
  'IFormated',
  'IDataElement',
  'IDataSelector',
  'IActionElement',
  'IEnableElement',
);
