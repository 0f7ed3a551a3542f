/*
 * Answers false through the 'ILayoutEnabler' mark, so that callers can query it like a real
 * enabler.
 */
import { EventCaller } from '../../../core/events/EventCaller';
import { Interfaces } from '../../../core/events/Interfaces';

/** Replaces a missing enabler. Always disabled. */
export class EmptyLayoutElement extends EventCaller {
  isLayoutEnabled(): boolean {
    return false;
  }
}

Interfaces.mark(EmptyLayoutElement, 'ILayoutEnabler');
