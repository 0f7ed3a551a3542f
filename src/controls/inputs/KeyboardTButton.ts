import { AppInfo } from '../../core/environment/AppInfo';
import { Interfaces } from '../../core/events/Interfaces';
import type { ClickData } from '../../display/objects/ClickData';
import { MouseCall } from '../../display/objects/MouseCall';
import { TButton } from '../buttons/TButton';
import './inputMarkers';

const PRESS_ENDS = [MouseCall.OUT, MouseCall.LEAVE, MouseCall.UP];

/**
 * Button next to an input. A press on it doesn't close the keyboard. In an app container, the keyboard may
 * move the button during a press, so the button fires at any end of the press.
 */
export class KeyboardTButton extends TButton {
  /** The names of the inputs that keep the keyboard. */
  inputs: string | readonly string[] = '';
  private _downPressed = false;

  constructor() {
    super();
    this.eventMode = 'dynamic';
  }

  override eventListenerActionClick(type?: string, target?: unknown, data?: ClickData): void {
    this._downPressed = false;
    super.eventListenerActionClick(type, target, data);
  }

  override addMouseEvents(): void {
    super.addMouseEvents();
    if (!AppInfo.isContainer) return;
    this.removeEvent(MouseCall.CLICK, this.eventListenerActionClick, this);
    this.addEvent(MouseCall.DOWN, this.eventListenerActionDown, this);
    for (const type of PRESS_ENDS) this.addEvent(type, this.eventListenerActionOut, this);
  }

  override removeMouseEvents(): void {
    super.removeMouseEvents();
    this.removeEvent(MouseCall.DOWN, this.eventListenerActionDown, this);
    for (const type of PRESS_ENDS) this.removeEvent(type, this.eventListenerActionOut, this);
  }

  eventListenerActionDown(): void {
    this._downPressed = true;
  }

  eventListenerActionOut(type: string, target: unknown, data: ClickData): void {
    if (this._downPressed) this.eventListenerActionClick(type, target, data);
  }
}

Interfaces.mark(KeyboardTButton, 'IInputFocusHolder');
