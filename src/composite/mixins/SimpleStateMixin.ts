import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import type { Constructor } from '../../display/binding/SimpleDataRootMixin';

/** Mixin for a visual state with a name. Raises "STATE" after a new state is drawn. */
export function SimpleStateMixin<T extends Constructor<{ callEvent(type: string, data?: unknown): void }>>(
  Base: T,
) {
  class SimpleStateMixin extends Base {
    protected _state: string | undefined;

    /** Empty until it is set for the first time. */
    get state(): string {
      return this._state ?? '';
    }

    set state(value: string) {
      const previous = this._state;
      if (value === previous) return;
      this._state = value;
      this.passState();
      this.drawState(value, previous);
      this.callEvent(SimpleCall.STATE, value);
    }

    drawState(_current: string, _previous?: string): void {}

    /** Called before the state is drawn. */
    protected passState(): void {}
  }

  Interfaces.mark(SimpleStateMixin, 'IStateElement');
  return SimpleStateMixin;
}
