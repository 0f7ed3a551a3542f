/*
 * Starts a timer when the button goes down and stops it when the button leaves that state. If the
 * timer runs out first, `clampAction` is raised and `_clampTouchable` blocks the click that
 * follows the release. The next press unblocks it.
 */
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { UpdateTimer } from '../../core/time/UpdateTimer';
import { ActionSupport } from '../../display/objects/ActionSupport';
import { ButtonState } from '../../display/objects/ButtonState';
import type { ClickData } from '../../display/objects/ClickData';
import { TButton } from './TButton';

const NO_TIME = 'Why do this if there is no time?';

/**
 * Button that raises `clampAction` when the player holds it down. The release after that doesn't raise
 * `action`.
 */
export class ClampButton extends TButton {
  private _clampAction = '';
  /** False after a long press, until the next press. */
  private _clampTouchable = true;
  /**
   * The delay of 0 is a placeholder: configurate throws unless `clampTime` has been set.
   */
  private readonly _clampTimer = new UpdateTimer(0, 1, this.eventListenerClamp, this);

  override destructor(): void {
    this._clampTimer.destructor();
    super.destructor();
  }

  override configurate(): void {
    if (this.clampTime <= 0) throw new Error(NO_TIME);
    super.configurate();
  }

  /** Milliseconds. */
  get clampTime(): number {
    return this._clampTimer.delay;
  }

  set clampTime(value: number) {
    if (!(value > 0)) throw new Error(NO_TIME);
    this._clampTimer.delay = value;
  }

  get clampAction(): string {
    return this._clampAction;
  }

  set clampAction(value: string | null | undefined) {
    this._clampAction = value ?? '';
    // A press that began with the old action must not raise the new one.
    this._clampTimer.stop();
  }

  override updateState(): void {
    const last = this._state;
    super.updateState();
    // The timer starts only on the change to "down", so repeated updates during one press don't
    // restart it.
    if (this._state !== ButtonState.DOWN) this._clampTimer.stop();
    else if (last !== ButtonState.DOWN && this._clampAction) this._clampTimer.start();
  }

  override eventListenerDown(type?: string, target?: unknown, data?: ClickData): void {
    if (data?.button) return;
    this._clampTouchable = true;
    super.eventListenerDown(type, target, data);
  }

  override eventListenerActionClick(type?: string, target?: unknown, data?: ClickData): void {
    if (this._clampTouchable) super.eventListenerActionClick(type, target, data);
  }

  eventListenerClamp(): void {
    const action = ActionSupport.createAction(this._clampAction);
    // Returning before the flag is cleared lets the release raise the normal action if there is no
    // clamp action.
    if (!action) return;
    this._clampTouchable = false;
    this.resetState();
    this.callEvent(SimpleCall.ACTION, action);
  }
}

Interfaces.mark(ClampButton, 'IClampElement');
