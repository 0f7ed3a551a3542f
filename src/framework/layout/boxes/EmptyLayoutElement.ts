import { EventCaller } from '../../../core/events/EventCaller';
import { Interfaces } from '../../../core/events/Interfaces';

/** Stands in for an enabler that does not exist. */
export class EmptyLayoutElement extends EventCaller {
  isLayoutEnabled(): boolean {
    return false;
  }
}

Interfaces.mark(EmptyLayoutElement, 'ILayoutEnabler');
