/*
 * Adds a long press to a component by watching its state: entering the down state starts a timer,
 * and leaving it stops the timer. If the timer fires first, the component is reset, its action is
 * raised, and a flag blocks the release and the click that follow. The flag stays set until the
 * next press. The timer is created in `configurate`, and before that call state changes start
 * nothing.
 */
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import { UpdateTimer } from '../../core/time/UpdateTimer';
import { ActionSupport } from '../objects/ActionSupport';
import { ButtonState } from '../objects/ButtonState';
import type { ClickData } from '../objects/ClickData';
import type { Constructor } from './SimpleDataRootMixin';

declare module '../../core/events/Interfaces' {
  interface Markers {
    IClampElement: object;
  }
}

/** Component that can handle a long press. */
export interface ClampTarget {
  readonly state: string;
  clampAction: string;
  clampTime: number;
  destructor(): void;
  configurate(): void;
  resetState(): void;
  updateState(): void;
  drawState(current: string, previous: string): void;
  callEvent(type: string, data?: unknown): void;
  eventListenerParamsChange(type: string, target: unknown, keys: ReadonlySet<string>): void;
  eventListenerDown(type: string, target: unknown, data: ClickData): void;
  eventListenerUp(type: string, target: unknown, data: ClickData): void;
  checkToStopInteraction(data: ClickData): boolean;
}

/** Mixin that raises `clampAction` after a long press. The release after that is not a click. */
export function ClampClickMixin<T extends Constructor<ClampTarget>>(Base: T) {
  class ClampClickMixin extends Base {
    /**
     * False from a completed long press until the next press begins.
     */
    private _clampTouchable = true;
    private _clampTimer: UpdateTimer | undefined;

    override destructor(): void {
      this._clampTimer?.destructor();
      // State changes during the base destructor then find no timer to start.
      this._clampTimer = undefined;
      super.destructor();
    }

    override configurate(): void {
      super.configurate();
      // Created after the base call, so that the first state update and the final value of
      // `clampTime` come before it.
      this._clampTimer = new UpdateTimer(this.clampTime, 1, this.eventListenerClamp, this);
    }

    override eventListenerParamsChange(type: string, target: unknown, keys: ReadonlySet<string>): void {
      super.eventListenerParamsChange(type, target, keys);
      if (!this._clampTimer) return;
      // A press that began under the old action must not raise the new one.
      if (keys.has('clampAction')) this._clampTimer.stop();
      if (keys.has('clampTime')) this._clampTimer.delay = this.clampTime;
    }

    override updateState(): void {
      // Must be read before the base call, which may change the state.
      const previous = this.state;
      super.updateState();
      const { state } = this;
      // Repeated updates in the same state are ignored. Otherwise each one during a press would
      // restart the delay.
      if (!this._clampTimer || !this.clampAction || state === previous) return;
      if (state === ButtonState.DOWN) this._clampTimer.start();
      else if (previous === ButtonState.DOWN) this._clampTimer.stop();
    }

    override drawState(_current: string, _previous: string): void {}

    override eventListenerDown(type: string, target: unknown, data: ClickData): void {
      // Must come before the base call, because the base may ask `checkToStopInteraction` and
      // would refuse the press.
      this._clampTouchable = true;
      super.eventListenerDown(type, target, data);
    }

    override eventListenerUp(type: string, target: unknown, data: ClickData): void {
      // The reset after the long press has already ended the press for the base, so this release
      // is dropped. The flag is left alone because the click check comes later.
      if (this._clampTouchable) super.eventListenerUp(type, target, data);
    }

    override checkToStopInteraction(data: ClickData): boolean {
      return !this._clampTouchable || super.checkToStopInteraction(data);
    }

    eventListenerClamp(): void {
      // Read when the delay ends. An action that is empty by then raises nothing and doesn't block
      // the click.
      const action = this.clampAction;
      if (!action) return;
      this._clampTimer?.stop();
      // Set before the reset and the event, so that code called by either already sees the click
      // as blocked.
      this._clampTouchable = false;
      this.resetState();
      QVLog.info(`[action][mixin] Component clamp action « ${action} »`, this);
      // Comes last, so listeners find the component already reset.
      this.callEvent(SimpleCall.ACTION, ActionSupport.createAction(action));
    }
  }

  // Each call of the mixin creates a new class, so each one needs its own mark.
  Interfaces.mark(ClampClickMixin, 'IClampElement');
  return ClampClickMixin;
}
