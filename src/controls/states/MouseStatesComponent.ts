/*
 * Derives the state of a component from a few flags and passes it to the inherited state property.
 * Pointer handlers and setters change a flag and then call updateState(), so getCurrentState() is
 * the one place that decides which flag wins. During a press, the end is also awaited on the
 * stage, because the pointer may be released elsewhere.
 */
import { AppInfo } from '../../core/environment/AppInfo';
import { Interfaces } from '../../core/events/Interfaces';
import { ButtonState } from '../../display/objects/ButtonState';
import type { ClickData } from '../../display/objects/ClickData';
import { MouseCall } from '../../display/objects/MouseCall';
import { Resolution } from '../../display/stage/Resolution';
import { StatesQVComponent } from './StatesQVComponent';

/** Component with a state that follows the pointer, unless it is disabled or has a permanent state. */
export abstract class MouseStatesComponent extends StatesQVComponent {
  protected _overState = false;
  protected _downState = false;
  protected _enabledState = true;
  /** If false, the component ignores the pointer, for example in a list that is scrolling. */
  protected _touchable = true;
  protected _permanentState = '';
  /**
   * True while the stage listeners are attached. awaitRelease() compares against it, so they are
   * neither added nor removed twice.
   */
  private _awaitsRelease = false;

  override destructor(): void {
    super.destructor();
    this.removeMouseEvents();
  }

  override configurate(): void {
    super.configurate();
    // Set before the pointer listeners are added, so that the component starts with a state that
    // fits flags set earlier.
    this._state = this.getCurrentState();
    this.addMouseEvents();
  }

  resetState(): void {
    this._overState = this._downState = false;
    this.updateState();
  }

  updateState(): void {
    this.state = this.getCurrentState();
  }

  getCurrentState(): string {
    // The order is the priority: a permanent state hides all others, and a disabled component
    // shows neither hover nor press. With both pointer flags set, the press wins.
    if (this._permanentState) return this._permanentState;
    if (!this._enabledState) return ButtonState.DISABLED;
    if (this._downState) return ButtonState.DOWN;
    return this._overState ? ButtonState.OVER : ButtonState.UP;
  }

  get enabled(): boolean {
    return this._enabledState;
  }

  set enabled(value: boolean) {
    if (value === this._enabledState) return;
    this._enabledState = value;
    this.updateState();
  }

  get permanentState(): string {
    return this._permanentState;
  }

  set permanentState(value: string | null | undefined) {
    // Null and undefined clear the permanent state, and the component then shows what its other
    // flags say.
    const state = value ?? '';
    if (state === this._permanentState) return;
    this._permanentState = state;
    this.updateState();
  }

  override eventListenerRemovedFromStage(event?: unknown): void {
    super.eventListenerRemovedFromStage(event);
    // Otherwise the component could return to the stage still looking hovered or pressed.
    if (this._overState || this._downState) this.resetState();
  }

  eventListenerOver(_type?: string, _target?: unknown, _data?: ClickData): void {
    // The flag is set even if the component doesn't react now. When it is enabled again under the
    // pointer, it goes straight to the hover state.
    this._overState = true;
    if (this.responsive) this.updateState();
    this.addEvent(MouseCall.OUT, this.eventListenerOut, this);
  }

  eventListenerOut(_type?: string, _target?: unknown, _data?: ClickData): void {
    // Leaving the component also ends the press. Coming back with the pointer still down shows
    // hover, not the pressed state.
    this._overState = this._downState = false;
    if (this.responsive) this.updateState();
    this.removeEvent(MouseCall.OUT, this.eventListenerOut, this);
    this.awaitRelease(false);
  }

  eventListenerDown(_type?: string, _target?: unknown, _data?: ClickData): void {
    if (!this.responsive) return;
    this._downState = true;
    // The state changes before the stage listeners are added, so code that reacts to it runs
    // first.
    this.updateState();
    // A listener for the new state may have destroyed the control.
    this.awaitRelease(!this.destroyed);
  }

  eventListenerUp(_type?: string, _target?: unknown, _data?: ClickData): void {
    if (!this.responsive) return;
    this.awaitRelease(false);
    this._downState = false;
    this.updateState();
  }

  addMouseEvents(): void {
    if (!AppInfo.platform('mobile')) this.addEvent(MouseCall.OVER, this.eventListenerOver, this);
    this.addEvent(MouseCall.DOWN, this.eventListenerDown, this);
    this.addEvent(MouseCall.UP, this.eventListenerUp, this);
  }

  removeMouseEvents(): void {
    // Clears the flags without updating the state, so this doesn't notify anyone of a change.
    this._overState = this._downState = false;
    this.removeEvent(MouseCall.OVER, this.eventListenerOver, this);
    this.removeEvent(MouseCall.OUT, this.eventListenerOut, this);
    this.removeEvent(MouseCall.DOWN, this.eventListenerDown, this);
    this.removeEvent(MouseCall.UP, this.eventListenerUp, this);
    this.awaitRelease(false);
  }

  /** True if the control reacts to the pointer. */
  protected get responsive(): boolean {
    // Presses, releases and visible hover changes depend on this. The hover flag itself is tracked
    // regardless.
    return this._enabledState && this._touchable;
  }

  /** Listens for the end of a press anywhere on the stage. */
  private awaitRelease(awaits: boolean): void {
    if (awaits === this._awaitsRelease) return;
    this._awaitsRelease = awaits;
    for (const type of [MouseCall.UP, MouseCall.LEAVE]) {
      // LEAVE is handled like a release, because the pointer may leave the stage while pressed and
      // be released outside it.
      if (awaits) Resolution.stage.addEvent(type, this.eventListenerUp, this);
      else Resolution.stage.removeEvent(type, this.eventListenerUp, this);
    }
  }
}

Interfaces.mark(MouseStatesComponent, 'IPermanentState', 'IEnableElement');
