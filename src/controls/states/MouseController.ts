/*
 * Combines hover and press events of a component into one state string. The handlers set two flags
 * and then call refreshState(), which builds the string and reports a change. Listeners for the
 * end of a hover or press are added only when it begins and are removed when it ends.
 */
import { AppInfo } from '../../core/environment/AppInfo';
import { EventCaller } from '../../core/events/EventCaller';
import type { IEventCaller } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { MouseCall } from '../../display/objects/MouseCall';
import { Resolution } from '../../display/stage/Resolution';

export const MouseState = { NONE: 'none', OVER: 'over', DOWN: 'down' } as const;

/**
 * Tracks the pointer on a component. Raises "STATE" with the previous state. If the component is pressed and
 * hovered, the state is "down.over".
 */
export class MouseController extends EventCaller {
  private _state: string = MouseState.NONE;
  private _over = false;
  private _down = false;
  private _active = true;

  constructor(private readonly _owner: Pick<IEventCaller, 'addEvent' | 'removeEvent'>) {
    super();
    _owner.addEvent(MouseCall.DOWN, this.eventListenerDown, this);
    if (!AppInfo.platform('mobile')) _owner.addEvent(MouseCall.OVER, this.eventListenerOver, this);
  }

  override destructor(): void {
    super.destructor();
    this._owner.removeEvent(MouseCall.DOWN, this.eventListenerDown, this);
    this._owner.removeEvent(MouseCall.OVER, this.eventListenerOver, this);
    // Called directly to remove the listeners that a running hover or press has added.
    this.eventListenerOut();
    if (this._down) this.eventListenerUp();
  }

  get state(): string {
    return this._state;
  }

  check(name: string): boolean {
    // Matches parts of the state, so "down" is found in both "down" and "down.over".
    return this._state.includes(name);
  }

  /** If false, the state is always "none". */
  get active(): boolean {
    return this._active;
  }

  set active(value: boolean) {
    // The flags are still tracked while inactive. If the pointer is already over the component,
    // activating it changes the state from "none" to "over" at once.
    this._active = value;
    this.refreshState();
  }

  private eventListenerOver(): void {
    this._over = true;
    this._owner.addEvent(MouseCall.OUT, this.eventListenerOut, this);
    this.refreshState();
  }

  private eventListenerOut(): void {
    this._owner.removeEvent(MouseCall.OUT, this.eventListenerOut, this);
    this._over = false;
    this.refreshState();
  }

  private eventListenerDown(): void {
    this._down = true;
    // Listens on the stage, because the pointer may be released outside the component.
    Resolution.stage.addEvent(MouseCall.UP, this.eventListenerUp, this);
    Resolution.stage.addEvent(MouseCall.LEAVE, this.eventListenerUp, this);
    this.refreshState();
  }

  private eventListenerUp(): void {
    Resolution.stage.removeEvent(MouseCall.UP, this.eventListenerUp, this);
    Resolution.stage.removeEvent(MouseCall.LEAVE, this.eventListenerUp, this);
    this._down = false;
    this.refreshState();
  }

  private refreshState(): void {
    // The order of the parts gives "down.over", never "over.down".
    const parts = [this._down && MouseState.DOWN, this._over && MouseState.OVER].filter(Boolean);
    const previous = this._state;
    this._state = (this._active && parts.join('.')) || MouseState.NONE;
    // Raised only for a real change, after the new state is stored. Listeners can compare it with
    // the previous one they receive.
    if (this._state !== previous) this.callEvent(SimpleCall.STATE, previous);
  }
}
