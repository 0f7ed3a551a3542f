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

/** The item that the arrow keys stand on; its cell looks as if it were under the pointer. */
export class ListKeyboard {
  /** -1 is none. */
  focus = -1;
  private _marked: IListCell | null = null;

  constructor(private readonly _list: WalkedList) {}

  /** Starts at the selected item, or else beyond the end that the walk leads away from; stops at both ends. */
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
