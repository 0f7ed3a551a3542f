/*
 * Turns pointer and hotkey events of a grid into row states and into select and action events.
 * `setAvailable` attaches the listeners, and the pointer handlers trace the event's element back
 * to a row. Hover and press pass through `mark`, which stores two row indices and redraws the
 * cells. A click changes the shared `GridSelection` first, then raises "select", and last the
 * action that a cell has left waiting. Hotkeys work from the selected row and need no pointer
 * position.
 */
import { AppInfo } from '../../core/environment/AppInfo';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Subscriptions } from '../../core/events/Subscriptions';
import type { ArrayCollection } from '../../core/lists/ArrayCollection';
import { HotkeyCoreAction } from '../../display/input/HotkeyCore';
import type { HotkeyData } from '../../display/input/Hotkeys';
import { KeyboardCall } from '../../display/input/KeyboardCall';
import { ActionSupport, type ActionData } from '../../display/objects/ActionSupport';
import type { ClickData } from '../../display/objects/ClickData';
import type { InteractiveContainer } from '../../display/objects/InteractiveContainer';
import { MouseCall } from '../../display/objects/MouseCall';
import type { BaseContainer } from '../../display/renderer/base';
import { Resolution } from '../../display/stage/Resolution';
import type { GridCell } from './gridParts';
import type { GridSelection } from './GridSelection';

const { UP, DOWN, MAIN_ACTION, MINOR_ACTION } = HotkeyCoreAction;

export const GRID_HOTKEYS: readonly string[] = [UP, DOWN, MAIN_ACTION, MINOR_ACTION];

interface TouchedGrid extends InteractiveContainer {
  readonly dataProvider: ArrayCollection | null;
  readonly selectable: boolean;
  readonly mainAction: string;
  readonly minorAction: string;
  scrollToSelected(): void;
}

/**
 * Handles the pointer and the keyboard in the rows of a grid, and shows their hover, press and selection
 * states.
 */
export class GridInput {
  /** If true, rows show the hover and press states but are never selected. */
  overDownOnly = false;
  private readonly _listeners = new Subscriptions(this);
  private readonly _press = new Subscriptions(this);
  private _available = false;
  /**
   * Row index in the data, not a place in `_cells`. -1 means that no row is under the pointer.
   */
  private _overIndex = -1;
  private _downIndex = -1;
  /**
   * The action of a clicked cell. It is raised at the end of the click, so that the row is already selected.
   */
  private _cellAction: ActionData | undefined;

  constructor(
    private readonly _grid: TouchedGrid,
    private readonly _cells: readonly GridCell[],
    private readonly _selection: GridSelection,
  ) {}

  /** Turns the input on or off, and resets the hover and press states. */
  setAvailable(available: boolean): void {
    // A repeated call with the same value must not reset a running press or drop a waiting action.
    if (available === this._available) return;
    this._available = available;
    this._listeners.clear();
    this._cellAction = undefined;
    // When a press is active, this also removes its stage listeners, because `mark` clears them on
    // a change.
    this.mark(-1, -1);
    if (!available) return;
    this._listeners.on(this._grid, {
      [MouseCall.CLICK]: this.eventListenerCellsClick,
      [MouseCall.DOUBLE_CLICK]: this.eventListenerCellsClickDouble,
      [MouseCall.MOVE]: this.eventListenerCellsOverOut,
      [MouseCall.OUT]: this.eventListenerCellsOverOut,
      [MouseCall.DOWN]: this.eventListenerCellsUpDown,
      [MouseCall.UP]: this.eventListenerCellsUpDown,
      ...(AppInfo.desktop && { [KeyboardCall.HOTKEY]: this.eventListenerHotkey }),
    });
  }

  /**
   * Redraws the cells from place `first` up to, but not including, `end`. States are compared by
   * `rowIndex`, so a cell at place 2 that shows row 12 is hovered when `_overIndex` is 12. Cells
   * without data get no state.
   */
  drawSelectionRange(first = 0, end = this._cells.length): void {
    const { selectable } = this._grid;
    for (let place = first; place < end; place++) {
      const cell = this._cells[place]!;
      const lively = (selectable || this.overDownOnly) && cell.data != null;
      // With `overDownOnly` the `selected` flag of the cell is left as it is, not set to false.
      if (!this.overDownOnly) cell.selected = lively && this._selection.has(cell.rowIndex);
      if (!Interfaces.check(cell, 'IGridCell')) continue;
      cell.rowOver = lively && cell.rowIndex === this._overIndex;
      cell.rowDown = lively && cell.rowIndex === this._downIndex;
    }
  }

  /**
   * An action with `immediateFire` is raised at once, before the click has selected the row. Any
   * other waits for `eventListenerCellsClick`, and a later one replaces it.
   */
  eventListenerCellAction(_type: string, _body: unknown, data: ActionData): void {
    if (data['immediateFire']) this._grid.callEvent(SimpleCall.ACTION, data);
    else this._cellAction = data;
  }

  /**
   * Single entry for changes of hover and press. The early return avoids a redraw for pointer
   * moves within the same row.
   */
  private mark(over: number, down: number): void {
    if (over === this._overIndex && down === this._downIndex) return;
    [this._overIndex, this._downIndex] = [over, down];
    // Drops the listeners of the previous press first, so that at most one pair is on the stage.
    this._press.clear();
    if (down >= 0) {
      // A touch may end outside the grid, or be cancelled.
      const release = () => this.mark(this._overIndex, -1);
      this._press.on(Resolution.stage, { [MouseCall.UP]: release, [MouseCall.LEAVE]: release });
    }
    this.drawSelectionRange();
  }

  /**
   * Walks up from the element to the grid and returns the first cell found. A disabled element on
   * the way ends the search, so a disabled button in a row doesn't select that row. A cell that
   * belongs to another list inside the grid gives undefined.
   */
  private getCell({ currentTarget }: ClickData): GridCell | undefined {
    let element: BaseContainer | null = currentTarget;
    for (; element && element !== this._grid; element = element.parent) {
      if (Interfaces.cast(element, 'IEnableElement')?.enabled === false) break;
      const cell: unknown = element;
      if (Interfaces.check(cell, 'ICell')) return this._cells.includes(cell) ? cell : undefined;
    }
    return undefined;
  }

  private eventListenerCellsOverOut(type: string, _grid: unknown, data: ClickData): void {
    if (type === MouseCall.OUT) return this.mark(-1, -1);
    const row = this.getCell(data)?.rowIndex;
    // Moving to another row cancels the press. With row 3 pressed, a move to row 4 gives `mark(4,
    // -1)`, and returning to row 3 doesn't restore the press. Between rows, where there is no
    // cell, the states stay.
    if (row !== undefined) this.mark(row, row === this._downIndex ? row : -1);
  }

  private eventListenerCellsUpDown(type: string, _grid: unknown, data: ClickData): void {
    const row = this.getCell(data)?.rowIndex;
    if (row === undefined || !this._grid.selectable) return;
    if (type === MouseCall.UP) this.mark(row, -1);
    else this.mark(this._overIndex, row);
  }

  /** Checks `destroyed` after each event, because a listener may close the grid. */
  private eventListenerCellsClick(_type: string, _grid: unknown, data: ClickData): void {
    const { _grid: grid, _cellAction: waiting } = this;
    const cell = this.getCell(data);
    // Cleared before the checks, so that an action from this click can't be raised by a later one.
    this._cellAction = undefined;
    if (!cell) return;
    if (grid.selectable) {
      this._selection.pick(cell.rowIndex);
      // Redrawn before "select" is raised, so that listeners find the cells in their new state.
      this.drawSelectionRange();
      if (!grid.destroyed) grid.callEvent(SimpleCall.SELECT);
    }
    if (waiting && !grid.destroyed) grid.callEvent(SimpleCall.ACTION, waiting);
  }

  private eventListenerCellsClickDouble(_type: string, _grid: unknown, data: ClickData): void {
    const { mainAction, minorAction } = this._grid;
    const element = data.currentTarget;
    const cells: readonly unknown[] = this._cells;
    // Accepts the cell itself or a direct child of it. A child that has its own action is
    // excluded, so a double click on it doesn't also raise the action of the row.
    const inCell = cells.includes(element.parent) && !Interfaces.check(element, 'IActionElement');
    if (!mainAction || !(inCell || cells.includes(element))) return;
    // Shift chooses the minor action only if there is one, otherwise the main action is used.
    // Without a main action the method has already returned.
    this.callAction((data.shiftKey && minorAction) || mainAction, element);
  }

  private eventListenerHotkey(_type: string, _target: unknown, data: HotkeyData): void {
    const { _grid: grid, _selection: selection } = this;
    if (!grid.visible || !grid.selectable || selection.index < 0 || !GRID_HOTKEYS.includes(data.action))
      return;
    // Without priority the key is left untouched for other listeners.
    if (!Resolution.focus.isHighPriority(grid)) return;
    // The key is consumed before the row is checked, so Up on the first row has no effect
    // elsewhere either.
    data.preventDefault?.();
    data.stopPropagation?.();
    if (data.action === MAIN_ACTION) return this.callAction(grid.mainAction);
    if (data.action === MINOR_ACTION) return this.callAction(grid.minorAction);
    // Only Up and Down get this far. With 10 rows, Down on row 9 gives 10 and is dropped by the
    // next check, so the selection doesn't wrap around.
    const row = selection.index + (data.action === DOWN ? 1 : -1);
    if (row < 0 || row >= (grid.dataProvider?.length ?? 0)) return;
    selection.select(row);
    grid.scrollToSelected();
    this.drawSelectionRange();
  }

  /**
   * An empty action name raises nothing.
   */
  private callAction(action: string, subTarget?: object): void {
    if (action) this._grid.callEvent(SimpleCall.ACTION, ActionSupport.createAction(action, subTarget));
  }
}
