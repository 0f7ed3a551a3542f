import { EventCaller } from '../../../core/events/EventCaller';
import { Interfaces, type IDestructor, type IEventCaller } from '../../../core/events/Interfaces';
import { SimpleCall } from '../../../core/events/SimpleCall';

interface FilterInput extends IEventCaller, IDestructor {
  text: string;
  visible: boolean;
}

/** Turns a text input into a filter, and destroys it at the end. */
export class InputSelector extends EventCaller {
  private _enabled = true;

  constructor(readonly input: FilterInput) {
    super();
    input.addEvent(SimpleCall.CHANGE, this.eventListenerChange, this);
  }

  override destructor(): void {
    super.destructor();
    this.input.removeEvent(SimpleCall.CHANGE, this.eventListenerChange, this);
    this.input.destructor();
  }

  get visible(): boolean {
    return this.input.visible;
  }

  set visible(value: boolean) {
    this.input.visible = value;
  }

  /** True, because a disabled input is hidden and a visible one is always enabled. */
  get enabled(): boolean {
    return true;
  }

  set enabled(value: boolean) {
    if (value !== this._enabled) this.input.visible = this._enabled = value;
  }

  private eventListenerChange(type: string, _input: unknown, data: unknown): void {
    this.callEvent(type, data);
  }
}

Interfaces.mark(InputSelector, 'IVisible', 'IEnableElement', 'IInputSelector');
