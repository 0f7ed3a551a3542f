/*
 * Adds a selection to a component with pointer states. A click flips it, which updates the state
 * and, through that, the elements and the layout. Only then are "select" and the click handling of
 * the parent class run, so both find the new selection.
 */
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { StringUtils } from '../../core/utils/StringUtils';
import type { Constructor } from '../../display/binding/SimpleDataRootMixin';
import { ButtonState } from '../../display/objects/ButtonState';
import type { ClickData } from '../../display/objects/ClickData';
import type { MouseStateComponent } from './MouseStateMixin';

/**
 * Mixin for a selection, with a selected variant of each pointer state. Raises "select" when a click changes
 * the selection.
 */
export function ToggleMixin<T extends Constructor<MouseStateComponent>>(Base: T) {
  class ToggleMixin extends Base {
    /** True if a click changes the selection. */
    toggle = true;
    private _selected = false;

    get selected(): boolean {
      return this._selected;
    }

    set selected(value: boolean) {
      if (value === this._selected) return;
      this._selected = value;
      // Has no effect before the component is configured; configurate then picks up the selection.
      // Setting it from code doesn't raise "select".
      this.updateState();
    }

    override getCurrentState(): string {
      const state = super.getCurrentState();
      // "up" becomes the selected prefix followed by "Up". A permanent state stays as it is, even
      // when selected.
      return this._selected && !this.permanentState
        ? ButtonState.SELECTED + StringUtils.upperFirst(state)
        : state;
    }

    override async processMouseClick(data: ClickData): Promise<void> {
      if (this.toggle) {
        this.selected = !this.selected;
        this.callEvent(SimpleCall.SELECT, this.selected);
      }
      await super.processMouseClick(data);
    }
  }

  Interfaces.mark(ToggleMixin, 'ISelectable', 'IToggle');
  return ToggleMixin;
}
