import { Interfaces } from '../../core/events/Interfaces';
import { HotkeyCoreAction } from '../../display/input/HotkeyCore';
import { ButtonState } from '../../display/objects/ButtonState';
import type { IListCell } from '../contracts/listMarkers';

export const LIST_HOTKEYS: readonly string[] = [
  HotkeyCoreAction.UP,
  HotkeyCoreAction.DOWN,
  HotkeyCoreAction.MAIN_ACTION,
];

interface WalkedList {
  readonly selectable: boolean;
  readonly selectedIndex: number;
  scrollToIndex(index: number): void;
  getCellByDataIndex(index: number): IListCell | null;
}

/** Keyboard focus of a list. The focused cell looks hovered. */
export class ListKeyboard {
  /** -1 if no item has the focus. */
  focus = -1;
  private _marked: IListCell | null = null;

  constructor(private readonly _list: WalkedList) {}

  /**
   * Moves the focus to the next or the previous item, and stops at both ends. Starts at the selected item, or
   * at the first or last one.
   */
  step(step: 1 | -1, length: number): void {
    const { selectable, selectedIndex } = this._list;
    let from = this.focus;
    if (from === -1) {
      if (selectable && selectedIndex !== -1) from = selectedIndex;
      else if (step < 0) from = length;
    }
    this.focus = Math.max(0, Math.min(from + step, length - 1));
    this._list.scrollToIndex(this.focus);
    this.mark(this._list.getCellByDataIndex(this.focus));
  }

  clear(): void {
    this.focus = -1;
    this.mark(null);
  }

  private mark(cell: IListCell | null): void {
    if (Interfaces.check(this._marked, 'IPermanentState')) this._marked.permanentState = '';
    this._marked = cell;
    if (Interfaces.check(cell, 'IPermanentState')) cell.permanentState = ButtonState.OVER;
  }
}
