/*
 * Shows data rows as a wrapping grid whose height follows its content. A change in the data
 * provider invalidates the properties; drawProperties matches the number of cells to the number of
 * rows, then drawLayout places them and reports a new height. Unused cells wait in a pool that all
 * instances share, keyed by class, so a cell must lose its ties to one list before another takes
 * it. updateConfigurator must run before the first cell is created, because it sets the cell class
 * and size.
 */
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { PixelSize } from '../../core/geometry/PixelSize';
import type { ArrayCollection } from '../../core/lists/ArrayCollection';
import type { InteractiveContainer } from '../../display/objects/InteractiveContainer';
import { ObjectBuilder } from '../../framework/builder/ObjectBuilder';
import { unboundedAutoSizing } from '../../framework/components/autoSizing';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import { Style } from '../contracts/Style';

type Cell = InteractiveContainer & { data: unknown };
type CellClass = new () => Cell;

/** Unused cells of all smart lists. */
const pool = new Map<CellClass, Cell[]>();

/**
 * List that shows all rows in cells of the same size, without scrolling. Uses as many columns as fit. Raises
 * "resize", and "action" with the row as `data`.
 */
export class SmartList extends unboundedAutoSizing(ComplexQVComponent) {
  action = '';

  /**
   * The cell at an index shows the row at the same index.
   */
  protected readonly _cells: Cell[] = [];
  private _cellClass: CellClass | undefined;
  private _size = PixelSize.ZERO;
  private _dataProvider: ArrayCollection | null = null;
  private _skin = '';

  override destructor(): void {
    this._dataProvider?.removeEvent(SimpleCall.CHANGE, this.invalidateProperties, this);
    this._dataProvider = null;
    this._cells.length = 0;
    super.destructor();
  }

  override configurate(): void {
    super.configurate();
    this.drawProperties();
  }

  override updateConfigurator(): void {
    super.updateConfigurator();
    // Both styles are mandatory. A missing one throws here, with the theme and style in the
    // message, rather than later when a cell is created.
    const style = this._configurator!;
    const missing = (key: string) =>
      new Error(`Set the style -${key}- for SmartList [${this.theme}] [${this.style}]`);
    const [renderer, size] = [style.string(Style.CELL_RENDERER), style.size(Style.SIZE)];
    if (!renderer) throw missing(Style.CELL_RENDERER);
    this._cellClass = ObjectBuilder.getClass(renderer);
    if (!size) throw missing(Style.SIZE);
    this._size = size;
  }

  /** Prefix of the cell skin, which ends with "Cell". */
  get skin(): string {
    return this._skin;
  }

  set skin(value: string) {
    this._skin = value;
    this.invalidateStyles();
  }

  get dataProvider(): ArrayCollection | null {
    return this._dataProvider;
  }

  set dataProvider(value: ArrayCollection | null) {
    // Removing the listener first keeps the old provider from redrawing this list, and leaves just
    // one listener if the same provider is set again.
    this._dataProvider?.removeEvent(SimpleCall.CHANGE, this.invalidateProperties, this);
    this._dataProvider = value;
    value?.addEvent(SimpleCall.CHANGE, this.invalidateProperties, this);
    this.invalidateProperties();
  }

  /** Always 0, because this list has no selection. */
  get selectedIndex(): number {
    return 0;
  }

  set selectedIndex(_value: number) {}

  get selectedItem(): undefined {
    return undefined;
  }

  override get isAutoSize(): boolean {
    return true;
  }

  override set isAutoSize(_value: boolean) {}

  /** The only size that has an effect. */
  override get minWidth(): number {
    return 0;
  }

  override set minWidth(value: number) {
    // The width decides how many columns fit, and the height follows from that.
    this.width = value;
  }

  override drawStyles(): void {
    for (const cell of this._cells) this.drawCellStyle(cell);
  }

  override drawProperties(): void {
    const rows: unknown[] = this._dataProvider?.toArray() ?? [];
    const cells = this._cells;
    // With 5 cells and 3 rows, the last two cells go to the pool. With more rows than cells,
    // nothing is cut off and the loop below adds the rest.
    for (const surplus of cells.splice(rows.length)) this.utilizeCell(surplus);
    rows.forEach((row, index) => {
      const cell = (cells[index] ??= this.addNewCell());
      if (Interfaces.check(cell, 'IDataFields')) cell.dataFields = 'label';
      cell.data = row;
    });
    // Null hides the list, but an empty provider leaves it visible.
    this.visible = !!this._dataProvider;
    this.drawLayout();
  }

  /** Returns the number of columns to use. */
  protected columnsOf(fitting: number): number {
    // Subclasses can override this to change the number. `fitting` is at least 1.
    return fitting;
  }

  override drawLayout(): void {
    const cells = this._cells;
    if (!cells.length) return;
    const style = this._configurator!;
    const { top, left, right, bottom, gap } = this.paddingOf();
    // The last column has no gap after it, so one gap is added to the room. With a width of 320,
    // no padding, a gap of 10 and cells of 100, 330 / 110 gives 3 columns; 320 / 110 would give 2.
    const room = this.width - left - right + gap;
    const high = this.conv(this._size.height);
    let step = this.conv(this._size.width) + gap;
    // `|| 0` turns NaN into 0, and the maximum then keeps at least one column even if the list is
    // narrower than a cell.
    const columns = this.columnsOf(Math.max(1, Math.floor(room / step) || 0));
    // Stretches only if the cells fill the first row. With a width of 350 in the example above,
    // the step grows from 110 to 120, and three cells of 110 plus two gaps fill the width.
    if (style.boolean('stretchToWidth') && columns <= cells.length) step = room / columns;
    cells.forEach((cell, index) => {
      cell.setSize(step - gap, high);
      cell.setPosition(left + (index % columns) * step, top + Math.floor(index / columns) * (high + gap));
    });
    const height = Math.round(cells.at(-1)!.y + high + bottom);
    // An unchanged height raises no event, so a listener that causes another layout doesn't start
    // an endless loop.
    if (height === this.height) return;
    this.renderSize(this.width, height);
    this.callEvent(SimpleCall.RESIZE);
  }

  private drawCellStyle(cell: Cell): void {
    if (Interfaces.check(cell, 'ISkinned')) cell.skin = `${this._skin}Cell`;
    if (Interfaces.check(cell, 'IQVThemeComponent')) cell.theme = this.theme;
    if (Interfaces.check(cell, 'IStyled')) cell.style = this.style;
  }

  private addNewCell(): Cell {
    // Only a pooled cell is restored; a new one has never been stored.
    const idle = pool.get(this._cellClass!)?.pop();
    Interfaces.cast(idle, 'IStoreComponent')?.restore();
    const cell = idle ?? new this._cellClass!();
    cell.addEvent(SimpleCall.ACTION, this.eventListenerCellAction, this);
    this.drawCellStyle(cell);
    return this.addChild(cell);
  }

  private utilizeCell(cell: Cell): void {
    // Uses the cell's own class, because _cellClass may have changed since the cell was created.
    const kind = cell.constructor as CellClass;
    // Otherwise the cell would still report to this list after another list has taken it from the
    // pool.
    cell.removeEvent(SimpleCall.ACTION, this.eventListenerCellAction, this);
    Interfaces.cast(cell, 'IStoreComponent')?.store();
    cell.removeFromParent();
    pool.set(kind, [...(pool.get(kind) ?? []), cell]);
  }

  private eventListenerCellAction(_type: string, { data }: Cell): void {
    if (this.action) this.callEvent(SimpleCall.ACTION, { action: this.action, data });
  }
}

Interfaces.mark(SmartList, 'IDataSelector', 'IActionElement');
