/*
 * Makes a text field tappable and recolourable. While an action is set, a tap listener turns its
 * string into an action object and raises "action" with it. The core format and the colour are
 * stored apart, and a change of either combines them again into the format that the base class
 * gets. So clearing the colour brings back the core format.
 */
import type { FederatedPointerEvent } from 'pixi.js';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { ActionSupport } from '../../display/objects/ActionSupport';
import { MouseNativeCall } from '../../display/objects/MouseNativeCall';
import { QVTextField } from '../../text/field/QVTextField';

/** Text that raises "action" when it is tapped. `color` selects another format of its style. */
export class ActionLabel extends QVTextField {
  protected _action = '';
  /** The format before `color` is applied. */
  protected _coreFormat = '';
  protected _color = '';

  constructor() {
    super();
    this.clickable = false;
  }

  override destructor(): void {
    this.removeListener(MouseNativeCall.POINTERTAP, this.eventListenerAction, this);
    super.destructor();
  }

  get action(): string {
    return this._action;
  }

  set action(value: string | null | undefined) {
    this._action = value ?? '';
    if (value) this.addListener(MouseNativeCall.POINTERTAP, this.eventListenerAction, this);
    else this.removeListener(MouseNativeCall.POINTERTAP, this.eventListenerAction, this);
    this.refreshClickable();
  }

  override get format(): string {
    return super.format;
  }

  override set format(value: string) {
    // Compared with the core format, because `format` reads back the combined one.
    if (value === this._coreFormat) return;
    this._coreFormat = value;
    super.format = this.generateFormat();
  }

  get color(): string {
    return this._color;
  }

  set color(value: string) {
    if (value === this._color) return;
    this._color = value;
    super.format = this.generateFormat();
  }

  override checkClickable(): boolean {
    // A hint alone makes the text clickable, too.
    return super.checkClickable() || !!this._hint || !!this._action;
  }

  generateFormat(): string {
    if (!this._coreFormat) return '';
    // With the colour "red", "title.text.big" becomes "title.red.big". Without a colour, "title"
    // becomes "title.text".
    const [style, id = 'text', ...rest] = this._coreFormat.split('.');
    return [style, this._color || id, ...rest].join('.');
  }

  eventListenerAction(event?: FederatedPointerEvent): void {
    // Ignores taps with other buttons than the main one, which is 0. A call without an event
    // passes.
    if (event?.button) return;
    const action = ActionSupport.createAction(this._action);
    if (action) this.callEvent(SimpleCall.ACTION, action);
  }
}

Interfaces.mark(ActionLabel, 'IActionElement');
