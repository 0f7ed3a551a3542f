/*
 * Gives a display object an event controller and turns its hooks for visibility, position and size
 * into events. The base class stores a new value before it calls a hook, so listeners read the new
 * state. Until the first listener is added there is no controller, and raising an event does
 * nothing.
 */
import { EventCallModifier } from '../../core/events/EventCallModifier';
import { EventsController } from '../../core/events/EventsController';
import { Interfaces, type EventCallback } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import type { DisplayListener } from './DisplayListener';
import type { Constructor, displayed } from './displayed';

type Displayed = InstanceType<ReturnType<typeof displayed>>;

/** Mixin that adds events to a display object. All changes are reported. */
export function dispatching<T extends Constructor<Displayed>>(Base: T) {
  class Dispatching extends Base {
    /** True if the object raises "enabler", so that layouts follow its visibility. */
    visibleEnabler = true;
    /** Created with the first listener. */
    private _controller: EventsController | undefined;

    protected override release(): void {
      // Must come first, while the controller still has its listeners and the base class hasn't
      // yet released mask and hit area.
      this.callEvent(SimpleCall.DESTROYING + EventCallModifier.ONCE);
      this._controller?.destructor();
      super.release();
    }

    isLayoutEnabled(_layout?: unknown): boolean {
      // An object that doesn't report its visibility counts as enabled even while it is hidden.
      return !this.visibleEnabler || this.visible;
    }

    callEvent(type: string, data: unknown = null): void {
      this._controller?.callEvent(type, this, data);
    }

    addEvent<Type extends string>(
      type: Type,
      callback: DisplayListener<Type>,
      context?: unknown,
      priority?: string,
    ): void {
      // `release` runs only once, so a controller created after it would never be destroyed.
      if (this.destroyed) return;
      this._controller ??= new EventsController();
      this._controller.addEvent(type, callback, context, priority);
    }

    removeEvent(type: string, callback: EventCallback, context?: unknown): void {
      this._controller?.removeEvent(type, callback, context);
    }

    removeEvents(type?: string): void {
      this._controller?.removeEvents(type);
    }

    hasEvents(type: string): boolean {
      // The field keeps the destroyed controller, so the state of the object is checked first.
      return !this.destroyed && !!this._controller?.hasEvents(type);
    }

    override drawVisibility(value: boolean): void {
      if (this.visibleEnabler) this.callEvent(SimpleCall.ENABLER, value);
    }

    override drawPosition(_horizontal: boolean, _vertical: boolean): void {
      // Listeners aren't told which axis changed.
      this.callEvent(SimpleCall.POSITION);
    }

    override drawSize(_horizontal: boolean, _vertical: boolean): void {
      this.callEvent(SimpleCall.RESIZE);
    }
  }
  Interfaces.mark(Dispatching, 'ILayoutEnabler', 'IEventCaller');

  return Dispatching;
}
